import type { Column } from './types';

export const DEFAULT_COLUMN_WIDTH = 150;
/** The widths of the columns for the checkbox, the button that expands a row, and the row number. */
export const SELECT_WIDTH = 55;
export const EXPAND_WIDTH = 53;
export const INDEX_WIDTH = 60;
export const ROW_HEIGHT = 40;

export const widthOf = ({ width }: Column): number => width || DEFAULT_COLUMN_WIDTH;
