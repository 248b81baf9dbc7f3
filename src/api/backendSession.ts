import { http, PATIENCE } from './client';
import { endpoints } from './endpoints';

type Door = { backendUrl: string; cognitoToken: string; sessionId?: string };

/** Both open before, or close after, the rest of the API stands: they bring their own address and token. */
const knock = async <T>({ backendUrl, cognitoToken, sessionId }: Door, path: string, body: object): Promise<T> => {
  const answer = await http.post<T>(`/users/-${path}`, body, {
    baseURL: backendUrl,
    headers: { Authorization: `Bearer ${cognitoToken}`, 'KST-Session-Id': sessionId },
    apart: true,
    timeout: PATIENCE.reads,
    // A sign-out ends all other requests; this one it waits for.
    signal: new AbortController().signal,
  });
  return answer.data;
};

export const createSession = ({ sessionType, ...door }: Door & { sessionType: 'MOBILE' }) =>
  knock<{ sessionId?: string }>(door, endpoints.createSession, { sessionType });

export const invalidateSession = (door: Door & { sessionId: string }) =>
  knock<unknown>(door, endpoints.invalidateSession, { sessionId: door.sessionId });
