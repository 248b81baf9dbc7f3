import type { ComponentProps } from 'react';
import { Caption } from 'react-native-paper';

/** Small secondary text: dates, second lines. */
export function KsCaption(props: ComponentProps<typeof Caption>) {
  return <Caption allowFontScaling={false} {...props} />;
}
