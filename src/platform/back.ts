import { BackHandler as BackKey } from 'react-native';
import { type BackHandler, type BackPlace, pressBack, register } from './backHandlers';

let subscription: { remove: () => void } | undefined;
const handle = () => pressBack();

/** Calls the handler when the phone's back key is pressed, until the returned function ends it. */
export function onBack(handler: BackHandler, place: BackPlace = 'screen'): () => void {
  const end = register(handler, place);
  // The system asks the newest listener first, and the navigation is another one.
  subscription?.remove();
  subscription = BackKey.addEventListener('hardwareBackPress', handle);
  return end;
}
