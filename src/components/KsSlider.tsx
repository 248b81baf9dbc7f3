import Slider, { type SliderProps } from '@react-native-community/slider';
import { StyleSheet, View } from 'react-native';
import { useColors } from '@/theme/theme';
import { KsText } from './KsText';
import { shownNumber } from './shownNumber';

type Props = SliderProps & { valueUnit?: string };

export function KsSlider({ value, minimumValue = 0, maximumValue = 1, valueUnit = '', style, ...props }: Props) {
  const colors = useColors();
  const shown = shownNumber(value);
  return (
    <View>
      <Slider
        tapToSeek
        minimumTrackTintColor={colors.primary}
        maximumTrackTintColor={colors.lightGray}
        thumbTintColor={colors.primary}
        {...props}
        value={shown}
        minimumValue={minimumValue}
        maximumValue={maximumValue}
        style={[style, styles.track]}
      />
      <KsText variant="labelLarge" fw="bold" style={styles.value}>
        {shown.toFixed(2)}
        {valueUnit}
      </KsText>
    </View>
  );
}

const styles = StyleSheet.create({
  track: { width: '100%' },
  value: { textAlign: 'center' },
});
