import type { Screens } from '@/session/screenNames';

export const assistantScreens: Screens = {};
