import { lightTheme } from './themes';

/** Distances between and within things. */
export const space = { hair: 2, tight: 5, normal: 10, wide: 15, section: 20 };

/** The corner of buttons, cards and fields. */
export const corner = lightTheme.roundness;
export const pill = 100;

/** The smallest area that a finger hits surely. */
export const PRESS_SIZE = 44;

/** What lets a press count beside a thing drawn smaller than a finger needs. */
export const pressMargin = (drawnSize: number) => Math.max(0, (PRESS_SIZE - drawnSize) / 2);

/** The colour at 20 % opacity, for fills behind text of the same colour. */
export const tint = (color: string) => (color.startsWith('#') ? `${color}33` : color.replace(/[\d.]+\)$/, '0.2)'));
