import { FeatureFlag } from '@/core/constants/featureFlags';
import { AirspaceCheckSupport } from '@/features/airspace/types';
import { serverDocumentationRoot } from '@/features/documentation/sagas/root';
import { toCheckParameters } from '@/features/instantMission/rules/instantCheck';
import { instantMissionRoot } from '@/features/instantMission/sagas/root';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { storeMission } from '@/features/missions/actions/run';
import type { MissionResult } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { startFreshDraft } from '@/features/planMission/rules/freshDraft';
import type { Authority } from '@/features/planMission/types';
import { buildFormResponse, buildOrganisation } from './builders';
import { buildPlanningDetails } from './buildPlanningDetails';
import { PLAIN_WORKFLOW, readyToPlan } from './planningPhone';

export const INSTANT_WATCHERS = [instantMissionRoot, missionSyncRoot, serverDocumentationRoot];

const delegatedAuthority = {
  authorityType: {
    jurisdiction: {
      id: 1,
      identifier: 'AUS',
      name: 'Australia',
      airspaceCheckSupport: AirspaceCheckSupport.AIRSPACE_CHECK,
    },
    ruleset: { identifier: 'OPEN', name: 'Open' },
  },
} as Authority;
const workflow = { id: PLAIN_WORKFLOW, workflowId: 100, workflowName: 'Instant', expired: false, delegatedAuthority };

/** The state of a phone on the screen for instant missions, after its first airspace check. */
export const readyToFlyInstantly = (isOfflineReady = true) => {
  const organisation = buildOrganisation({
    featureFlags: [FeatureFlag.FEATURE_OFFLINE_MISSION_PLANNING, FeatureFlag.LOTAMS],
  });
  Object.assign(organisation.settings ?? {}, { instantMissionWorkflowId: 100, instantMissionWorkflowValid: true });
  return {
    ...readyToPlan(isOfflineReady),
    MissionListReducer: { organisationList: [organisation], orgSelected: 5, isForInstantMission: true },
    PlanMissionReducer: {
      missionPlanningDetails: [buildPlanningDetails({ missionWorkflows: [{ ...workflow, delegatedAuthorityId: 81 }] })],
      newMissionDetails: { ...startFreshDraft('UTC'), organisationId: 5 },
    },
    InstantMissionReducer: { airspaceCheckParameters: toCheckParameters([151, -34], null) },
  };
};

export const saveInstantForm = ({ id, status }: MissionResult, value: string) => {
  const response = buildFormResponse({ values: { 1: [value] }, needsSync: true });
  return storeMission(id, status, undefined, WorkflowStep.WFS_PRE_MISSION, [response]);
};
