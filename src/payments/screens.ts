import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const paymentScreens: Screens = {
  [ScreenNames.POLICY_PAYMENT_INFOS_SCREEN]: lazy(() => import('./PolicyPaymentInfosScreen')),
};
