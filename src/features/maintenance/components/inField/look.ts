import { appColors } from '@/core/palette';

export const THEME_COLOR = appColors.missionPlanning.activeIconColor;

/** The colours of a `BaseButton` that is one of several choices. */
export const CHOICE_COLORS = {
  backgroundColor: appColors.defaultSelectorBackgroundColor,
  fulfilledBackgroundColor: THEME_COLOR,
  iconBackgroundColor: appColors.white,
  fulfilledIconBackgroundColor: appColors.white,
};
