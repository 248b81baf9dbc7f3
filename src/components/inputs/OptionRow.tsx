import { StyleSheet, View } from 'react-native';
import { PRESS_SIZE, space } from '@/theme/space';
import { KsCheckBox } from './KsCheckBox';
import type { SelectOption } from './options';

type Props = {
  option: Pick<SelectOption, 'label' | 'description' | 'disabled'>;
  isChosen: boolean;
  onPress: () => void;
};

/** A row of a select's list. */
export const OptionRow = ({ option, isChosen, onPress }: Props) => (
  <View style={styles.row}>
    <KsCheckBox
      label={option.label}
      description={option.description}
      disabled={option.disabled}
      isChecked={isChosen}
      onPress={onPress}
    />
  </View>
);

const styles = StyleSheet.create({
  row: { minHeight: PRESS_SIZE, justifyContent: 'center', paddingVertical: space.hair },
});
