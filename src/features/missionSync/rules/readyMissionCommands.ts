import { compact, pick } from 'es-toolkit';
import { featuresToLocationFeatures } from '@/features/map/rules/locationFeatures';
import { PLAN_FIELDS } from '@/features/missions/rules/conversion';
import type { OfflineMissionCandidate, WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import { toCrewCommand } from '@/features/planMission/rules/commands';
import type { Craft, NewMissionDetails, NewMissionLocation } from '@/features/planMission/types';

const PLANNED = [...PLAN_FIELDS, 'equipmentIds', 'missionObjectiveTypeId', 'missionTypeId', 'projectId'] as const;

/** The key of the workflow for every RPA type that has none of its own. */
const ANY_TYPE = 0;

type Resources = {
  /** The data that the mission's organisation keeps on the device to plan with this workflow offline. */
  workflow?: WorkflowRequiredDocumentation;
  /** All RPAs of the mission's organisation. */
  aircrafts?: Craft[];
};

type Source = Resources & { originalMissionId: number; plan: NewMissionDetails; location?: NewMissionLocation };

const toRpaTypeWorkflows = (plan: NewMissionDetails, { workflow, aircrafts }: Resources): Record<string, number> => {
  const versions = workflow?.rpaTypeWorkflowVersionIds ?? {};
  const types = compact((plan.craftIds ?? []).map((craftId) => aircrafts?.find(({ id }) => id === craftId)?.rpaTypeId));
  return Object.fromEntries(
    types.flatMap((type) => {
      const version = versions[type] ?? versions[ANY_TYPE];
      return version === undefined ? [] : [[type, version]];
    }),
  );
};

const toReadyMission = (plan: NewMissionDetails, resources: Resources) => ({
  ...pick(plan, PLANNED),
  additionalAuthorityIds: [],
  additionalAuthorityWorkflowVersionIds: resources.workflow?.additionalAuthorityWorkflowVersionIds ?? [],
  aerodromesOfInterest: [],
  craftIds: compact(plan.craftIds ?? []),
  missionCrew: toCrewCommand(plan.missionCrew),
  modelVersion: 2,
  notams: plan.notams ?? [],
  rpaTypeWorkflowVersionIds: toRpaTypeWorkflows(plan, resources),
  declareNoRelevantNotam: false,
});

/** The request that creates a mission which the crew has planned without a connection. */
export const toOfflineCommand = (candidate: OfflineMissionCandidate, resources: Resources) => ({
  mission: { ...toReadyMission(candidate, resources), readyTime: candidate.readyTime },
  location: {
    name: candidate.name,
    organisationId: candidate.organisationId,
    features: candidate.location?.features ?? [],
  },
});

/** The request that creates a backup, with the plan that the crew has flown. */
export const toBackupCommand = ({ originalMissionId, plan, location, ...resources }: Source) => ({
  mission: { ...toReadyMission(plan, resources), readyTime: plan.missionDate, originalMissionId },
  location: {
    name: location?.name,
    organisationId: location?.organisationId,
    features: location?.features ?? featuresToLocationFeatures(location?.featureCollection),
  },
});
