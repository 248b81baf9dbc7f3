import { forgetFiles, saveFile } from './files';

const mockDisk = new Set<string>();
jest.mock('expo-file-system', () => {
  class Place {
    readonly uri: string;
    constructor(...parts: (string | Place)[]) {
      this.uri = parts.map((part) => (typeof part === 'string' ? part : part.uri)).join('/');
    }
    get exists() {
      return [...mockDisk].some((uri) => uri.startsWith(this.uri));
    }
    create = () => mockDisk.add(this.uri);
    write = () => undefined;
    delete() {
      if (!this.exists) throw new Error('No such folder');
      for (const uri of mockDisk) if (uri.startsWith(this.uri)) mockDisk.delete(uri);
    }
  }
  return { Directory: Place, File: Place, Paths: { document: new Place('documents'), cache: new Place('cache') } };
});
jest.mock('expo-sharing', () => ({ shareAsync: async () => undefined }));

test('downloads and picked files go, whatever else the app keeps beside them stays', async () => {
  forgetFiles();
  const others = ['documents/mmkv/app-storage', 'cache/fonts/icons.ttf'];
  for (const uri of [...others, 'cache/DocumentPicker/buletin.jpg']) mockDisk.add(uri);
  await saveFile('Polita 12.pdf', 'pdf');
  expect([...mockDisk].some((uri) => uri.endsWith('Polita 12.pdf'))).toBe(true);
  forgetFiles();
  expect([...mockDisk]).toEqual(others);
});
