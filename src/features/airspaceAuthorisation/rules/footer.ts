import { type AirspaceCheckResult, type AirspaceJurisdiction, FlightStatus } from '@/features/airspace/types';
import type { MissionId } from '@/features/missions/types';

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

export const getValidityLabel = (missionId: MissionId | undefined, validity?: string | null) => {
  if (typeof missionId !== 'number') return { label: 'Available', needsAttention: true };
  if (!validity) return { label: '', needsAttention: false };
  return { label: VALIDITY_LABELS[validity] ?? validity, needsAttention: validity !== 'VALID' };
};
