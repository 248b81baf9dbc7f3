/** Gives true when it took care of the press. */
export type BackHandler = () => boolean;
/**
 * What is drawn over the screens is asked before them, however late a screen signs up. Behind a lock nothing is asked:
 * nobody sees what a press would do there.
 */
export type BackPlace = 'screen' | 'dialog' | 'lock';

const handlers: Record<BackPlace, BackHandler[]> = { lock: [], dialog: [], screen: [] };

export function register(handler: BackHandler, place: BackPlace): () => void {
  const own = () => handler();
  handlers[place] = [own, ...handlers[place]];
  return () => {
    handlers[place] = handlers[place].filter((other) => other !== own);
  };
}

/** Asks the newest handler first, until one has taken care of it. */
export const pressBack = (places: BackPlace[] = ['dialog', 'screen']): boolean =>
  (handlers.lock.length ? handlers.lock : places.flatMap((place) => handlers[place])).some((handler) => handler());
