import type { Screens } from '@/session/screenNames';

export const portalScreens: Screens = {};
