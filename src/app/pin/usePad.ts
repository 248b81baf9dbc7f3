import { useEffect, useEffectEvent, useReducer } from 'react';
import { type Mode, openPad, type Pad, type PadAction, type PadOptions, stepPad } from './pad';

type PadCallbacks = {
  checkPin?: (entry: string) => Promise<boolean>;
  onMaxAttempt?: () => void;
  onSetPin?: (entry: string) => void;
  onDiffer: () => void;
};

/** Holds the state of the PIN pad, and calls one of the `callbacks` when the user has entered a code. */
export function usePad(
  mode: Mode,
  options: PadOptions,
  earlierMisses: number,
  callbacks: PadCallbacks,
): [Pad, (action: PadAction) => void] {
  const step = (pad: Pad, action: PadAction) => stepPad(pad, action, options.pinLength);
  const [pad, dispatch] = useReducer(step, undefined, () => openPad(mode, earlierMisses));

  const check = async (entry: string) => {
    if (await callbacks.checkPin?.(entry)) {
      dispatch({ type: 'right' });
    } else if (pad.misses >= options.maxAttempt - 1) {
      dispatch({ type: 'lastMiss' });
      callbacks.onMaxAttempt?.();
    } else {
      dispatch({ type: 'wrong' });
      setTimeout(dispatch, options.retryLockDuration, { type: 'resume' });
    }
  };

  const runCallback = useEffectEvent(({ kind, entry }: NonNullable<Pad['question']>) => {
    if (kind === 'check') void check(entry);
    if (kind === 'choose') callbacks.onSetPin?.(entry);
    if (kind === 'differ') callbacks.onDiffer();
  });
  useEffect(() => {
    if (pad.question) runCallback(pad.question);
  }, [pad.question]);

  return [pad, dispatch];
}
