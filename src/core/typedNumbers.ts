import { locale } from '@/platform/locale';

const THOUSANDS = { ',': /^[+-]?[1-9]\d{0,2}\.\d{3}$/, '.': /^[+-]?[1-9]\d{0,2},\d{3}$/ };

const getDecimalMark = () => (locale.decimalSeparator() === ',' ? ',' : '.');

/**
 * Reads a typed number and returns it with a decimal point. Returns an empty text for anything else, also for an
 * ambiguous number: where a point is the decimal mark, "5,200" may mean 5200 or 5.2.
 */
export const readNumber = (typed: string): string => {
  const text = typed.trim();
  const number = text.replace(',', '.');
  return THOUSANDS[getDecimalMark()].test(text) || !Number.isFinite(Number(number)) ? '' : number;
};

export const readWholeNumber = (typed: string): string => (/^\d+$/.test(typed.trim()) ? typed.trim() : '');

/** Writes a number with the decimal mark of the device's language. */
export const writeNumber = (number: string): string => number.replace('.', getDecimalMark());
