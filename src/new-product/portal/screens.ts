import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const portalScreens: Screens = {
  [ScreenNames.INSURANCE_PORTAL_SCREEN]: lazy(() => import('./InsurancePortalScreen')),
};
