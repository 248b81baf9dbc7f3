import type { ServerResponse } from 'node:http';

/** Closes the connection mid-response. A browser may repeat a request itself if a reused connection sends nothing. */
export const breakOff = (response: ServerResponse) =>
  response.writeHead(200, { 'Content-Length': 2 }).write('{', () => response.destroy());
