import { appColors } from '@/core/palette';
import { FlightStatus } from '../../types';

const { rtfColor, airspaceUnsupportedGrey: grey, exclamationYellow, unserviceableRed: red } = appColors;

const footer = (name: string, type: string, iconColor: string, fill: string, text: string) => ({
  icon: { name, type, iconColor },
  fill,
  text,
});

const UNSUPPORTED = footer('times', 'FontAwesome5', grey, grey, 'UNSUPPORTED AIRSPACE');

/** Shown while a check runs: the stored verdict is still for the previous place or conditions. */
export const CHECKING = footer('hourglass-half', 'FontAwesome5', grey, grey, 'CHECKING AIRSPACE');

const FOOTERS = new Map([
  [FlightStatus.CAN_FLY, footer('check', 'FontAwesome6', rtfColor, rtfColor, 'CLEAR FOR TAKEOFF')],
  [
    FlightStatus.CAN_FLY_CONDITIONS,
    footer('exclamation', 'FontAwesome5', grey, exclamationYellow, 'FLY WITH CONDITIONS'),
  ],
  [FlightStatus.CANNOT_FLY, footer('times', 'FontAwesome5', red, red, 'YOU CANNOT FLY HERE')],
]);

export type FooterStyle = typeof UNSUPPORTED;

/** A missing or unknown status is shown as unsupported airspace, never as a verdict. */
export const getFooterStyle = (status?: FlightStatus | null): FooterStyle =>
  (status && FOOTERS.get(status)) || UNSUPPORTED;
