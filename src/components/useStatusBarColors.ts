import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { statusBar } from '@/platform/statusBar';
import { useKsTheme } from '@/theme/theme';

/**
 * Makes the status bar's signs readable over the top of the screen in focus, which lies under the bar and gives it its
 * colour.
 */
export function useStatusBarColors(mode: 'PRIMARY' | 'BACKGROUND'): void {
  const isLight = useKsTheme().state.theme === 'light';
  const signs = (mode === 'PRIMARY') === isLight ? 'light' : 'dark';
  useFocusEffect(useCallback(() => statusBar.show(signs), [signs]));
}
