import type { ComponentProps } from 'react';
import { ActivityIndicator as CssSpinner, Platform } from 'react-native';
import { ActivityIndicator } from 'react-native-paper';
import { useColors } from '@/theme/theme';

type Props = ComponentProps<typeof ActivityIndicator>;

export function KsActivityIndicator(props: Props) {
  const { primary } = useColors();
  // In browsers, react-native-paper animates its spinner with JavaScript. On a slow computer, this delays the
  // rendering of the loaded content. The spinner of react-native-web is animated by CSS.
  if (Platform.OS === 'web') {
    const { animating, color = primary, size, style } = props;
    return (
      <CssSpinner
        accessibilityLabel="Se încarcă"
        animating={animating}
        color={color as string}
        size={size}
        style={style}
      />
    );
  }
  return <ActivityIndicator accessibilityLabel="Se încarcă" {...props} />;
}
