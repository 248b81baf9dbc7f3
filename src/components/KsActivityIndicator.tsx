import type { ComponentProps } from 'react';
import { ActivityIndicator as OwnSpinner, Platform } from 'react-native';
import { ActivityIndicator } from 'react-native-paper';
import { useColors } from '@/theme/theme';

type Props = ComponentProps<typeof ActivityIndicator>;

export function KsActivityIndicator(props: Props) {
  const { primary } = useColors();
  // In a browser React itself would turn the toolkit's spinner, frame by frame, and on a slow machine never get to draw
  // what the user waits for. The browser turns this one.
  if (Platform.OS === 'web') {
    const { animating, color = primary, size, style } = props;
    return (
      <OwnSpinner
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
