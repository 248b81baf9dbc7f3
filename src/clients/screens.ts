import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const clientScreens: Screens = {
  [ScreenNames.CLIENT_DETAILS_SCREEN]: lazy(() => import('./page/ClientDetailsScreen')),
  [ScreenNames.OTHER_DOCUMENTS_SCREEN]: lazy(() => import('./documents/OtherDocumentsScreen')),
};
