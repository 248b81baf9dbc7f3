import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const checkoutScreens: Screens = {
  [ScreenNames.OFFER_SUMMARY_SCREEN]: lazy(() => import('./OfferSummaryScreen')),
  [ScreenNames.THANK_YOU_SCREEN]: lazy(() => import('./ThankYouScreen')),
};
