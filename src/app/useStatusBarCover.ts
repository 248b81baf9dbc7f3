import { useEffect } from 'react';
import { statusBar } from '@/platform/statusBar';
import { useKsTheme } from '@/theme/theme';

/** Keeps the phone's clock readable over what stands in front of the screens, or before there are any. */
export function useStatusBarCover(): void {
  const signs = useKsTheme().state.theme === 'light' ? 'dark' : 'light';
  useEffect(() => statusBar.cover(signs), [signs]);
}
