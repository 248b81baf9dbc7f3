import { type BackHandler, type BackPlace, pressBack, register } from './backHandlers';
import { listenToKeys } from './keyboard';

/**
 * One entry of the page's history, the guard, stands before the page's own: the browser's back button takes it, and
 * where the app handled the press, the page steps forward onto it again. Browsers pass over an entry that was added
 * without the user's doing, so the guard is laid on a press, and never anew on the way back.
 */
const GUARD = { guardsBack: true };
const isGuarded = () => history.state?.guardsBack === true;

const guard = () => {
  if (!isGuarded()) history.pushState(GUARD, '');
};
window.addEventListener('click', guard, true);
window.addEventListener('keydown', guard, true);

window.addEventListener('popstate', () => {
  if (isGuarded()) return;
  if (pressBack()) history.forward();
  else history.back();
});

listenToKeys((key) => key === 'Escape' && pressBack(['dialog']));

/**
 * Calls the handler when the browser's back button is pressed, until the returned function ends it. The Escape key
 * does the same for what lies over the screens.
 */
export const onBack = (handler: BackHandler, place: BackPlace = 'screen'): (() => void) => register(handler, place);
