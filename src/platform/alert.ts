import { Alert, AppState } from 'react-native';
import { type AlertButton, type Asked, alertQueue } from './alertQueue';

const ask = alertQueue(draw);

/** The system's own dialog. Alerts asked for together wait for one another. */
export const showAlert = (title: string, message?: string, buttons: AlertButton[] = [{ text: 'OK' }]): void =>
  ask({ title, message, buttons });

/**
 * Android loses an alert that is asked for behind another app, and takes an open one away with the app's window, which it
 * makes anew for letters of another size. Both are shown when the user is back: nobody has answered them yet.
 */
function draw(asked: Asked): void {
  if (AppState.currentState !== 'background') {
    Alert.alert(asked.title, asked.message, asked.buttons, { onDismiss: () => draw(asked) });
    return;
  }
  const listener = AppState.addEventListener('change', () => {
    listener.remove();
    draw(asked);
  });
}
