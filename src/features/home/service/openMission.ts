import type { Store } from '@reduxjs/toolkit';
import { showMissionDetails } from '@/features/missions/actions/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { isDraftEntry } from '../rules/missionCard';
import { isMissionStarted } from '../rules/missionSections';
import type { MissionListEntry } from '../types';

const NOT_BEGUN: (MissionStatus | undefined)[] = [MissionStatus.READY_TO_FLY, MissionStatus.PREPARED];

/** Opens what was tapped. A copy that the server no longer accepts has to be saved or deleted first. */
export const openMission = (
  { dispatch, getState }: Store<RootState>,
  entry: MissionListEntry,
  chooseBackup: (originalMissionId: number) => void,
) => {
  const { id } = entry.mission;
  const results = getMissionResultList(getState());
  const forBackup = results.find(({ forBackup, originalMissionId }) => forBackup && originalMissionId === id);
  if (forBackup?.originalMissionId !== undefined) {
    chooseBackup(forBackup.originalMissionId);
  } else if (isDraftEntry(entry)) {
    dispatch(startLoadingDraftForPlanning(id, entry.mission.unsavedMissionId));
  } else if (entry.isUnsupported) {
    alerts.show('This mission uses features which are unsupported in this Orvane version. Please check for an update.');
  } else if (NOT_BEGUN.includes(entry.status) && results.some(isMissionStarted)) {
    alerts.show('Please complete flying mission!');
  } else if (entry.mission.name && entry.mission.organisationId) {
    dispatch(showMissionDetails(id, entry.mission.organisationId));
  }
};
