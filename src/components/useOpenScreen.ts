import { useNavigation } from '@react-navigation/native';
import type { Params, ScreenName } from '@/session/screenNames';

type Navigation = {
  getState(): { routeNames: string[] } | undefined;
  getParent?(): Navigation | undefined;
  navigate(screen: string, params?: object): void;
};

/** A function that opens the screen `Name`. If `Name` is a union, the parameters must suit all of its screens. */
type OpenScreen<Name extends ScreenName> = Name extends unknown
  ? (...params: undefined extends Params[Name] ? [params?: Params[Name]] : [params: Params[Name]]) => void
  : never;

const canOpen = (screen: string, navigation: Navigation | undefined): boolean =>
  !!navigation && (navigation.getState()?.routeNames?.includes(screen) || canOpen(screen, navigation.getParent?.()));

/**
 * Returns a function that opens a screen, or `undefined` if the user has no access to that screen. In that case, the
 * caller must hide the button that opens the screen.
 */
export function useOpenScreen<Name extends ScreenName>(screen: Name): OpenScreen<Name> | undefined {
  const navigation = useNavigation<Navigation>();
  if (!canOpen(screen, navigation)) return undefined;
  return ((params?: object) => navigation.navigate(screen, params)) as OpenScreen<Name>;
}
