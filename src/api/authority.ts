import type { InternalAxiosRequestConfig } from 'axios';
import { type HttpError, http } from './client';
import { extractKSTCode } from './errors';

/** Who answers for the signed-in user. The sign-in provides it, so that this room needn't know the user pool. */
export type Authority = {
  /** A valid access token in place of the refused one. Fails with `PoolUnreachable` when nobody answers. */
  renew(refusedToken: string): Promise<string>;
  /** The sign-in can't be saved: "auto" when the backend ended the session, "token" when the pool refuses the user. */
  lose(reason: 'auto' | 'token'): void;
  report(error: HttpError): void;
};

export class PoolUnreachable extends Error {}

declare module 'axios' {
  interface AxiosRequestConfig {
    /** Opening and ending a session: a refusal there must not start another sign-out. */
    apart?: boolean;
  }
}

const MOST_REPLAYS = 5;
const tokenOf = (config: InternalAxiosRequestConfig) =>
  String(config.headers.Authorization ?? '').replace('Bearer ', '');

let authority: Authority | undefined;

/** Refused requests go through again with a renewed token, for as long as somebody answers for the user. */
export function answerFor(next: Authority | undefined): void {
  authority = next;
}

http.interceptors.response.use(undefined, async (error: HttpError) => {
  const { config, response } = error;
  const asked = authority;
  asked?.report(error);
  if (!asked || response?.status !== 401 || !config || config.apart) throw error;
  /** Requests refused together lead to one sign-out. */
  const lose: Authority['lose'] = (reason) => {
    if (authority === asked) asked.lose(reason);
  };
  if (extractKSTCode(error) === 'KST-0401') {
    lose('auto');
    throw error;
  }
  const replays = Number(config.headers['RETRY-COUNT']) || 0;
  if (replays > MOST_REPLAYS) {
    lose('token');
    throw error;
  }
  let token: string;
  try {
    token = await asked.renew(tokenOf(config));
  } catch (reason) {
    if (!(reason instanceof PoolUnreachable)) lose('token');
    throw error;
  }
  if (authority !== asked) throw error;
  http.defaults.headers.common.Authorization = `Bearer ${token}`;
  config.headers.Authorization = `Bearer ${token}`;
  config.headers['RETRY-COUNT'] = replays + 1;
  return http.request(config);
});
