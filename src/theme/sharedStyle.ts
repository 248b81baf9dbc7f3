import { StyleSheet, type TextStyle } from 'react-native';

const cachedStyles = new Map<unknown, TextStyle>();

/**
 * Returns a cached style for a width or color that many elements share. In browsers, the style becomes a CSS class,
 * which is faster than an inline style on each element.
 */
export function sharedStyle(key: 'width' | 'color', value: string | number): TextStyle {
  const cachedStyle = cachedStyles.get(value);
  if (cachedStyle) return cachedStyle;
  const { style } = StyleSheet.create({ style: { [key]: value } });
  cachedStyles.set(value, style);
  return style;
}
