import type { FormField } from './multipart';

export type { FormField, LocalFile } from './multipart';

/** In a browser a file field must hold a real file. */
export async function formOf(fields: FormField[]): Promise<FormData> {
  const form = new FormData();
  for (const field of fields) {
    if ('json' in field) {
      form.append(field.name, new Blob([JSON.stringify(field.json)], { type: 'application/json' }));
    } else {
      const content = await (await fetch(field.file.uri)).blob();
      form.append(field.name, new File([content], field.file.name, { type: field.file.type }));
    }
  }
  return form;
}
