import type { Screens } from '@/session/screenNames';

export const orderPageScreens: Screens = {};
