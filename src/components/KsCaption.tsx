import type { ComponentProps } from 'react';
import { Caption } from 'react-native-paper';
import { useInks } from '@/theme/theme';

/** Small secondary text: dates, second lines. */
export function KsCaption({ style, ...props }: ComponentProps<typeof Caption>) {
  const { outline } = useInks();
  return <Caption allowFontScaling={false} {...props} style={[{ color: outline }, style]} />;
}
