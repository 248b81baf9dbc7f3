import { Text, type TextProps } from 'react-native';

export type PlainTextProps = Pick<TextProps, 'role' | 'style' | 'selectable' | 'children'>;

export const PlainText = (props: PlainTextProps) => <Text allowFontScaling={false} numberOfLines={2} {...props} />;
