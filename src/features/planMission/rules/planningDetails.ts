import { isEqual } from 'es-toolkit';
import { initialPlanMissionState, type MissionPlanningDetails } from '../types';

const hasOrganisation = ({ organisationId }: MissionPlanningDetails) => organisationId != null;

/** Merges the details by organisation. Unchanged details stay the same record, and an unchanged list too. */
export const mergeMissionPlanningDetails = (
  current: MissionPlanningDetails[],
  incoming: MissionPlanningDetails[] | null | undefined,
): MissionPlanningDetails[] => {
  const merged = new Map(current.filter(hasOrganisation).map((details) => [details.organisationId, details]));
  for (const details of (incoming ?? []).filter(hasOrganisation)) {
    if (!isEqual(merged.get(details.organisationId), details)) merged.set(details.organisationId, details);
  }
  const next = merged.size > 0 ? [...merged.values()] : initialPlanMissionState.missionPlanningDetails;
  return next.length === current.length && next.every((details, i) => details === current[i]) ? current : next;
};
