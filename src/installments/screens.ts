import type { Screens } from '@/session/screenNames';

export const installmentScreens: Screens = {};
