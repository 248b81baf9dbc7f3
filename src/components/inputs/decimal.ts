const GROUPED = /^[+-]?\d{1,3}([.,])\d{3}(\1\d{3})+(?!\d)/;
/** A space before three digits, as in "12 500". */
const GROUPING_SPACE = /(\d)\s(?=\d{3}(?!\d))/g;

/**
 * The number at the start of a typed text; 0 when there is none. Point and comma both count as the decimal sign; where a
 * number holds both, the last one does.
 */
export function readDecimal(text: string): number {
  const [number = ''] =
    text
      .trim()
      .replace(GROUPING_SPACE, '$1')
      .match(/^[+-]?[\d.,]+/) ?? [];
  const hasBoth = number.includes('.') && number.includes(',');
  const decimalSign = hasBoth ? Math.max(number.lastIndexOf('.'), number.lastIndexOf(',')) : -1;
  if (hasBoth) return numberOf(`${number.slice(0, decimalSign).replace(/[.,]/g, '')}.${number.slice(decimalSign + 1)}`);
  // A sign that returns every three digits only groups them.
  return numberOf(GROUPED.test(number) ? number.replace(/[.,]/g, '') : number.replace(',', '.'));
}

/** A numeric field takes in what may belong to a number: whoever types letters has entered none. */
export const withoutLetters = (text: string): string => text.replaceAll('−', '-').replace(/[^\d\s.,+-]/g, '');

const numberOf = (text: string) => Number.parseFloat(text) || 0;

export type Bounds = { min?: number; max?: number };

/** "50.000" reads 50, but many mean fifty thousand. */
const MAYBE_THOUSANDS = /^\s*[+-]?[1-9]\d{0,2}[.,]\d{3}\s*$/;

/** What a numeric field holds once editing ends, and whether that may be another number than the one meant. */
export function settleNumber(text: string, { min = -Infinity, max = Infinity }: Bounds) {
  const typed = readDecimal(text);
  const settled = typed < min ? min : Math.min(typed, max);
  const looksOther = MAYBE_THOUSANDS.test(text) && text.trim() !== String(settled);
  return { text: String(settled), corrected: settled !== typed || looksOther };
}
