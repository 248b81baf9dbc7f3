import type { FieldValues } from 'react-hook-form';
import { Col } from '@/components/Grid';
import type { FieldBinding } from '@/components/inputs/formPort';
import { useField } from '@/components/inputs/useField';
import { CaenField } from '../form/SelectCAENV2';

type Props<Values extends FieldValues> = FieldBinding<Values> & { xs?: number; disabled?: boolean };

/** Selects a company's CAEN (industry) code, for a form that stores the code itself instead of its id. */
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
