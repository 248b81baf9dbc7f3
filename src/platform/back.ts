import { BackHandler as BackKey } from 'react-native';
import { type BackHandler, type BackPlace, pressBack, register } from './backHandlers';

/** Calls the handler when the phone's back key is pressed, until the returned function ends it. */
export function onBack(handler: BackHandler, place: BackPlace = 'screen'): () => void {
  const end = register(handler, place);
  const subscription = BackKey.addEventListener('hardwareBackPress', () => pressBack());
  return () => {
    end();
    subscription.remove();
  };
}
