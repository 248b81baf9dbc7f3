import { lazy } from 'react';

/**
 * Every component at work, on pages to look at. The condition must stand here written out: the bundler then leaves the
 * whole gallery out of builds that don't ask for it.
 */
export const Gallery =
  process.env.EXPO_PUBLIC_KESTRAVA_GALLERY === 'true' ? lazy(() => import('./Gallery')) : undefined;
