import { KsSegmentedButtons } from '@/components/KsSegmentedButtons';
import { useKsTheme } from '@/theme/theme';

const THEMES = [
  { value: 'light', label: 'Luminos', icon: 'weather-sunny' },
  { value: 'dark', label: 'Intunecat', icon: 'moon-waning-crescent' },
] as const;

export function ProfileTheme() {
  const { state, dispatch } = useKsTheme();
  return <KsSegmentedButtons buttons={THEMES} value={state.theme} onValueChange={(type) => dispatch({ type })} />;
}
