/** Measures the size of the scripts that a browser loads at startup, and of the code in the Android build. */
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Figure } from './measure';

const WEB = process.env.WEB_APP ?? 'dist';
const ANDROID = 'out/android/_expo/static/js/android';

const inMegabytes = (bytes: number) => `${(bytes / 1e6).toFixed(2)} MB`;
const sumOf = (sizes: number[]) => sizes.reduce((sum, size) => sum + size, 0);

export async function sizeFigures(): Promise<Figure[]> {
  const page = readFileSync(join(WEB, 'index.html'), 'utf8');
  const scripts = [...page.matchAll(/<script src="[^"]*(\/_expo\/[^"]*)"/g)].map(([, path]) =>
    readFileSync(join(WEB, path)),
  );
  const bundles = readdirSync(ANDROID).map((name) => statSync(join(ANDROID, name)).size);
  return [
    { figure: 'Web, scripts loaded at the start', measured: inMegabytes(sumOf(scripts.map(({ length }) => length))) },
    { figure: 'The same, zipped', measured: inMegabytes(sumOf(scripts.map((script) => gzipSync(script).length))) },
    { figure: 'Android, bytecode', measured: inMegabytes(sumOf(bundles)) },
  ];
}
