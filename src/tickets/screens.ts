import type { Screens } from '@/session/screenNames';

export const ticketScreens: Screens = {};
