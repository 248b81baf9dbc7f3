import { formatDateTime } from '@/api/dates';
import type { LoggedRequest } from '@/api/networkLog';

export type LogFilter = { url: string; method?: string; status: string };

/** An address holds the text anywhere; a status begins with it, so that "4" finds all refusals. */
export const matches = (request: LoggedRequest, { url, method, status }: LogFilter): boolean =>
  request.url.toLowerCase().includes(url.trim().toLowerCase()) &&
  (!method || request.method === method) &&
  String(request.status ?? '').startsWith(status.trim());

export const statusText = ({ status, error, duration }: LoggedRequest): string =>
  String(status ?? error ?? (duration === undefined ? 'în curs' : '-'));

export const timeText = ({ startedAt, duration }: LoggedRequest): string => {
  const time = formatDateTime(new Date(startedAt), 'HH:mm:ss');
  return duration === undefined ? time : `${time}, ${duration} ms`;
};

const headerLines = (headers: Record<string, unknown> = {}) =>
  Object.entries(headers).map(([name, value]) => `${name}: ${value}`);

export const headerText = (headers?: Record<string, unknown>): string => headerLines(headers).join('\n');

/** JSON on several lines; any other text as it is. */
export function bodyText(body = ''): string {
  try {
    return JSON.stringify(JSON.parse(body), null, 2);
  } catch {
    return body;
  }
}

/** The whole request with its answer, to be read by whoever helps the user. */
export function requestText(request: LoggedRequest): string {
  const { method, url, requestHeaders, requestBody, responseHeaders, responseBody } = request;
  return [
    `${method} ${url}`,
    `${formatDateTime(new Date(request.startedAt))}, ${request.duration ?? '-'} ms`,
    headerText(requestHeaders),
    bodyText(requestBody),
    `Răspuns: ${statusText(request)}`,
    headerText(responseHeaders),
    bodyText(responseBody),
  ]
    .filter(Boolean)
    .join('\n\n');
}

const quoted = (text: string) => `'${text.replaceAll("'", "'\\''")}'`;

/** A command that repeats the request once its credentials are put back. */
export function curlOf({ method, url, requestHeaders, requestBody }: LoggedRequest): string {
  const headers = headerLines(requestHeaders).map((line) => `-H ${quoted(line)}`);
  const body = requestBody ? [`--data ${quoted(requestBody)}`] : [];
  return [`curl -X ${method} ${quoted(url)}`, ...headers, ...body].join(' \\\n  ');
}
