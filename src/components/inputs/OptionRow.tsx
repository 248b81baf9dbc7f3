import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { PRESS_SIZE, space } from '@/theme/space';
import { KsCheckBox } from './KsCheckBox';
import type { SelectOption } from './options';

type Props<Option> = { option: Option; isChosen: boolean; onPress: (option: Option) => void };

function Row<Option extends Pick<SelectOption, 'label' | 'description' | 'disabled'>>({
  option,
  isChosen,
  onPress,
}: Props<Option>) {
  return (
    <View style={styles.row}>
      <KsCheckBox
        label={option.label}
        description={option.description}
        disabled={option.disabled}
        isChecked={isChosen}
        onPress={() => onPress(option)}
      />
    </View>
  );
}

/** A row of a dropdown's list. Memoized, as lists re-render all their rows on every change. */
export const OptionRow = memo(Row) as typeof Row;

const styles = StyleSheet.create({
  row: { minHeight: PRESS_SIZE, justifyContent: 'center', paddingVertical: space.hair },
});
