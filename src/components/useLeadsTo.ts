import { useNavigation } from '@react-navigation/native';
import type { ScreenName } from '@/session/screenNames';

type Navigation = { getState(): { routeNames: string[] } | undefined };

/** Whether this route can be opened from here: its screen may not stand yet, or belong to another tab. */
export function useLeadsTo(screen: ScreenName): boolean {
  const navigation = useNavigation<Navigation>();
  return navigation.getState()?.routeNames.includes(screen) ?? false;
}
