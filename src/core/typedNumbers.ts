import { locale } from '@/platform/locale';

const THOUSANDS = { ',': /^[+-]?[1-9]\d{0,2}\.\d{3}$/, '.': /^[+-]?[1-9]\d{0,2},\d{3}$/ };

const getDecimalMark = () => (locale.decimalSeparator() === ',' ? ',' : '.');

/**
 * The number that a text says, with a point before its fraction. Empty where it says none, or may say two: a comma and a
 * point both begin a fraction, but the one that the device's language does not use for it also parts thousands, as in
 * 5,200.
 */
export const readNumber = (typed: string): string => {
  const text = typed.trim();
  const number = text.replace(',', '.');
  return THOUSANDS[getDecimalMark()].test(text) || !Number.isFinite(Number(number)) ? '' : number;
};

export const readWholeNumber = (typed: string): string => (/^\d+$/.test(typed.trim()) ? typed.trim() : '');

/** As the device's language writes it. */
export const writeNumber = (number: string): string => number.replace('.', getDecimalMark());
