import { webAddress } from './webAddress';

/** In a browser the answer has a tab of its own: most sites don't let others frame them. */
export function postForm(address: string, fields: Record<string, string>): void {
  const form = document.createElement('form');
  Object.assign(form, {
    method: 'post',
    enctype: 'multipart/form-data',
    action: webAddress(address),
    target: '_blank',
  });
  // The other site gets no hold of the app's window.
  form.rel = 'noopener';
  for (const [name, value] of Object.entries(fields)) {
    form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }));
  }
  document.body.append(form);
  form.submit();
  form.remove();
}
