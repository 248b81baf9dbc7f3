/**
 * The address of a page or document, as the backend gives it. Any other kind is refused: "javascript:" would run as the
 * app and could read its tokens, and on a phone other apps would start.
 */
export function webAddress(address: string): string {
  if (!/^https?:\/\//i.test(address)) throw new Error('Not the address of a page');
  return address;
}
