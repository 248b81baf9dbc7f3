import type { FieldValues } from 'react-hook-form';
import { Col } from '@/components/Grid';
import type { FieldBinding } from '@/components/inputs/formPort';
import { useField } from '@/components/inputs/useField';
import { CaenField } from '../form/SelectCAENV2';

type Props<Values extends FieldValues> = FieldBinding<Values> & { xs?: number; disabled?: boolean };

/** The field for a company's activity code (CAEN), in forms that store the code itself and not the code's id. */
export function SelectCAEN<Values extends FieldValues>({ control, name, xs = 2, disabled }: Props<Values>) {
  const { value, error, set } = useField({ control, name });
  return (
    <Col xs={xs}>
      <CaenField
        text={String(value ?? '')}
        onSelect={({ caenCode }) => set(caenCode)}
        error={error}
        disabled={disabled}
      />
    </Col>
  );
}
