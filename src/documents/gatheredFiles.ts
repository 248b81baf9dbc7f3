import type { LocalFile } from '@/api/multipart';

/** Files on their way: those waiting to be sent, and the batch that was sent last. */
export interface GatheredFiles {
  chosen: LocalFile[];
  uploaded: LocalFile[];
}

/** A file that waits already, or was just sent, isn't taken twice. */
export function gather({ chosen, uploaded }: GatheredFiles, picked: LocalFile[]) {
  const known = new Set([...chosen, ...uploaded].map(({ uri }) => uri));
  const added: LocalFile[] = [];
  for (const file of picked) {
    if (known.has(file.uri)) continue;
    known.add(file.uri);
    added.push(file);
  }
  return { files: { chosen: [...chosen, ...added], uploaded }, ignored: picked.length - added.length };
}
