// The sessions that signed-in devices hold with the backend, beside their sign-in with the user pool.
import { randomUUID } from 'node:crypto';
import type { Paths } from '../domain';
import { refuse } from '../refuse';
import type { Seed, Store } from '../store';

declare module '../store' {
  interface Tables {
    /** User ids by the ids of the sessions that live. */
    sessions: Map<string, number>;
  }
}

export const seed: Seed<'sessions'> = { sessions: () => new Map() };

/** A request that names a session must name a living one of its own user. */
export function checkSession({ sessions }: Store, userId: number, sessionId: string | undefined) {
  if (sessionId && sessions.get(sessionId) !== userId) refuse(401, 'KST-0401', 'The session has ended');
}

export function endSessions({ sessions }: Store, userId?: number) {
  for (const [sessionId, owner] of sessions) {
    if (userId === undefined || owner === userId) sessions.delete(sessionId);
  }
}

export const paths: Paths = ({ on, store: { sessions } }) => {
  on('POST', 'createSession', ({ user }) => {
    const sessionId = randomUUID();
    sessions.set(sessionId, user.id);
    return { sessionId };
  });
  on('GET', 'checkSession', ({ user, query }) => sessions.get(query.sessionId ?? '') === user.id);
  on('POST', 'invalidateSession', ({ user, body }) => {
    if (sessions.get(body?.sessionId) === user.id) sessions.delete(body.sessionId);
    return true;
  });
};
