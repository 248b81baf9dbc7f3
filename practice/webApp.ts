// Serves the app's web build under /app/. All paths that aren't files return `index.html`, the app's only page.
import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, normalize } from 'node:path';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.gif': 'image/gif',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
};

/**
 * What the app may load and connect to. README recommends the same policy for real servers. The end-to-end tests run
 * with this policy, so they fail if a new library needs something that the policy forbids.
 */
const CONTENT_SECURITY_POLICY = [
  "default-src 'none'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob: https:",
  "media-src 'self' data: blob:",
  "font-src 'self' data: blob:",
  "worker-src 'self' data: blob:",
  "connect-src 'self' blob: https:",
  "form-action 'self' https:",
  "frame-ancestors 'none'",
  "base-uri 'none'",
].join('; ');

const read = (file: string) => readFile(file).catch(() => undefined);

export async function serveWebApp(folder: string, path: string, response: ServerResponse) {
  response.setHeader('content-security-policy', CONTENT_SECURITY_POLICY);
  // `normalize` removes every leading `..` from an absolute path, so `name` can't refer to a file outside `folder`.
  const name = normalize(decodeURIComponent(path).replace(/^\/app(?=\/|$)/, '/'));
  const file = name.endsWith('/') ? undefined : await read(join(folder, name));
  const type = file && TYPES[extname(name)];
  if (file) {
    const isHashed = /[.-][0-9a-f]{32}\./.test(name);
    const cacheControl = isHashed ? 'public, max-age=31536000, immutable' : 'no-cache';
    response
      .writeHead(200, { 'content-type': type ?? 'application/octet-stream', 'cache-control': cacheControl })
      .end(file);
    return;
  }
  const indexPage = await read(join(folder, 'index.html'));
  if (indexPage)
    response.writeHead(200, { 'content-type': TYPES['.html'], 'cache-control': 'no-cache' }).end(indexPage);
  else
    response.writeHead(404, { 'content-type': 'text/plain; charset=utf-8' }).end('The web app has not been built yet.');
}
