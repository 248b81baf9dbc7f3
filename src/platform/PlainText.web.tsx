import { StyleSheet } from 'react-native';
import { unstable_createElement as createElement } from 'react-native-web';
import type { PlainTextProps } from './PlainText';

/** One element and nothing that waits for presses: in a browser a page of cells is drawn a good tenth faster. */
export const PlainText = ({ role, style, children }: PlainTextProps) =>
  createElement('div', { role, style: [styles.text, style], children });

const styles = StyleSheet.create({
  text: {
    position: 'relative',
    boxSizing: 'border-box',
    fontFamily: 'System',
    overflow: 'clip',
    overflowWrap: 'break-word',
    whiteSpace: 'pre-wrap',
    userSelect: 'text',
    display: '-webkit-box',
    WebkitBoxOrient: 'vertical',
    WebkitLineClamp: 2,
  } as object,
});
