import { useEffect, useState } from 'react';
import { Keyboard, type KeyboardEvent, StyleSheet, View, type ViewProps } from 'react-native';

/**
 * Ends where the keyboard begins, so that the field being edited stays in sight. React Native's own leaves a gap on Android
 * once the keyboard has gone, and knows nothing of one that was there before it.
 */
export function KsKeyboardAvoidingView({ style, ...props }: ViewProps) {
  const keyboard = useKeyboardTop();
  const [bottom, setBottom] = useState(0);
  return (
    <View
      // Else Android draws what is raised within, such as a header, over what is drawn beside it.
      collapsable={false}
      style={[styles.fill, { paddingBottom: Math.max(0, bottom - keyboard) }]}
      onLayout={({ nativeEvent: { layout } }) => setBottom(layout.y + layout.height)}
    >
      <View {...props} style={[styles.fill, style]} />
    </View>
  );
}

/** How far the keyboard is from the top of the screen; infinitely without one. */
function useKeyboardTop(): number {
  const [top, setTop] = useState(topNow);
  useEffect(() => {
    const move = (event: KeyboardEvent) => {
      Keyboard.scheduleLayoutAnimation(event);
      setTop(topOf(event.endCoordinates));
    };
    const settle = () => setTop(topNow());
    const listeners = [
      // Only iOS says beforehand what will come, and how fast.
      Keyboard.addListener('keyboardWillShow', move),
      Keyboard.addListener('keyboardWillHide', (event) => move({ ...event, endCoordinates: NOWHERE })),
      Keyboard.addListener('keyboardDidShow', settle),
      Keyboard.addListener('keyboardDidHide', settle),
    ];
    settle();
    return () => {
      for (const listener of listeners) listener.remove();
    };
  }, []);
  return top;
}

type Place = Pick<KeyboardEvent['endCoordinates'], 'screenY'>;

/** iOS gives 0 where the keyboard fades in place of sliding, and there is none. */
const topOf = (place: Place | undefined) => place?.screenY || Number.POSITIVE_INFINITY;
const topNow = () => topOf(Keyboard.metrics?.());
const NOWHERE = { screenX: 0, screenY: 0, width: 0, height: 0 };

const styles = StyleSheet.create({ fill: { flex: 1 } });
