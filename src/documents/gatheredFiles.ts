import type { LocalFile } from '@/api/multipart';

/** Files on their way: those waiting to be sent, and the batch that was sent last. */
export interface GatheredFiles {
  chosen: LocalFile[];
  uploaded: LocalFile[];
}

const markOf = ({ mark, uri }: LocalFile) => mark ?? uri;

/** A file that waits already, or was just sent, isn't taken twice. */
export function gather({ chosen, uploaded }: GatheredFiles, picked: LocalFile[]) {
  const known = new Set([...chosen, ...uploaded].map(markOf));
  const added: LocalFile[] = [];
  for (const file of picked) {
    if (known.has(markOf(file))) continue;
    known.add(markOf(file));
    added.push(file);
  }
  return { files: { chosen: [...chosen, ...added], uploaded }, ignored: picked.length - added.length };
}
