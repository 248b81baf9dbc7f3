import type { Screens } from '@/session/screenNames';

export const goodsScreens: Screens = {};
