import { appColors } from '@/core/palette';
import {
  type AirspaceCheckResult,
  AirspaceCheckSupport,
  type AirspaceCheckUIValue,
  type AirspaceJurisdiction,
  AuthorisationStatus,
  CountryCode,
  FlightStatus,
} from '../types';
import { getCanShowAirspaceAuthorizationCheck } from './authorisation';
import * as labels from './labels';

type Result = AirspaceCheckResult | null | undefined;
type Jurisdiction = Pick<AirspaceJurisdiction, 'airspaceCheckSupport'> | null | undefined;
type Authorisations = { status: string }[] | null | undefined;

export const DEFAULT_AIRSPACE_CHECK_UI_VALUE: AirspaceCheckUIValue = {
  airspaceCheckLabel: labels.AIRSPACE_LABEL,
  authorizationLabel: labels.AIRSPACE_AUTHORIZATION_DEFAULT_LABEL,
  color: appColors.black,
  backgroundColor: appColors.white,
  borderColor: appColors.white,
  borderStyle: 'solid',
  borderWidth: 1,
  disabled: true,
  icon: 'drone',
};

/** A status without a `fill` is no verdict, and its row cannot be opened. */
const VERDICTS: Record<FlightStatus, { label: string; borderWidth: number; fill?: string; mayFly?: boolean }> = {
  CANNOT_FLY: { label: labels.BLOCK_LABEL, borderWidth: 1, fill: appColors.requiredTextColor },
  CAN_FLY: { label: labels.PASS_LABEL, borderWidth: 1, fill: appColors.rtfColor, mayFly: true },
  CAN_FLY_CONDITIONS: { label: labels.ADVISE_LABEL, borderWidth: 2, fill: appColors.exclamationYellow, mayFly: true },
  NA: { label: labels.NOT_AVAILABLE_LABEL, borderWidth: 2 },
  NOT_RUN: { label: labels.INCOMPLETE_LABEL, borderWidth: 2 },
};

/** Whether the jurisdiction gives authorisations but no verdicts. */
const onlyAuthorises = (result: AirspaceCheckResult, jurisdiction: Jurisdiction) =>
  result.flightStatus === FlightStatus.NA &&
  result.jurisdiction === CountryCode.NZL &&
  jurisdiction?.airspaceCheckSupport === AirspaceCheckSupport.AUTHORISATION_CHECK;

/** For the airspace-check row of the planning form. */
export const getAirspaceCheckUIValue = (result?: Result, jurisdiction?: Jurisdiction): AirspaceCheckUIValue => {
  const verdict = result && VERDICTS[result.flightStatus];
  if (!verdict) return DEFAULT_AIRSPACE_CHECK_UI_VALUE;
  const { label, borderWidth, fill, mayFly } = verdict;
  const stopIcon = onlyAuthorises(result, jurisdiction) ? 'drone' : 'xmark';
  return {
    airspaceCheckLabel: label,
    authorizationLabel: getCanShowAirspaceAuthorizationCheck(result)
      ? labels.AIRSPACE_AUTHORIZATION_AVAILABLE
      : labels.AIRSPACE_AUTHORIZATION_UNAVAILABLE,
    color: fill ? appColors.black : appColors.gray1,
    backgroundColor: fill ?? appColors.white,
    borderColor: fill ?? appColors.gray1,
    borderStyle: 'solid',
    borderWidth,
    disabled: !fill,
    icon: mayFly ? 'chevron-right' : stopIcon,
  };
};

const progressIconOf = (authorisations: Authorisations) => {
  const has = (wanted: AuthorisationStatus) => authorisations?.some((one) => one?.status === wanted);
  if (has(AuthorisationStatus.PENDING)) return 'signal-stream';
  return has(AuthorisationStatus.APPROVED) ? 'plane-departure' : 'chevron-right';
};

const authorisationLabelOf = (result: AirspaceCheckResult) => {
  if (!getCanShowAirspaceAuthorizationCheck(result)) return labels.AIRSPACE_AUTHORIZATION_UNAVAILABLE;
  return result.jurisdiction === CountryCode.USA
    ? labels.AIRSPACE_AUTHORIZATION_DEFAULT_LABEL_US
    : labels.AIRSPACE_AUTHORIZATION_DEFAULT_LABEL;
};

/** For the authorisation rows of the planning form. */
export const getAirspaceAuthorizationCheckUIValue = (
  result?: Result,
  authorisations?: Authorisations,
  jurisdiction?: Jurisdiction,
): AirspaceCheckUIValue => {
  const verdict = result && VERDICTS[result.flightStatus];
  if (!verdict) return DEFAULT_AIRSPACE_CHECK_UI_VALUE;
  return {
    airspaceCheckLabel: verdict.label,
    authorizationLabel: authorisationLabelOf(result),
    color: appColors.missionPlanning.activeIconBGColor,
    backgroundColor: appColors.white,
    borderColor: appColors.missionPlanning.activeIconBGColor,
    borderStyle: 'solid',
    borderWidth: verdict.borderWidth,
    icon: verdict.mayFly || onlyAuthorises(result, jurisdiction) ? progressIconOf(authorisations) : 'xmark',
  };
};
