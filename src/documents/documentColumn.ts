import type { Column } from '@/table/types';
import { openDocument } from './openDocument';

/** A column of buttons that open documents. `field` is the name of the field that contains the document id. */
export const documentColumn = (field: string, label: string): Column => ({
  field,
  label,
  kind: 'button',
  button: ({ [field]: id }) =>
    id ? { text: 'Descarcă', icon: 'download', press: openDocument, on: { id } } : undefined,
});
