import { StyleSheet, View } from 'react-native';
import { KsTextInput } from '@/components/inputs/KsTextInput';
import { KsCard } from '@/components/KsCard';
import { KsSection } from '@/components/KsSection';
import { KsSlider } from '@/components/KsSlider';
import { KsText } from '@/components/KsText';
import { space } from '@/theme/space';
import { type FeeSteps, feeAt, maxFeePercent, percentOfFee } from './fee';

interface Props {
  /** The current fee in RON. The parent component stores it and sets the initial value. */
  assistantFee: number;
  variableFee?: FeeSteps;
  updateCommission: (fee: number) => void;
  disabled?: boolean;
  withCard?: boolean;
  max?: number;
}

/** Lets the user enter the assistant's fee as an amount or choose a percentage. */
export function AssistantFee({
  assistantFee,
  variableFee = [],
  updateCommission,
  disabled = false,
  withCard = true,
  max,
}: Props) {
  const slide = (percentage: number) => {
    const fee = feeAt(variableFee, percentage);
    if (fee !== undefined) updateCommission(fee);
  };
  const inputs = (
    <>
      <KsTextInput
        placeholder="Onorariu asistent"
        keyboardType="numeric"
        min={0}
        max={max}
        value={assistantFee}
        disabled={disabled || !variableFee.length}
        icon={<KsText fw="bold">lei</KsText>}
        onChangeText={(text) => updateCommission(Number(text))}
      />
      <KsSlider
        accessibilityLabel="Procent din primă"
        minimumValue={0}
        maximumValue={maxFeePercent(variableFee)}
        step={1}
        valueUnit="%"
        value={percentOfFee(variableFee, assistantFee)}
        disabled={disabled}
        onValueChange={slide}
      />
    </>
  );
  return (
    <KsSection
      icon="label-percent"
      title={disabled ? 'Valoare onorariu asistent:' : 'Selectează onorariul asistentului:'}
    >
      {withCard ? <KsCard>{inputs}</KsCard> : <View style={styles.column}>{inputs}</View>}
    </KsSection>
  );
}

const styles = StyleSheet.create({ column: { gap: space.normal } });
