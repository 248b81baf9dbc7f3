import { inRon, isSameAmount, type RateOf } from '@/api/money';
import type { LiabilityGood, New } from '@/api/records/goods';

export interface LiabilityValues {
  insuredAmount: number | string | null;
  insuredCurrency: string | null;
  /** The value in RON, if the user has typed it. `null` means that the amount is converted at today's rate. */
  insuredAmountInRON: number | string | null;
  description: string | null;
  liabilityNotificationExpireDate: string | null;
}

export const liabilityValues = (good?: LiabilityGood): LiabilityValues => ({
  insuredAmount: good?.insuredAmount ?? null,
  insuredCurrency: good?.insuredCurrency ?? 'RON',
  insuredAmountInRON: null,
  description: good?.description ?? null,
  liabilityNotificationExpireDate: good?.liabilityNotificationExpireDate ?? null,
});

const isStoredSum = (values: LiabilityValues, stored?: LiabilityGood) =>
  isSameAmount(values.insuredAmount, stored?.insuredAmount) && values.insuredCurrency === stored?.insuredCurrency;

/**
 * Returns the insured amount in RON. Uses the first of these values that is available:
 * 1. The value in RON that the user typed.
 * 2. The amount converted at today's rate.
 * 3. The stored value in RON, if the amount hasn't changed.
 *
 * If none is available, returns `''`, and the user has to type the value.
 */
export function sumInRon(values: LiabilityValues, rateOf: RateOf, stored?: LiabilityGood): string {
  const { insuredAmount, insuredCurrency, insuredAmountInRON: typed } = values;
  if (typed !== null && insuredCurrency !== 'RON') return String(typed);
  const convertedAmount = inRon(Number(insuredAmount ?? 0), insuredCurrency ?? undefined, rateOf);
  return String(convertedAmount ?? (isStoredSum(values, stored) ? stored?.insuredAmountInRON : undefined) ?? '');
}

export const checkLiability = (values: LiabilityValues, sum: string) => ({
  insuredAmount: !Number(values.insuredAmount) && 'Valoarea pentru suma asigurată este obligatorie.',
  insuredCurrency: !values.insuredCurrency && 'Moneda este obligatorie',
  insuredAmountInRON: !Number(sum) && 'Valoarea în RON este obligatorie.',
});

/** Returns the request body for saving the form's values. Amounts are sent as decimal strings. */
export const liabilityOf = (values: LiabilityValues, sum: string): New<LiabilityGood> => ({
  ...values,
  goodType: 'LIABILITY',
  insuredAmount: String(values.insuredAmount),
  insuredCurrency: String(values.insuredCurrency),
  insuredAmountInRON: values.insuredCurrency === 'RON' ? String(values.insuredAmount) : sum,
});
