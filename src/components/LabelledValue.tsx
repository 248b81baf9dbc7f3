import { StyleSheet } from 'react-native';
import type { ColorKey } from '@/theme/themes';
import { KsText } from './KsText';

type Props = {
  label: string;
  /** Nothing shows "-"; 0 is a value. */
  value?: string | number | null;
  /** The value's. */
  color?: ColorKey;
};

/** One line "Label: value". Such lines stand close under each other. */
export const LabelledValue = ({ label, value, color }: Props) => (
  <KsText color="outline" style={styles.line}>
    {`${label}: `}
    <KsText fw="500" color={color} style={styles.line}>
      {value === undefined || value === null || value === '' ? '-' : value}
    </KsText>
  </KsText>
);

const styles = StyleSheet.create({ line: { fontSize: 14, lineHeight: 20 } });
