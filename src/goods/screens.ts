import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const goodsScreens: Screens = {
  [ScreenNames.VEHICLE_SCREEN]: lazy(() => import('./VehicleScreen')),
};
