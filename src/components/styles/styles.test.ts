import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { commonFonts, commonOptionSubLabelRequired } from './fonts';
import { indicatorColorStyle } from './indicatorColorStyle';

test('a text style has the face, the size and the colour of its name', () => {
  expect(commonFonts.textBoldDp24Black).toEqual({
    fontFamily: 'Roboto-Bold',
    fontWeight: '700',
    fontSize: moderateScale(24),
    color: appColors.black,
  });
  expect(commonOptionSubLabelRequired).toEqual({
    ...commonFonts.textRegularDp14Default,
    color: appColors.requiredTextColor,
  });
});

const { requiredTextColor: missing, rtfColor: filled, exclamationYellow: attention, unfilledColor: open } = appColors;
const number = { controlType: 'number', min: 2, max: null };

test.each([
  [{ required: true }, missing],
  [{ required: true, value: '' }, missing],
  [{ required: true, value: null, original: 'a' }, filled],
  [{ required: true, requiresAttention: true }, missing],
  [{ required: false }, open],
  [{ value: '' }, filled],
  [{ value: 'a', requiresAttention: true }, attention],
  [{ ...number, value: '1' }, missing],
  [{ ...number, value: '1', required: true }, missing],
  [{ ...number, value: 3 }, filled],
  [{ ...number, value: 'three' }, filled],
])('the edge of a control with %j', (control, color) => {
  expect(indicatorColorStyle(control).borderRightColor).toBe(color);
});

test('a control without anything has no edge', () => expect(indicatorColorStyle({})).toEqual({}));
