import Slider, { type SliderProps } from '@react-native-community/slider';
import { Platform, StyleSheet, View } from 'react-native';
import { useColors } from '@/theme/theme';
import { KsText } from './KsText';
import { shownNumber } from './shownNumber';

type Props = SliderProps & { valueUnit?: string };

export function KsSlider({ value, valueUnit = '', style, ...sliderProps }: Props) {
  const colors = useColors();
  const shown = shownNumber(value);
  const props = { minimumValue: 0, maximumValue: 1, ...sliderProps };
  return (
    <View>
      <Slider
        tapToSeek
        minimumTrackTintColor={colors.primary}
        maximumTrackTintColor={colors.lightGray}
        thumbTintColor={colors.primary}
        {...(Platform.OS === 'web' && webProps(shown, props))}
        {...props}
        value={shown}
        style={[style, styles.track]}
      />
      <KsText variant="labelLarge" fw="bold" style={styles.value}>
        {shown.toFixed(2)}
        {valueUnit}
      </KsText>
    </View>
  );
}

const STEPS: Record<string, number> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 };

type Range = SliderProps & { minimumValue: number; maximumValue: number };

/** Returns props for browsers: the arrow keys move the thumb, and screen readers announce the value. */
function webProps(value: number, { minimumValue, maximumValue, step, ...props }: Range) {
  const onKeyDown = (event: KeyboardEvent) => {
    const direction = STEPS[event.key];
    if (!direction || props.disabled) return;
    event.preventDefault();
    const target = value + direction * (step || (maximumValue - minimumValue) / 10);
    const next = Math.min(maximumValue, Math.max(minimumValue, target));
    props.onValueChange?.(next);
    props.onSlidingComplete?.(next);
  };
  const range = { 'aria-valuenow': value, 'aria-valuemin': minimumValue, 'aria-valuemax': maximumValue };
  return { tabIndex: props.disabled ? -1 : 0, onKeyDown, ...range } as const;
}

const styles = StyleSheet.create({
  track: { width: '100%' },
  value: { textAlign: 'center' },
});
