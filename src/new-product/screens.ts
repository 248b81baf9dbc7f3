import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const newProductScreens: Screens = {
  [ScreenNames.NEW_PRODUCT_SCREEN]: lazy(() => import('./start/NewProductScreen')),
  [ScreenNames.CREATE_NEW_PRODUCT_SCREEN]: lazy(() => import('./start/CreateNewProductScreen')),
  [ScreenNames.MANUAL_POLICY_SCREEN]: lazy(() => import('./start/ManualPolicyScreen')),
  [ScreenNames.ADD_INDIVIDUAL_OR_COMPANY_SCREEN]: lazy(() => import('./client/AddIndividualOrCompany')),
};
