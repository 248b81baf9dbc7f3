import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const orderPageScreens: Screens = {
  [ScreenNames.ORDER_DETAILS_SCREEN]: lazy(() => import('./OrderDetailsScreen')),
};
