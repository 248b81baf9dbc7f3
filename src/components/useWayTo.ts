import { useNavigation } from '@react-navigation/native';
import type { ScreenName } from '@/session/screenNames';

type Navigation = {
  getState(): { routeNames: string[] } | undefined;
  navigate(screen: string, params?: object): void;
};

/** Opens a screen. Where this one can't lead to it, as in the gallery, there is no way, and no button for it. */
export function useWayTo(screen: ScreenName): ((params?: object) => void) | undefined {
  const navigation = useNavigation<Navigation>();
  if (!navigation.getState()?.routeNames?.includes(screen)) return undefined;
  return (params) => navigation.navigate(screen, params);
}
