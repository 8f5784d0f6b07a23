import type { MissionWorkflow, NewMissionDetails, NewMissionLocation } from '@/features/planMission/types';
import { type AirspaceCheckResult, Validity } from '../types';
import { JURISDICTION_WITH_AUTOMATED_AIRSPACE_AUTHORIZATION } from './rulesets';

export const getCanShowAirspaceAuthorizationCheck = (result?: AirspaceCheckResult | null): boolean => {
  const type = JURISDICTION_WITH_AUTOMATED_AIRSPACE_AUTHORIZATION[result?.jurisdiction ?? ''];
  return Boolean(
    type && result?.automatedAuthorisationAvailable && result.availableAutomatedAuthorisationList?.includes(type),
  );
};

type Plan = {
  airspaceResult?: AirspaceCheckResult | null;
  missionDetails?: Partial<Pick<NewMissionDetails, 'missionWorkflowVersionId' | 'missionDate' | 'timeZone'>> | null;
  missionLocation?: Pick<NewMissionLocation, 'featureCollection'> | null;
  workflow?: Pick<MissionWorkflow, 'delegatedAuthority'> | null;
};

export const getCanNavigateToAirspaceAuthorizationCheck = (plan: Plan): boolean => {
  const { airspaceResult, missionDetails, missionLocation, workflow } = plan;
  const { jurisdiction, ruleset } = workflow?.delegatedAuthority?.authorityType ?? {};
  return Boolean(
    missionLocation?.featureCollection &&
      missionDetails?.missionWorkflowVersionId &&
      missionDetails.missionDate &&
      missionDetails.timeZone &&
      ruleset?.identifier &&
      jurisdiction?.identifier === airspaceResult?.jurisdiction &&
      getCanShowAirspaceAuthorizationCheck(airspaceResult),
  );
};

const OUTRANKING = [Validity.INVALID, Validity.PENDING, Validity.VALID];

/** The most important validity in the list. If it has none of the ranked ones, the last entry counts. */
export const summariseValidity = <V extends string | null | undefined>(list: V[]): { validity: V | Validity } => ({
  validity:
    OUTRANKING.find((rank) => list.some((one) => one === rank)) ?? (list.length ? (list.at(-1) as V) : Validity.NONE),
});
