import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, StyleSheet, Text } from 'react-native';
import { KsKeyboardAvoidingView } from './KsKeyboardAvoidingView';

const SCREEN = 800;
const keyboard = (event: string, screenY: number) =>
  act(() => DeviceEventEmitter.emit(event, { duration: 0, endCoordinates: { screenY, height: 300 } }));

function shownAtOnce() {
  render(
    <KsKeyboardAvoidingView>
      <Text>Nume</Text>
    </KsKeyboardAvoidingView>,
  );
  fireEvent(screen.root, 'layout', { nativeEvent: { layout: { y: 0, height: SCREEN } } });
}
const covered = () => StyleSheet.flatten(screen.root.props.style).paddingBottom;

test('a page ends above the keyboard, and has all of the screen again when it has gone', () => {
  shownAtOnce();
  expect(covered()).toBe(0);
  keyboard('keyboardDidShow', 500);
  expect(covered()).toBe(300);
  // Android counts the place of a keyboard that has gone without the system's bars.
  keyboard('keyboardDidHide', 728);
  expect(covered()).toBe(0);
});

test('what opens over an open keyboard ends above it, too', () => {
  keyboard('keyboardDidShow', 500);
  shownAtOnce();
  expect(covered()).toBe(300);
  keyboard('keyboardDidHide', SCREEN);
  expect(covered()).toBe(0);
});
