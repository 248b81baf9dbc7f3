import { queryOptions } from '@tanstack/react-query';
import { isSameAmount } from '@/api/money';
import type { Platform } from '@/api/records/search';
import { formatToLocaleNumber } from '@/api/values';
import { installmentsNow } from '@/installments/now';
import { isDue, type Premium } from '@/installments/premium';

/** Ticked premiums with the sums and states that they have now, for whoever asks a client for money. */
export function premiumsNow<Ticked extends Pick<Premium, 'installmentId'> & Partial<Premium>>(
  ticked: Ticked[],
  platform: Platform,
) {
  const policyIds = [...new Set(ticked.flatMap(({ policyId }) => policyId ?? []))];
  return queryOptions({
    queryKey: ['installments-now', platform, ...policyIds],
    queryFn: ({ client }) => installmentsNow(policyIds, platform, client),
    select: (installments): Ticked[] =>
      ticked.map((premium) => {
        const now = installments.find(({ id }) => id === premium.installmentId);
        if (!now) return premium;
        const { amount: installmentAmount, amountInRON: installmentAmountInRon, status } = now;
        return { ...premium, installmentAmount, installmentAmountInRon, status };
      }),
    gcTime: 0,
  });
}

/** What a client may have been told otherwise. */
export const newsOf = (before: Premium[], now: Premium[]): string[] =>
  now.flatMap((premium, place) => {
    const { policyNumber, installmentNo, installmentAmount, currency } = premium;
    const name = `Polița ${policyNumber}, rata ${installmentNo}`;
    if (!isDue(premium)) return [`${name} nu mai este de plată.`];
    const [is, was] = [installmentAmount, before[place].installmentAmount].map(formatToLocaleNumber);
    return isSameAmount(installmentAmount, before[place].installmentAmount)
      ? []
      : [`${name}: ${is} ${currency} în loc de ${was} ${currency}.`];
  });
