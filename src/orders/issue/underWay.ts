// Which orders' policies were asked for without an answer yet. The device remembers it, so that a reload in the middle
// doesn't let anybody ask a second time.
import { keptAt, useKept } from '@/session/kept';

const issuesUnderWay = keptAt<Record<string, number>>('issues-under-way');

/** After so long an insurer has issued, or never will. */
const MOST_MINUTES = 5;
const isYoung = (sentAt = 0) => Date.now() - sentAt < MOST_MINUTES * 60_000;

/** Remembers when the request went out; without a time it is forgotten. */
export const noteIssue = (orderId: number) => (sentAt?: number) => {
  const others = Object.entries(issuesUnderWay.read() ?? {}).filter(([id, at]) => id !== `${orderId}` && isYoung(at));
  const own = sentAt ? [[orderId, sentAt]] : [];
  issuesUnderWay.write(Object.fromEntries([...others, ...own]));
};

export const isIssueUnderWay = (orderId: number): boolean => isYoung(issuesUnderWay.read()?.[orderId]);

export const useIssueUnderWay = (orderId: number): boolean => isYoung(useKept(issuesUnderWay)?.[orderId]);
