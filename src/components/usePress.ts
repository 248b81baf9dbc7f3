import { createContext, use, useEffect, useRef } from 'react';
import { endEditing } from './editing';

export type PressHandler<Event> = (event: Event) => unknown;

/** Told of each press within that begins to run, and of each that has ended. */
export const RunningPresses = createContext((_change: 1 | -1) => {});

/** Told of whatever is chosen or typed within. */
export const Touched = createContext(() => {});

/** Shorter waits show no spinner. */
const SHORT_WAIT = 150;

const isPromise = (answer: unknown): answer is Promise<unknown> =>
  typeof (answer as Promise<unknown> | undefined)?.then === 'function';

/** What is busy still takes the press, so that nothing under it does, and keeps the keyboard's focus. */
export const ignore = () => undefined;

/**
 * A press that first hands over the number being typed, and that can't run again before the promise it returned has
 * ended. `onBusy` is told when that takes long enough to be shown. What `sends` waits until a corrected number was seen.
 */
export function usePress<Event>(
  onPress?: PressHandler<Event> | null,
  { sends = false, onBusy }: { sends?: boolean; onBusy?: (busy: boolean) => void } = {},
) {
  const latest = useRef(onPress);
  const running = useRef(false);
  const tell = use(RunningPresses);
  const touch = use(Touched);
  useEffect(() => {
    latest.current = onPress;
    // The number just given may take away what was pressed, such as offers made for another one.
    return () => {
      latest.current = undefined;
    };
  });

  const run = (event: Event) => {
    const answer = latest.current?.(event);
    if (!isPromise(answer)) return;
    running.current = true;
    tell(1);
    const longer = setTimeout(() => onBusy?.(true), SHORT_WAIT);
    void answer.finally(() => {
      clearTimeout(longer);
      running.current = false;
      tell(-1);
      onBusy?.(false);
    });
  };

  return (event: Event) => {
    if (running.current) return;
    if (!sends) touch();
    const ended = endEditing();
    if (ended === 'corrected' && sends) return;
    if (ended === 'nothing') run(event);
    // The handler of the next drawing knows the number just given.
    else setTimeout(() => run(event));
  };
}
