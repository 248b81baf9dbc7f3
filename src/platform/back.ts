import { BackHandler as BackKey } from 'react-native';
import { type BackHandler, type BackPlace, pressBack, register } from './backHandlers';

let subscription: { remove: () => void } | undefined;
/** The navigation listens too, and would go back behind a lock: what nobody here takes care of leaves the app. */
const handle = () => {
  if (!pressBack()) BackKey.exitApp();
  return true;
};

/** Calls the handler when the phone's back key is pressed, until the returned function ends it. */
export function onBack(handler: BackHandler, place: BackPlace = 'screen'): () => void {
  const end = register(handler, place);
  // The system asks the newest listener first.
  subscription?.remove();
  subscription = BackKey.addEventListener('hardwareBackPress', handle);
  return end;
}
