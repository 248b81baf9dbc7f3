import { type BackHandler, type BackPlace, pressBack, register } from './backHandlers';

/** While anybody listens, one entry of the page's history stands for the next press of the browser's back button. */
const GUARD = { guardsBack: true };
let listeners = 0;
let guarded = history.state?.guardsBack === true;
let ownStep = false;

/** Runs after the turn, so that a listener who follows another takes over its entry. */
function settle(): void {
  if (ownStep) return;
  if (listeners && !guarded) {
    history.pushState(GUARD, '');
    guarded = true;
  } else if (!listeners && guarded) {
    guarded = false;
    ownStep = true;
    history.back();
  }
}

window.addEventListener('popstate', () => {
  if (ownStep) {
    ownStep = false;
    settle();
  } else if (guarded) {
    guarded = false;
    if (pressBack()) setTimeout(settle);
    else leavePage();
  }
});

/** Without a page before it the app stays: the next touch finds it guarded again. */
function leavePage(): void {
  history.back();
  window.addEventListener('pointerdown', settle, { once: true, capture: true });
}

/** Calls the handler when the browser's back button is pressed, until the returned function ends it. */
export function onBack(handler: BackHandler, place: BackPlace = 'screen'): () => void {
  const end = register(handler, place);
  listeners += 1;
  setTimeout(settle);
  return () => {
    end();
    listeners -= 1;
    setTimeout(settle);
  };
}
