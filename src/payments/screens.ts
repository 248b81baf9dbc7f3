import type { Screens } from '@/session/screenNames';

export const paymentScreens: Screens = {};
