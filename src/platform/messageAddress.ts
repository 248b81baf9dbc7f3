/**
 * A number as people write it, with blanks and points, would end up in the address. iPhones read a text behind "&" alone,
 * other phones behind "?": each skips the other sign.
 */
export const messageAddress = (phoneNumber: string, text: string): string =>
  `sms:${phoneNumber.trim().replace(/(?!^\+)\D/g, '')}?&body=${encodeURIComponent(text)}`;
