import type { ServerResponse } from 'node:http';

/** Half an answer: a browser sends again by itself what gets none at all on a connection that it has used before. */
export const breakOff = (response: ServerResponse) =>
  response.writeHead(200, { 'Content-Length': 2 }).write('{', () => response.destroy());
