import type { Installment } from '@/api/records/installments';
import type { Platform } from '@/api/records/search';
import { scheduleRead } from '@/policies/reads';
import { cache, readNow } from '@/session/cache';

/** The premiums of policies as they are at this moment: the list that one was ticked in may have stood open for hours. */
export async function installmentsNow(policyIds: number[], platform: Platform, reads = cache): Promise<Installment[]> {
  const schedules = await Promise.all(policyIds.map((id) => readNow(reads, scheduleRead(id, platform))));
  return schedules.flat().flatMap(({ installments = [] }) => installments);
}
