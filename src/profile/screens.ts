import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const profileScreens: Screens = {
  [ScreenNames.PROFILE_SCREEN]: lazy(() => import('./Profile')),
  [ScreenNames.PROFILE_SECTION_SCREEN]: lazy(() => import('./ProfileSectionScreen')),
  [ScreenNames.WEBVIEW_SCREEN]: lazy(() => import('./WebViewScreen')),
};
