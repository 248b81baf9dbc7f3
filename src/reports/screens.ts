import { lazy } from '@/platform/lazy';
import { ScreenNames, type Screens } from '@/session/screenNames';

export const reportScreens: Screens = {
  [ScreenNames.REPORTS_SCREEN]: lazy(() => import('./ReportsScreen')),
  [ScreenNames.CLIENT_DETAILS_STATS_SCREEN]: lazy(() => import('./client/ClientDetailsStatsScreen')),
  [ScreenNames.MULTI_ENTITY_SEARCH_SCREEN]: lazy(() => import('./search/MultiEntitySearchScreen')),
};
