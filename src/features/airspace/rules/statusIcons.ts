import { appColors } from '@/core/palette';
import { getTextColorOnFill } from '@/core/textColour';
import { FlightStatus } from '../types';

const icon = (name: string, type: string, backgroundColor: string) => ({
  name,
  /** Icon set. */
  type,
  backgroundColor,
  color: getTextColorOnFill(backgroundColor),
});

/** The badge on the radar icon, and the colour of the check's area on the map. */
export const AirspaceStatusIconMap = {
  [FlightStatus.CAN_FLY]: icon('check', 'FontAwesome6', appColors.rtfColor),
  [FlightStatus.CAN_FLY_CONDITIONS]: icon('exclamation', 'FontAwesome6', appColors.canFlyConditionsYellow),
  [FlightStatus.CANNOT_FLY]: icon('xmark', 'FontAwesome6ios', appColors.unserviceableRed),
  [FlightStatus.NA]: icon('xmark', 'FontAwesome6ios', appColors.airspaceUnsupportedGrey),
  [FlightStatus.NOT_RUN]: icon('xmark', 'FontAwesome6ios', appColors.airspaceUnsupportedGrey),
};

/** The icon for a status. A missing or unknown status counts as NA. */
export const getAirspaceStatusIcon = (status?: string | null) =>
  AirspaceStatusIconMap[Object.values(FlightStatus).find((known) => known === status) ?? FlightStatus.NA];
