import { StyleSheet, type TextStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

const { dark, black, white, gray1, gray2, gray3, gray4 } = appColors;

const size = (step: number) => ({ fontSize: moderateScale(step) });

export const commonSize = StyleSheet.create({
  dp30: size(30),
  dp24: size(24),
  dp22: size(22),
  dp20: size(20),
  dp18: size(18),
  dp16: size(16),
  dp14: size(14),
  dp12: size(12),
  dp10: size(10),
});

const FACES = {
  Regular: { fontFamily: 'Roboto-Regular', fontWeight: '400' },
  Medium: { fontFamily: 'Roboto-Medium', fontWeight: '500' },
  Bold: { fontFamily: 'Roboto-Bold', fontWeight: '700' },
} as const;

const COLOURS = {
  Default: dark,
  Black: black,
  White: white,
  Gray1: gray1,
  Gray2: gray2,
  Gray3: gray3,
  Gray4: gray4,
} as const;

const SETS = {
  RegularDefault: [22, 20, 18, 16, 14, 12, 10],
  RegularBlack: [22, 20, 18, 16, 14, 12],
  RegularWhite: [20, 18, 16, 14, 12],
  RegularGray1: [16, 12],
  RegularGray2: [16, 14, 10],
  MediumDefault: [24, 20, 18, 16, 14, 10],
  MediumBlack: [20, 18, 16, 14, 12, 10],
  MediumWhite: [24, 20, 18, 16, 14, 10],
  MediumGray1: [16],
  MediumGray2: [18, 16, 12],
  MediumGray3: [12],
  BoldDefault: [24, 22, 20, 18, 16, 14, 12],
  BoldBlack: [24, 20, 18, 16, 14, 12],
  BoldWhite: [24, 20, 18, 16],
  BoldGray1: [30, 24, 20, 18, 16, 14, 10],
  BoldGray2: [24, 20, 18, 16, 12],
  BoldGray3: [12],
  BoldGray4: [12],
} as const;

type Face = keyof typeof FACES;
type Colour = keyof typeof COLOURS;
type FontName = {
  [Set in keyof typeof SETS]: Set extends `${infer F extends Face}${infer C extends Colour}`
    ? `text${F}Dp${(typeof SETS)[Set][number]}${C}`
    : never;
}[keyof typeof SETS];

const faces = Object.keys(FACES) as Face[];
const texts = Object.fromEntries(
  Object.entries(SETS).flatMap(([set, steps]) => {
    const face = faces.find((name) => set.startsWith(name)) ?? 'Regular';
    const colour = set.slice(face.length) as Colour;
    return steps.map((step) => [
      `text${face}Dp${step}${colour}`,
      { ...FACES[face], ...commonSize[`dp${step}`], color: COLOURS[colour] },
    ]);
  }),
) as Record<FontName, TextStyle>;

/** One text style per face, size and colour, such as `textBoldDp24Black` or `textRegularDp14Default`. */
export const commonFonts = StyleSheet.create({
  ...texts,
  /** Added to another entry for a text on a picture or a coloured button. */
  textOnImage: {
    color: white,
    textShadowColor: 'rgba(0, 0, 0, 0.75)',
    textShadowOffset: { width: 0, height: 0 },
    textShadowRadius: moderateScale(4),
  },
});

/** Titles and subtitles of rows that offer a choice or stand for something to fill in. */
export const {
  commonOptionLabel,
  commonOptionLabelFulfilled,
  commonOptionLabelGray1,
  commonOptionLabelGray2,
  commonOptionSubLabelOptional,
  commonOptionSubLabelRequired,
  commonOptionSubLabelFulfilled,
  commonOptionSubLabelGray2,
  commonSmallerOptionSubLabelGray2,
} = StyleSheet.create({
  commonOptionLabel: texts.textMediumDp16Default,
  commonOptionLabelFulfilled: texts.textMediumDp16Black,
  commonOptionLabelGray1: texts.textMediumDp16Gray1,
  commonOptionLabelGray2: texts.textMediumDp16Gray2,
  commonOptionSubLabelOptional: texts.textRegularDp14Default,
  commonOptionSubLabelRequired: { ...texts.textRegularDp14Default, color: appColors.requiredTextColor },
  commonOptionSubLabelFulfilled: texts.textRegularDp14Black,
  commonOptionSubLabelGray2: texts.textRegularDp14Gray2,
  commonSmallerOptionSubLabelGray2: texts.textRegularDp10Gray2,
});
