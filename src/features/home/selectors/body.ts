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

// Of each, the first that applies is shown.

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

/** What the person has asked for and waits for. The way back to a running flight stays open. */
export const getWorkUnderWay = (state: RootState): string | undefined =>
  getResultsInTheAir(state).length > 0 ? undefined : findText(ASKED_FOR, state);

/** What goes on by itself stands only where there would be no missions: it shuts nothing that the device has. */
export const getLoadingWithoutRows = (state: RootState): string | undefined =>
  getMissionRows(state).length > 0 ? undefined : findText(BACKGROUND, state);

const mayListMissions = (state: RootState): boolean => {
  const permissions = getSelectedOrgPermissions(state);
  return [Permissions.MISSION_LIST, Permissions.MISSION_VIEW].some((name) =>
    findSpecificOrgPermission(permissions, name),
  );
};

/** Nobody knows what the user may do: the organisations have not arrived, or the selected one is not among them. */
export const getAreOrganisationsMissing = (state: RootState): boolean => getSelectedOrgDetail(state) === null;

/** Why there is no list, if there is none. */
export const getListObstacle = (state: RootState): 'noPermission' | 'notSetUp' | 'cannotFly' | undefined => {
  if (getAreOrganisationsMissing(state)) return undefined;
  if (getMissionRows(state).length === 0 && !mayListMissions(state)) return 'noPermission';
  if (!getSelectedOrgSetup(state)) return 'notSetUp';
  return getCanPlanBothButNotAPilotAndNoInstantMissionPermission(state) ? 'cannotFly' : undefined;
};
