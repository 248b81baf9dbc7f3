import { fireEvent, render, screen } from '@testing-library/react-native';
import { KsThemeProvider } from '@/theme/theme';
import { getPosition, SwitchSelector } from './SwitchSelector';

it.each([
  ['Toate', 0],
  ['Da', 100],
  ['Nu', 200],
  ['?', -100],
])('puts the box of "%s" at %d', (state, position) => {
  expect(getPosition(300, ['Toate', 'Da', 'Nu'], state)).toBe(position);
});

it('changes to another state, not to the one it shows', () => {
  const changeState = jest.fn();
  render(<SwitchSelector allStates={['PF', 'PJ']} currentState="PF" changeState={changeState} />, {
    wrapper: KsThemeProvider,
  });
  // The keyboard finds its way to the chosen one too.
  expect(screen.getByRole('radio', { name: 'PF' }).props.tabIndex).toBe(0);
  fireEvent.press(screen.getByText('PF'));
  fireEvent.press(screen.getByText('PJ'));
  expect(changeState.mock.calls).toEqual([['PJ']]);
});
