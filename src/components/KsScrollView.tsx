import type { Ref } from 'react';
import { ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import { APPLICATION_HORIZONTAL_PADDING } from './constants';

/** Reaches both edges of the screen, while its content keeps the screen's inset. */
export function KsScrollView({ style, contentContainerStyle, ...props }: ScrollViewProps & { ref?: Ref<ScrollView> }) {
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      {...props}
      style={[styles.outer, style]}
      contentContainerStyle={[styles.content, contentContainerStyle]}
    />
  );
}

const styles = StyleSheet.create({
  outer: { marginHorizontal: -APPLICATION_HORIZONTAL_PADDING },
  content: { paddingHorizontal: APPLICATION_HORIZONTAL_PADDING },
});
