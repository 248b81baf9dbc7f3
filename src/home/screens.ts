import type { Screens } from '@/session/screenNames';

export const homeScreens: Screens = {};
