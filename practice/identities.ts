// Generates valid personal numbers (CNP) and company numbers (CUI) for invented people and companies.
import type { Dice } from './seeding';

function weightedSum(digits: string, weights: string): number {
  const factors = weights.slice(-digits.length);
  return [...digits].reduce((sum, digit, index) => sum + Number(digit) * Number(factors[index]), 0);
}

/**
 * Returns a valid personal number (CNP). It contains a serial number of at least 900, which is very rare in the numbers
 * of real people. `birthDate` must begin with "YYYY-MM-DD".
 */
export function cnpOf(sex: 'M' | 'F', birthDate: string, number: number): string {
  const century = birthDate < '2000' ? 1 : 5;
  const first = century + Number(sex === 'F');
  const digits = `${first}${birthDate.slice(2, 10).replace(/-/g, '')}12${900 + (number % 100)}`;
  const control = weightedSum(digits, '279146358279') % 11;
  return digits + (control === 10 ? 1 : control);
}

/** Returns a valid company number (CUI). It begins with 99, so it is higher than the numbers of all real companies. */
export function cuiOf(number: number): string {
  const digits = `99${String(number).padStart(6, '0')}`;
  return digits + (((weightedSum(digits, '753217532') * 10) % 11) % 10);
}

export const birthDateBetween = (dice: Dice, firstYear: number, lastYear: number): string => {
  const month = String(dice.between(1, 12)).padStart(2, '0');
  const day = String(dice.between(1, 28)).padStart(2, '0');
  return `${dice.between(firstYear, lastYear)}-${month}-${day}T00:00:00`;
};
