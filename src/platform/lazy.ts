import { type ComponentType, createElement, type FunctionComponent, useState, lazy as waitFor } from 'react';
import { renewApp } from './renew';

type Piece<Props> = { take: () => Promise<void>; taken?: ComponentType<Props>; Awaited: ComponentType<Props> };

const ahead: (() => Promise<void>)[] = [];
const PAUSE = 50;
const PAUSE_OFFLINE = 2000;
/** A lost connection may be back by then. */
const MANY_FAILURES = 3;
const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/**
 * A component whose code runs when it is first drawn, or by `loadAhead` before that. What is there by then, or travels
 * with the code around it, is drawn at once; React's own `lazy` would say first that it loads, and leave that on screen
 * for 300 ms.
 */
export function lazy<Props extends object>(
  load: () => Promise<{ default: ComponentType<Props> }>,
): FunctionComponent<Props> {
  /** Without a connection the screen goes on loading: React never loads again what has failed once. */
  const insist = async (failures = 0): ReturnType<typeof load> => {
    try {
      return await load();
    } catch {
      if (failures >= MANY_FAILURES) await renewApp().catch(() => undefined);
      await pause(PAUSE_OFFLINE);
      return insist(failures + 1);
    }
  };
  const piece: Piece<Props> = {
    take: () =>
      load().then(
        (module) => {
          piece.taken = module.default;
        },
        () => undefined,
      ),
    Awaited: waitFor(() => insist()),
  };
  ahead.push(piece.take);
  return (props) => createElement(Drawn<Props>, { piece, props });
}

function Drawn<Props extends object>({ piece, props }: { piece: Piece<Props>; props: Props }) {
  const [Shown] = useState(() => {
    if (!piece.taken) void piece.take();
    return piece.taken ?? piece.Awaited;
  });
  return createElement(Shown, props);
}

/** Loads and runs what may be opened next, a piece at a time. A piece that fails is loaded when it is needed. */
export async function loadAhead(): Promise<void> {
  for (const take of ahead.splice(0)) {
    await take();
    await pause(PAUSE);
  }
}
