import { queryOptions } from '@tanstack/react-query';
import { isSameAmount } from '@/api/money';
import type { Platform } from '@/api/records/search';
import { formatToLocaleNumber } from '@/api/values';
import { isDue, type Premium } from '@/installments/premium';
import { scheduleRead } from '@/policies/reads';
import { readNow } from '@/session/cache';

/**
 * Ticked premiums with their sums and states of this moment, as their policies' schedules have them: whoever asks a client
 * for money may have ticked them in a list that has stood open for hours.
 */
export function premiumsNow<Ticked extends Pick<Premium, 'installmentId'> & Partial<Premium>>(
  ticked: Ticked[],
  platform: Platform,
) {
  const policyIds = [...new Set(ticked.flatMap(({ policyId }) => policyId ?? []))];
  return queryOptions({
    queryKey: ['schedules-now', platform, ...policyIds],
    queryFn: ({ client }) => Promise.all(policyIds.map((id) => readNow(client, scheduleRead(id, platform)))),
    select: (schedules): Ticked[] => {
      const all = schedules.flat().flatMap(({ installments = [] }) => installments);
      return ticked.map((premium) => {
        const now = all.find(({ id }) => id === premium.installmentId);
        if (!now) return premium;
        const { amount: installmentAmount, amountInRON: installmentAmountInRon, status } = now;
        return { ...premium, installmentAmount, installmentAmountInRon, status };
      });
    },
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
