import {
  getMissionResultsIsDraftSyncing,
  getMissionResultsLoading,
  getMissionResultsMissionSyncing,
  getOfflineModeSyncingStatus,
  getOrgDetailsLoading,
  getPlanMissionIsPreparingDraftData,
  getPlanMissionStatusLoading,
  getPlanMissionStatusLoadingDraft,
  getServerDocumentationLoading,
} from '@/features/asyncState/selectors';
import { findSpecificOrgPermission } from '@/features/missions/rules/lookups';
import {
  getCanPlanBothButNotAPilotAndNoInstantMissionPermission,
  getMissionListStatus,
  getSelectedOrgDetail,
  getSelectedOrgPermissions,
  getSelectedOrgSetup,
} from '@/features/missions/selectors/list';
import { getClonedMissions, getResultsInTheAir } from '@/features/missions/selectors/results';
import { Permissions } from '@/features/organisations/types';
import type { RootState } from '@/store/rootState';
import { getMissionRows } from './rows';

const isListLoading = (state: RootState) => getMissionListStatus(state) === 'LOADING';

export const SAVING_MISSION = 'Saving Mission...';

type Work = [text: string, isUnderWay: (state: RootState) => boolean][];

const findText = (work: Work, state: RootState) => work.find(([, isUnderWay]) => isUnderWay(state))?.[0];

// Texts for work in progress. If several apply, the first one in the list is shown.

const ASKED_FOR: Work = [
  [SAVING_MISSION, getMissionResultsIsDraftSyncing],
  [
    'Loading draft from a cloned mission...',
    (state) => getClonedMissions(state).some(({ isCloningMission }) => isCloningMission),
  ],
  ['Loading Draft...', getPlanMissionStatusLoadingDraft],
  ['Loading Mission...', getMissionResultsMissionSyncing],
  ['Preparing Draft...', getPlanMissionIsPreparingDraftData],
];

const BACKGROUND: Work = [
  ['Missions Syncing...', (state) => getMissionResultsLoading(state) || isListLoading(state)],
  ['Loading Remote Data...', (state) => getPlanMissionStatusLoading(state) || getServerDocumentationLoading(state)],
  ['Syncing Offline Mission...', getOfflineModeSyncingStatus],
  ['Loading Org Details...', getOrgDetailsLoading],
];

/** The text for work that the user waits for. Undefined during a flight, so that the crew can always return to it. */
export const getWorkUnderWay = (state: RootState): string | undefined =>
  getResultsInTheAir(state).length > 0 ? undefined : findText(ASKED_FOR, state);

/** The text for work in the background. Undefined if there are missions to list, so that they can still be opened. */
export const getLoadingWithoutRows = (state: RootState): string | undefined =>
  getMissionRows(state).length > 0 ? undefined : findText(BACKGROUND, state);

const mayListMissions = (state: RootState): boolean => {
  const permissions = getSelectedOrgPermissions(state);
  return [Permissions.MISSION_LIST, Permissions.MISSION_VIEW].some((name) =>
    findSpecificOrgPermission(permissions, name),
  );
};

/** True while the selected organisation's record is not loaded, so that the user's permissions are unknown. */
export const getAreOrganisationsMissing = (state: RootState): boolean => getSelectedOrgDetail(state) === null;

/** The reason why missions cannot be listed; undefined if they can. */
export const getListObstacle = (state: RootState): 'noPermission' | 'notSetUp' | 'cannotFly' | undefined => {
  if (getAreOrganisationsMissing(state)) return undefined;
  if (getMissionRows(state).length === 0 && !mayListMissions(state)) return 'noPermission';
  if (!getSelectedOrgSetup(state)) return 'notSetUp';
  return getCanPlanBothButNotAPilotAndNoInstantMissionPermission(state) ? 'cannotFly' : undefined;
};
