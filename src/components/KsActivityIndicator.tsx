import type { ComponentProps } from 'react';
import { ActivityIndicator } from 'react-native-paper';

export function KsActivityIndicator(props: ComponentProps<typeof ActivityIndicator>) {
  return <ActivityIndicator accessibilityLabel="Se încarcă" {...props} />;
}
