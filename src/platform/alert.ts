import { Alert } from 'react-native';
import { type AlertButton, alertQueue } from './alertQueue';

const ask = alertQueue(({ title, message, buttons }) => Alert.alert(title, message, buttons));

/** The system's own dialog. Alerts asked for together wait for one another. */
export const showAlert = (title: string, message?: string, buttons: AlertButton[] = [{ text: 'OK' }]): void =>
  ask({ title, message, buttons });
