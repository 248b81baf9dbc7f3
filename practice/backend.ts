// Handles the app's API requests: identifies the user, applies the switches that simulate failures, and calls the
// handler for the request's path.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { type EndpointKey, endpoints } from '@/api/endpoints';
import { respondAsBackend } from './backendVariants';
import { breakOff } from './breakOff';
import type { Brokerage, Call, Domain } from './domain';
import { checkSession } from './domains/sessions';
import { applyEmptySwitch, interfere, isLost } from './domains/switches';
import { allowOtherOrigins, originOf, readBody, write, writeError } from './http';
import { PoolRefusal } from './pool/refusal';
import { Refusal, refuse } from './refuse';
import { createRouter, matchesPath } from './router';
import { structureOf, type User } from './staff';

/** Back office paths that the front office also uses, because it has no paths of its own for these requests. */
const SHARED_PATHS = [
  '/bo/users/job-titles/search',
  '/bo/payments/installment/paidStatus',
  '/bo/payments/installments/notes',
];
const SESSIONLESS = ['/sessions/create-session', '/sessions/check', '/sessions/invalidate-session'];

export function createBackend(domains: Domain[], brokerage: Brokerage) {
  const { store, pool } = brokerage;
  const router = createRouter<(call: Call) => unknown>();
  for (const { paths } of domains) {
    paths?.({
      ...brokerage,
      on: (verb, keys, handler) => {
        const paths = new Set([keys].flat().map((key) => endpoints[key]));
        for (const path of paths) router.add(verb, path, handler as (call: Call) => unknown);
      },
    });
  }

  function signedInUser(request: IncomingMessage): User {
    const token = (request.headers.authorization ?? '').replace('Bearer ', '');
    try {
      const { email } = pool.holderOf(token);
      // Each account belongs to the user at the same position in `users`. Users can't be found by email, because their
      // email may have changed in `users`.
      const index = store.accounts.findIndex((account) => account.email === email);
      return store.users[index] ?? refuse(403, 'KST-0000', `${email} is no user here`);
    } catch (error) {
      if (error instanceof PoolRefusal) throw new Refusal(401, error.message);
      throw error;
    }
  }

  /**
   * Returns the user for whom the request is made. The ID `-` stands for the signed-in user. Users without access to
   * the back office may only act for the users they manage. Everyone else may act for any user.
   */
  function actingUser(signedIn: User, id: string): User {
    if (id === '-') return signedIn;
    const visible = signedIn.userType === 'FRONT_OFFICE' ? structureOf(store.users, signedIn) : store.users;
    return visible.find((user) => user.id === Number(id)) ?? refuse(403, 'KST-0000', `User ${id} isn't visible`);
  }

  async function respond(request: IncomingMessage, url: URL): Promise<unknown> {
    const [, userId, path] = /^\/users\/([^/]+)(\/.*)$/.exec(url.pathname) ?? [];
    if (!path) refuse(404, 'KST-0000', `${url.pathname} doesn't begin with a user`);
    const body = await readBody(request);
    await interfere(store, request.method, path, body);
    const signedIn = signedInUser(request);
    if (!SESSIONLESS.includes(path)) checkSession(store, signedIn.id, request.headers['kst-session-id']?.toString());
    const office = path.startsWith('/bo/') ? 'BO' : 'FO';
    if (office === 'BO' && signedIn.userType === 'FRONT_OFFICE' && !SHARED_PATHS.includes(path)) {
      refuse(403, 'KST-0000', `${path} is for the back office`);
    }
    const match = router.find(request.method, path) ?? refuseUnknown(request.method, path);
    const call: Call = {
      user: actingUser(signedIn, userId),
      office,
      params: match.params,
      query: Object.fromEntries(url.searchParams),
      origin: originOf(request),
      body,
    };
    const value = await respondAsBackend({ store, verb: request.method, path, call }, () => match.handler(call));
    const requested = [store, request.method, path, body] as const;
    return isLost(...requested) ? LOST : applyEmptySwitch(value, ...requested);
  }

  return async function handle(request: IncomingMessage, response: ServerResponse, url: URL) {
    allowOtherOrigins(request, response);
    if (request.method === 'OPTIONS') return void response.writeHead(204).end();
    try {
      const value = await respond(request, url);
      if (value === LOST) breakOff(response);
      else write(response, value);
    } catch (error) {
      writeError(response, error);
    }
  };
}

const LOST = Symbol('lost');

function refuseUnknown(verb: string | undefined, path: string): never {
  const keys = (Object.keys(endpoints) as EndpointKey[]).filter((key) => matchesPath(endpoints[key], path));
  const text = `Brokerajul de practică nu răspunde încă la ${verb} ${path} (${keys.join(', ') || 'cale necunoscută'}).`;
  console.warn(text);
  return refuse(501, 'KST-9999', text);
}
