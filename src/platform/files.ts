import { File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';

/** Keeps the file among the app's own documents and offers to open, save or send it. One of the same name is replaced. */
export async function saveFile(name: string, content: string | Uint8Array): Promise<void> {
  const file = new File(Paths.document, name);
  file.create({ overwrite: true });
  file.write(content);
  // The file is there, whatever becomes of the offer.
  shareAsync(file.uri).catch(() => undefined);
}
