import * as sessions from '@/api/backendSession';
import { store } from '@/platform/store';

const KEY = 'kst-session-id';

/** The session that every signed-in device holds on the backend. Its id lives in the device store alone. */
export const backendSession = {
  getSessionId: () => store.get(KEY),
  /** A session that comes when the user has left the sign-in is ended again. */
  async createSession(
    door: Parameters<typeof sessions.createSession>[0],
    isWanted: () => boolean = () => true,
  ): Promise<void> {
    const { sessionId } = await sessions.createSession(door);
    if (!isWanted()) {
      if (sessionId) void sessions.invalidateSession({ ...door, sessionId }).catch(() => {});
    } else if (sessionId) {
      store.set(KEY, sessionId);
    } else {
      store.remove(KEY);
    }
  },
  /** The device forgets the session at once, whatever the backend will answer: the next sign-in may be quicker. */
  async invalidateSession(door: Omit<Parameters<typeof sessions.invalidateSession>[0], 'sessionId'>): Promise<void> {
    const sessionId = store.get(KEY);
    store.remove(KEY);
    if (sessionId) await sessions.invalidateSession({ ...door, sessionId });
  },
};

export const useSession = () => backendSession;
