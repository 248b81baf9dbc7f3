import type { Ref } from 'react';
import { FlatList, type FlatListProps, StyleSheet } from 'react-native';
import { space } from '@/theme/space';
import { APPLICATION_HORIZONTAL_PADDING } from './constants';

/** An endless list that reaches both edges of the screen, while its rows keep the screen's inset. */
export function KsFlatList<Item>({
  style,
  contentContainerStyle,
  ...props
}: FlatListProps<Item> & { ref?: Ref<FlatList<Item>> }) {
  return (
    <FlatList
      keyboardShouldPersistTaps="handled"
      {...props}
      style={[styles.outer, style]}
      contentContainerStyle={[styles.content, contentContainerStyle]}
    />
  );
}

const styles = StyleSheet.create({
  outer: { marginHorizontal: -APPLICATION_HORIZONTAL_PADDING, marginVertical: -space.normal },
  content: { paddingHorizontal: APPLICATION_HORIZONTAL_PADDING, paddingVertical: space.normal },
});
