import { lazy } from 'react';

/**
 * The component gallery, for developers. The environment variable must be compared right here, so that the bundler
 * can leave the gallery out of builds that don't enable it.
 */
export const Gallery =
  process.env.EXPO_PUBLIC_KESTRAVA_GALLERY === 'true' ? lazy(() => import('./Gallery')) : undefined;
