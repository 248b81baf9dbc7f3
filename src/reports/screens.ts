import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const reportScreens: Screens = {
  [ScreenNames.REPORTS_SCREEN]: lazy(() => import('./ReportsScreen')),
};
