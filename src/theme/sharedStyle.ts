import { StyleSheet, type TextStyle } from 'react-native';

const made = new Map<unknown, TextStyle>();

/**
 * A width or a colour that many elements share, made once. A browser keeps it in its style sheet, which is faster than a
 * style of each element's own.
 */
export function sharedStyle(key: 'width' | 'color', value: string | number): TextStyle {
  const known = made.get(value);
  if (known) return known;
  const { style } = StyleSheet.create({ style: { [key]: value } });
  made.set(value, style);
  return style;
}
