import { saveFile } from './files';

export const shareText = (text: string, name: string): Promise<void> => saveFile(name, text);
