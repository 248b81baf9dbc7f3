export type AlertButton = { text: string; onPress?: () => void; style?: 'default' | 'cancel' | 'destructive' };
export type AlertContent = { title: string; message?: string; buttons: AlertButton[] };

/**
 * Returns a function that shows alerts one at a time. On some systems, a new alert would replace an alert that the user
 * hasn't answered yet.
 */
export function alertQueue(show: (alert: AlertContent) => void): (alert: AlertContent) => void {
  const waitingAlerts: AlertContent[] = [];
  let isShown = false;

  function showNext(): void {
    const alert = waitingAlerts.shift();
    isShown = !!alert;
    if (alert) show({ ...alert, buttons: alert.buttons.map(thenShowNext) });
  }
  const thenShowNext = ({ onPress, ...button }: AlertButton): AlertButton => ({
    ...button,
    onPress: () => {
      try {
        onPress?.();
      } finally {
        showNext();
      }
    },
  });

  return (alert) => {
    waitingAlerts.push(alert);
    if (!isShown) showNext();
  };
}
