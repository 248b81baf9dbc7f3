import type { Ref } from 'react';
import { type ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import { APPLICATION_HORIZONTAL_PADDING } from './constants';
import { RevealingScrollView } from './RevealingScrollView';

/** Reaches both edges of the screen, while its content keeps the screen's inset. */
export function KsScrollView({ style, contentContainerStyle, ...props }: ScrollViewProps & { ref?: Ref<ScrollView> }) {
  return (
    <RevealingScrollView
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
