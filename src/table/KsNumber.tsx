import { formatCurrency } from '@/api/values';
import { KsText, type TextVariant } from '@/components/KsText';

type Props = {
  /** Without it the number isn't known, and a dash says so. */
  value?: number;
  /** Decimals, at most two. */
  precision?: number;
  variant?: TextVariant;
};

export function KsNumber({ value, precision = 2, variant = 'titleMedium' }: Props) {
  return <KsText variant={variant}>{value === undefined ? '-' : textOf(value, precision)}</KsText>;
}

function textOf(value: number, precision: number): string {
  const { integer, decimals } = formatCurrency(value);
  return precision ? `${integer}.${decimals.slice(0, precision)}` : integer;
}
