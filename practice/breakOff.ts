import type { ServerResponse } from 'node:http';

/**
 * Sends half a response, then closes the connection. Sending nothing isn't enough: if a reused connection closes
 * without any response, a browser may silently repeat the request.
 */
export const breakOff = (response: ServerResponse) =>
  response.writeHead(200, { 'Content-Length': 2 }).write('{', () => response.destroy());
