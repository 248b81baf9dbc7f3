import { createContext, type PropsWithChildren, use, useEffect, useState } from 'react';
import { InFront } from './Page';

/**
 * Whether the user is still where he pressed. Whoever goes back from a page, closes a dialog, signs out or changes the office
 * has left: he is asked nothing more. What he pressed goes out all the same, unless it can't be taken back. Whoever only
 * turns to another page, tab or app hasn't left: what his press asks or opens waits for him.
 */
export type Stay = {
  hasLeft: () => boolean;
  /** At once, or as soon as he is back; `undefined`: he has left. */
  onceBack: <T>(go: () => T | Promise<T>) => Promise<T | undefined>;
};

type Place = 'here' | 'elsewhere' | 'left';

function createStay() {
  let place: Place = 'here';
  let waiting: (() => void)[] = [];
  return {
    hasLeft: () => place === 'left',
    onceBack: <T,>(go: () => T | Promise<T>) =>
      new Promise<T | undefined>((resolve) => {
        const decide = () => resolve(place === 'left' ? undefined : go());
        if (place === 'elsewhere') waiting.push(decide);
        else decide();
      }),
    turn(next: Place) {
      place = next;
      if (place === 'elsewhere') return;
      const due = waiting;
      waiting = [];
      for (const decide of due) decide();
    },
  };
}

export const StayContext = createContext<Stay>(createStay());

export const useStay = (): Stay => use(StayContext);

/** Around each page and each dialog. */
export function Staying({ children }: PropsWithChildren) {
  const isInFront = use(InFront);
  const [stay] = useState(createStay);
  useEffect(() => stay.turn(isInFront ? 'here' : 'elsewhere'), [stay, isInFront]);
  useEffect(() => () => stay.turn('left'), [stay]);
  return <StayContext value={stay}>{children}</StayContext>;
}
