import type { ComponentType, PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import { KsText } from '@/components/KsText';
import { space } from '@/theme/space';

/** What a file of the folder `pages` exports by default. */
export type GalleryPage = { title: string; Page: ComponentType };

/** A piece of a page: what it shows, and the thing itself. */
export const Sample = ({ title, children }: PropsWithChildren<{ title: string }>) => (
  <View style={styles.sample}>
    <KsText variant="labelLarge" color="outline">
      {title}
    </KsText>
    {children}
  </View>
);

const styles = StyleSheet.create({ sample: { gap: space.normal } });
