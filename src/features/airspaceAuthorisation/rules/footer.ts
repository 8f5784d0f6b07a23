import { type AirspaceCheckResult, type AirspaceJurisdiction, FlightStatus } from '@/features/airspace/types';

type Result = AirspaceCheckResult | null | undefined;

export const isFlyable = (result: Result, onlyAuthorises: boolean) =>
  result?.flightStatus === FlightStatus.CAN_FLY ||
  result?.flightStatus === FlightStatus.CAN_FLY_CONDITIONS ||
  Boolean(onlyAuthorises && result?.automatedAuthorisationAvailable);

/** The jurisdiction's settings for each authorisation that the check offers, in the check's order. */
export const getOfferedAuthorisations = (result: Result, jurisdiction?: AirspaceJurisdiction | null) =>
  (result?.availableAutomatedAuthorisationList ?? []).flatMap(
    (offered) => jurisdiction?.authorisationSettingsList?.find(({ type }) => type === offered) ?? [],
  );

const VALIDITY_LABELS: Record<string, string> = {
  INVALID: 'Invalid',
  VALID: 'Valid',
  TERMINATED: 'Terminated',
  PENDING: 'Pending',
  FAIL: 'Fetch Failed',
};

/** `isJudged`: whether the authority has the mission as it is planned. */
export const getValidityLabel = (isJudged: boolean, validity?: string | null) => {
  if (!isJudged) return { label: 'Available', needsAttention: true };
  if (!validity) return { label: '', needsAttention: false };
  return { label: VALIDITY_LABELS[validity] ?? validity, needsAttention: validity !== 'VALID' };
};
