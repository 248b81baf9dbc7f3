import type { Screens } from '@/session/screenNames';

export const checkoutScreens: Screens = {};
