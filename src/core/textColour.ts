import { appColors } from './palette';

const { black, white, documentation, missionPlanning, temporaryBackgroundColor } = appColors;

/** Palette colours on which text is white, whatever the contrast rule says. */
export const WHITE_TEXT_FILLS: readonly string[] = [
  black,
  appColors.darkNavyBackground,
  appColors.submittedDraftPurple,
  temporaryBackgroundColor.amandFlightRecordView,
  appColors.cancelledColor,
  appColors.errorBannerRed,
  appColors.cancelGray,
  appColors.syncBannerGrey,
  appColors.requiredTextColor,
  appColors.brandPrimaryDarker,
  appColors.unserviceableRed,
  appColors.cancelRed,
  appColors.steelBlue,
  appColors.approvedGreen,
  appColors.airspaceUnsupportedGrey,
  appColors.gray2,
  appColors.defectPurple,
  missionPlanning.activeIconBGColor,
];

export const BLACK_TEXT_FILLS: readonly string[] = [
  appColors.draftColor,
  appColors.unsupportedGrey,
  appColors.overdueRTF,
  appColors.redLighter,
  appColors.logOrange,
  appColors.approvalAmber,
  appColors.approvalOrange,
  documentation.defaultControlIconBGColor,
  appColors.onGroundColor,
  appColors.pending,
  appColors.rtfColor,
  appColors.green3,
  appColors.flyingColor,
  appColors.overdueFlying,
  appColors.gray4,
  appColors.pendingDraftYellow,
  appColors.vividGoldenYellow,
  appColors.overDue,
  appColors.underMaintenanceYellow,
  appColors.preDepartureGreen,
  appColors.warningAmber,
  appColors.canFlyConditionsYellow,
  appColors.unfinished,
  documentation.unselectedControlIconColor,
  appColors.gray3,
  appColors.gray2Half,
  appColors.gray5,
  appColors.borderColor,
  appColors.sliderKnobGreen,
  appColors.sliderKnobGold,
  white,
  appColors.defaultBackgroundColor,
  appColors.gray6,
  appColors.screenBackgroundColor,
];

/** Channels from 0 to 255, `a` from 0 (transparent) to 1. */
export type Colour = { r: number; g: number; b: number; a: number };

const NAMED: Record<string, string> = { black: '#000000', white: '#FFFFFF', transparent: '#00000000' };
const HEX = /^#(?:[\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i;
const RGB = /^rgba?\(([^)]*)\)$/i;

/** The digits of a "#" text in pairs. */
const hexPairs = (text: string): string[] | undefined => {
  const trimmed = text.trim();
  if (!HEX.test(trimmed)) return undefined;
  const digits = trimmed.slice(1).toUpperCase();
  return digits.length < 5 ? Array.from(digits, (digit) => digit + digit) : (digits.match(/../g) ?? undefined);
};

export const parseColour = (value: unknown): Colour | undefined => {
  if (typeof value !== 'string') return undefined;
  const text = value.trim();
  const pairs = hexPairs(NAMED[text.toLowerCase()] ?? text);
  if (pairs) {
    const [r = 0, g = 0, b = 0, a = 255] = pairs.map((pair) => Number.parseInt(pair, 16));
    return { r, g, b, a: a / 255 };
  }
  const numbers = RGB.exec(text)?.[1]
    ?.split(',')
    .map((number) => number.trim());
  if (!numbers || numbers.length < 3 || numbers.length > 4) return undefined;
  if (!numbers.every((number) => /^[\d.]+$/.test(number) && Number.isFinite(Number(number)))) return undefined;
  const [r = 0, g = 0, b = 0, a = 1] = numbers.map(Number);
  return { r, g, b, a };
};

/** "#RRGGBB" without opacity. */
export const normaliseHex = (text: string): string | undefined => {
  const pairs = hexPairs(text);
  return pairs && `#${pairs.slice(0, 3).join('')}`;
};

const toHex = ({ r, g, b }: Colour): string =>
  `#${[r, g, b].map((channel) => Math.min(Math.round(channel), 255).toString(16).padStart(2, '0').toUpperCase()).join('')}`;

const linear = (channel: number): number => {
  const s = channel / 255;
  return s <= 0.03928 ? s / 12.92 : ((s + 0.055) / 1.055) ** 2.4;
};

/** As WCAG 2 defines it: 0 is black, 1 white. */
export const relativeLuminance = (hexText: string): number => {
  const colour = parseColour(normaliseHex(hexText));
  if (!colour) throw new Error(`Not a hex colour: ${hexText}`);
  return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b);
};

export const contrastRatio = (hexA: string, hexB: string): number => {
  const [a, b] = [relativeLuminance(hexA), relativeLuminance(hexB)];
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
};

export const blendOver = (top: unknown, bottom: unknown): string | undefined => {
  const [over, under] = [parseColour(top), parseColour(bottom)];
  if (!over || !under) return undefined;
  const mix = (channel: 'r' | 'g' | 'b') => over.a * over[channel] + (1 - over.a) * under[channel];
  return toHex({ r: mix('r'), g: mix('g'), b: mix('b'), a: 1 });
};

const NEUTRAL_FILLS = new Set(
  [
    white,
    appColors.defaultBackgroundColor,
    appColors.gray5,
    appColors.gray6,
    appColors.gray7,
    appColors.screenBackgroundColor,
    appColors.buttonDisabledColor,
    appColors.touchBack,
  ].map(normaliseHex),
);

/** Whether a fill stands out from the white and grey backgrounds. */
export const isColouredFill = (value: unknown): boolean => {
  const colour = parseColour(value);
  return colour !== undefined && colour.a >= 1 && !NEUTRAL_FILLS.has(toHex(colour));
};

type TextColour = typeof black | typeof white;
const OVERRIDES = new Map<string | undefined, TextColour>([
  ...BLACK_TEXT_FILLS.map((fill) => [normaliseHex(fill), black] as const),
  ...WHITE_TEXT_FILLS.map((fill) => [normaliseHex(fill), white] as const),
]);

const onSolid = (hexText: string): TextColour =>
  OVERRIDES.get(hexText) ?? (contrastRatio(hexText, black) >= contrastRatio(hexText, white) ? black : white);

/** Black or white, whichever can be read on the fill; `background` is what lies under a translucent one. */
export const getTextColorOnFill = (fill: unknown, background?: unknown): TextColour => {
  const colour = parseColour(fill);
  if (!colour) return background ? getTextColorOnFill(background) : black;
  if (colour.a >= 1) return onSolid(toHex(colour));
  const blend = blendOver(fill, background);
  if (blend) return onSolid(blend);
  return colour.a === 0 ? black : onSolid(toHex(colour));
};
