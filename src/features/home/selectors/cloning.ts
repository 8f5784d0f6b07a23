import { FeatureFlag } from '@/core/constants/featureFlags';
import { getPrimaryAuthority } from '@/features/missionDetails/rules/authoritySummaries';
import { getCanCloneMission } from '@/features/missions/rules/lookups';
import {
  getFilterInProgressFromCurrentOrg,
  getFilterInProgressFromOtherOrgs,
} from '@/features/missions/selectors/inProgress';
import { getMissionById, getSelectedOrgFeatureFlags, selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import { getOrgWorkgroups } from '@/features/organisations/selectors';
import { getWorkflowPickerItems } from '@/features/planMission/rules/workflowPicker';
import { getAddMissionEligibility, getCurrentPlanningDetails } from '@/features/planMission/selectors';
import type { RootState } from '@/store/rootState';

const MISSION_STATUS_LABELS: Record<string, string | undefined> = {
  [MissionStatus.ACTIVATED]: 'Activated',
  [MissionStatus.AWAITING_SYNC]: 'Awaiting Sync',
  [MissionStatus.CANCELLED]: 'Cancelled',
  [MissionStatus.COMPLETED]: 'Completed',
  [MissionStatus.DELETED]: 'Deleted',
  [MissionStatus.DONE_FLYING]: 'Done Flying',
  [MissionStatus.DRAFT]: 'Draft',
  [MissionStatus.FINALISED]: 'Finalised',
  [MissionStatus.FLYING]: 'Flying',
  HISTORICAL: 'Historical',
  [MissionStatus.ON_SITE]: 'On Site',
  [MissionStatus.PREPARED]: 'Prepared',
  [MissionStatus.READY_TO_FLY]: 'Ready To Fly',
};

export const getHasCloneFeature = (state: RootState) => getCanCloneMission(getSelectedOrgFeatureFlags(state));

/** Whether the user may plan missions and has none in progress in any organisation. */
export const getMayStartClone = (state: RootState) =>
  getAddMissionEligibility(state) &&
  getFilterInProgressFromCurrentOrg(state).length === 0 &&
  getFilterInProgressFromOtherOrgs(state).length === 0;

/** Details of the original mission, for the dialog that asks whether to clone it. */
export const getCloneDetails = (state: RootState, missionId: MissionId) => {
  const mission = getMissionById(state, missionId);
  const result = getMissionResultById(state, missionId);
  const draft = result?.draftDetails;
  const details = getCurrentPlanningDetails(state);

  const versionId = draft?.missionWorkflowVersionId ?? mission?.missionWorkflowVersionId;
  const version = result?.missionWorkflowVersion ?? mission?.missionWorkflowVersion;
  const offered = details && getWorkflowPickerItems(null, details, true).find(({ id }) => id === versionId);
  const workgroupId = draft?.workgroupId ?? mission?.workgroupId;
  const workgroup =
    selectedOrgHasFeature(FeatureFlag.WORKGROUPS)(state) &&
    getOrgWorkgroups(state).find(({ id }) => id === workgroupId);

  return {
    name: draft?.name ?? mission?.name ?? '',
    status: (result && MISSION_STATUS_LABELS[result.status]) ?? '',
    workflow: version?.workflowName ?? offered?.label ?? '',
    ...(workgroup && { workgroup: workgroup.name }),
    primaryAuthority: version?.delegatedAuthority ? getPrimaryAuthority(version.delegatedAuthority) : 'N/A',
  };
};
