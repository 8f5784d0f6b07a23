import { appColors } from './palette';
import {
  BLACK_TEXT_FILLS,
  blendOver,
  contrastRatio,
  getTextColorOnFill,
  isColouredFill,
  normaliseHex,
  parseColour,
  WHITE_TEXT_FILLS,
} from './textColour';

const { black, white } = appColors;

it.each([
  ['#FFF', undefined, black],
  [' White ', undefined, black],
  ['#FFFFFF80', undefined, black],
  ['rgb(255,255,255)', undefined, black],
  ['black', undefined, white],
  ['#0072d6', undefined, white],
  [appColors.steelBlue, undefined, white], // by contrast alone it would take black
  ['transparent', undefined, black],
  ['transparent', '#020D52', white],
  ['rgba(0, 0, 0, 0.5)', undefined, white],
  ['rgba(0, 0, 0, 0.5)', '#FFFFFF', black],
  [7, '#AF0000', white],
  [7, undefined, black],
  ['', 'no colour', black],
])('text on %p over %p is %p', (fill, background, expected) => {
  expect(getTextColorOnFill(fill, background)).toBe(expected);
});

it('takes the palette lists before the contrast rule', () => {
  expect(BLACK_TEXT_FILLS.map((fill) => getTextColorOnFill(fill))).toEqual(Array(34).fill(black));
  expect(WHITE_TEXT_FILLS.map((fill) => getTextColorOnFill(fill))).toEqual(Array(18).fill(white));
});

it('tells coloured fills from neutral ones', () => {
  const fills = ['#0072D6', '#F9F9F9', 'transparent', '#0072D680', 'no colour'];
  expect(fills.map(isColouredFill)).toEqual([true, false, false, false, false]);
});

it('reads, blends and compares colours', () => {
  expect(parseColour('rgba(1, 2, 3, 0.5)')).toEqual({ r: 1, g: 2, b: 3, a: 0.5 });
  expect(parseColour('#0f08')).toEqual({ r: 0, g: 255, b: 0, a: 136 / 255 });
  expect(['rgb(1%, 2, 3)', 'rgb(-1, 2, 3)', 'rgb(1, 2)', 'red', null].map(parseColour)).toEqual(
    Array(5).fill(undefined),
  );
  expect([normaliseHex('#0072d6cc'), normaliseHex('#12345')]).toEqual(['#0072D6', undefined]);
  expect(blendOver('rgba(0, 0, 0, 0.5)', '#FFFFFF')).toBe('#808080');
  expect(contrastRatio('#000', '#FFF')).toBeCloseTo(21);
  expect(() => contrastRatio('red', '#FFF')).toThrow('Not a hex colour: red');
});
