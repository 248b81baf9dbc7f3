import type { Screens } from '@/session/screenNames';

export const policyScreens: Screens = {};
