import { Directory, File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';

const downloads = () => new Directory(Paths.document, 'downloads');
/** Where the system's picker lays its copies of what was picked. */
const picked = () => new Directory(Paths.cache, 'DocumentPicker');

/** Android looks for it behind a "#" in the name, and fails there up to version 9. */
const typeOf = (name: string) => {
  if (!name.includes('#')) return undefined;
  return /\.pdf$/.test(name) ? 'application/pdf' : '*/*';
};

/** Keeps the file among the app's own documents and offers to open, save or send it. One of the same name is replaced. */
export async function saveFile(name: string, content: string | Uint8Array): Promise<void> {
  const folder = downloads();
  folder.create({ intermediates: true, idempotent: true });
  const file = new File(folder, name);
  file.create({ overwrite: true });
  await file.write(content);
  // The file is there, whatever becomes of the offer.
  void shareAsync(file.uri, { mimeType: typeOf(name) }).catch(() => undefined);
}

/** Deletes what was downloaded and picked. What the user saved elsewhere is his. */
export function forgetFiles(): void {
  for (const folder of [downloads(), picked()]) {
    try {
      if (folder.exists) folder.delete();
    } catch {
      // It must not hold up who leaves or who comes.
    }
  }
}
