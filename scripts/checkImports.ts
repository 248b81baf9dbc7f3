/**
 * Rooms import downwards only: from the rows above their own, or from the left of it on the same row, never in a circle.
 * Prints every import that breaks this and fails.
 */
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path';

const ROWS = [
  ['platform'],
  ['theme'],
  ['api'],
  ['session'],
  ['illustrations', 'components', 'table'],
  ['documents'],
  ['clients', 'goods', 'orders', 'policies', 'installments', 'payments', 'reports', 'tickets', 'profile'],
  ['new-product'],
  ['gallery'],
  ['app'],
];
const ROOMS = ROWS.flat();

const root = resolve(__dirname, '../src');
const files = readdirSync(root, { recursive: true, encoding: 'utf8' })
  .filter((name) => /\.tsx?$/.test(name))
  .map((name) => join(root, name));
const known = new Set(files);

function targetOf(file: string, path: string): string | undefined {
  const base = path.startsWith('@/') ? join(root, path.slice(2)) : resolve(dirname(file), path);
  return [base, `${base}.ts`, `${base}.tsx`, join(base, 'index.ts'), join(base, 'index.tsx')].find(
    (name) => known.has(name) && statSync(name).isFile(),
  );
}

/** An import of types alone is gone when the app runs: it may close a circle. */
const importsOf = (file: string) =>
  [...readFileSync(file, 'utf8').matchAll(/(import type [^;]*?)?(?:from|import\(|import)\s*'((?:@\/|\.)[^']*)'/g)]
    .map(([, type, path]) => ({ target: targetOf(file, path)!, runs: !type }))
    .filter(({ target }) => target);

const graph = new Map(files.map((file) => [file, importsOf(file)]));
const nameOf = (file: string) => relative(root, file);
const roomOf = (file: string) => ROOMS.indexOf(nameOf(file).split('/')[0]);
const faults: string[] = [];

for (const [file, targets] of graph) {
  if (roomOf(file) < 0) faults.push(`${nameOf(file)}: its folder is no room of the house`);
  for (const { target } of targets) {
    if (roomOf(target) > roomOf(file)) faults.push(`${nameOf(file)} reaches up to ${nameOf(target)}`);
  }
}

const done = new Set<string>();
function walk(file: string, path: string[]): void {
  const start = path.indexOf(file);
  if (start >= 0) {
    faults.push(`circle: ${[...path.slice(start), file].map(nameOf).join(' > ')}`);
    return;
  }
  if (done.has(file)) return;
  for (const { target, runs } of graph.get(file) ?? []) if (runs) walk(target, [...path, file]);
  done.add(file);
}
for (const file of files) walk(file, []);

for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
