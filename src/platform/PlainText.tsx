import { Text, type TextProps } from 'react-native';

export type PlainTextProps = Pick<TextProps, 'role' | 'style' | 'selectable' | 'children'>;

/** At most two lines that are only read. */
export const PlainText = (props: PlainTextProps) => <Text allowFontScaling={false} numberOfLines={2} {...props} />;
