import type { Column } from '@/table/types';
import { openDocument } from './openDocument';

/** A column of buttons, each opening the document whose id the row holds in `field`. */
export const documentColumn = (field: string, label: string): Column => ({
  field,
  label,
  kind: 'button',
  button: ({ [field]: id }) =>
    id ? { text: 'Descarcă', icon: 'download', press: openDocument, on: { id } } : undefined,
});
