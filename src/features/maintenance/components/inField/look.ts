import { appColors } from '@/core/palette';

export const THEME_COLOR = appColors.missionPlanning.activeIconColor;

/** Of a `BaseButton` that is one of several to choose from. */
export const CHOICE_COLORS = {
  backgroundColor: appColors.defaultSelectorBackgroundColor,
  fulfilledBackgroundColor: THEME_COLOR,
  iconBackgroundColor: appColors.white,
  fulfilledIconBackgroundColor: appColors.white,
};
