// Helpers for creating sample data: dates relative to today, and random numbers that are the same at each start.
import { formatDateTime, WIRE_DATE } from '@/api/dates';

/** Returns the date `offset` days from today, in the backend's format. An `offset` of -1 means yesterday. */
export function day(offset: number, time = '00:00:00'): string {
  const date = new Date();
  date.setDate(date.getDate() + offset);
  const [month, number] = [date.getMonth() + 1, date.getDate()].map((part) => String(part).padStart(2, '0'));
  return `${date.getFullYear()}-${month}-${number}T${time}`;
}

export const now = (): string => formatDateTime(new Date(), WIRE_DATE);

export type Dice = ReturnType<typeof createDice>;

/** Creates a random generator whose numbers depend only on `name`, so the sample data is the same at each start. */
export function createDice(name: string) {
  let state = [...name].reduce((hash, letter) => Math.imul(hash ^ letter.charCodeAt(0), 16_777_619), 2_166_136_261);
  function chance(): number {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296;
  }
  const between = (lowest: number, highest: number) => lowest + Math.floor(chance() * (highest - lowest + 1));
  return {
    between,
    /** Returns `true` with a probability of `percent`. */
    happens: (percent: number) => chance() * 100 < percent,
    pick: <T>(list: readonly T[]): T => list[between(0, list.length - 1)],
    digits: (count: number) => Array.from({ length: count }, () => between(0, 9)).join(''),
  };
}
