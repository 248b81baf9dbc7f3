import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const manualScreens: Screens = {
  [ScreenNames.MANUAL_POLICY_SCREEN]: lazy(() => import('./ManualPolicyScreen')),
  [ScreenNames.ADD_POLICY_SCREEN]: lazy(() => import('./AddPolicyScreen')),
};
