import { compact, pick } from 'es-toolkit';
import { featuresToLocationFeatures } from '@/features/map/rules/locationFeatures';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import { isSelected, uniqueCrew } from '@/features/planMission/rules/draftEdits';
import type { Craft, NewMissionDetails, NewMissionLocation } from '@/features/planMission/types';

const PLANNED = [
  'crewNotes',
  'emergencyContacts',
  'equipmentIds',
  'isDummy',
  'maximumHeight',
  'missionContacts',
  'missionDate',
  'missionEstimatedTime',
  'missionObjective',
  'missionObjectiveTypeId',
  'missionRadioFrequencies',
  'missionTypeId',
  'missionWorkflowVersionId',
  'name',
  'organisationId',
  'radioFrequencies',
  'timeOfDay',
  'timeZone',
  'visualLineOfSight',
  'workgroupId',
  'projectId',
] as const;

/** The key of the workflow for every RPA type that has none of its own. */
const ANY_TYPE = 0;

type Source = {
  originalMissionId: number;
  plan: NewMissionDetails;
  location?: NewMissionLocation;
  /** What the mission's organisation keeps for offline use of its workflow. */
  workflow?: WorkflowRequiredDocumentation;
  /** The register of the mission's organisation. */
  aircrafts?: Craft[];
};

const toRpaTypeWorkflows = ({ plan, workflow, aircrafts }: Source): Record<string, number> => {
  const versions = workflow?.rpaTypeWorkflowVersionIds ?? {};
  const types = compact((plan.craftIds ?? []).map((craftId) => aircrafts?.find(({ id }) => id === craftId)?.rpaTypeId));
  return Object.fromEntries(
    types.flatMap((type) => {
      const version = versions[type] ?? versions[ANY_TYPE];
      return version === undefined ? [] : [[type, version]];
    }),
  );
};

/** Asks for a new mission with the plan that the crew has flown. */
export const toBackupCommand = (source: Source) => {
  const { originalMissionId, plan, location, workflow } = source;
  return {
    mission: {
      ...pick(plan, PLANNED),
      additionalAuthorityIds: [],
      additionalAuthorityWorkflowVersionIds: workflow?.additionalAuthorityWorkflowVersionIds ?? [],
      aerodromesOfInterest: [],
      craftIds: compact(plan.craftIds ?? []),
      missionCrew: (plan.missionCrew ?? [])
        .filter(({ personId, missionRoleId }) => isSelected(personId) && isSelected(missionRoleId))
        .reduce(uniqueCrew, []),
      modelVersion: 2,
      notams: plan.notams ?? [],
      readyTime: plan.missionDate,
      rpaTypeWorkflowVersionIds: toRpaTypeWorkflows(source),
      declareNoRelevantNotam: false,
      originalMissionId,
    },
    location: {
      name: location?.name,
      organisationId: location?.organisationId,
      features: location?.features ?? featuresToLocationFeatures(location?.featureCollection),
    },
  };
};
