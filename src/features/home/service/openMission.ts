import type { Store } from '@reduxjs/toolkit';
import { showMissionDetails } from '@/features/missions/actions/list';
import { isTimerRunning } from '@/features/missions/rules/flights/currentFlight';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { isDraftEntry } from '../rules/missionCard';
import { whyStaysClosed } from '../rules/obstacles';
import type { MissionListEntry } from '../types';

/** Opens a mission or draft. If the server no longer accepts the working copy, asks for a backup or deletion first. */
export const openMission = (
  { dispatch, getState }: Store<RootState>,
  entry: MissionListEntry,
  chooseBackup: (originalMissionId: number) => void,
) => {
  const { id } = entry.mission;
  const results = getMissionResultList(getState());
  const forBackup = results.find(
    (result) => result.forBackup && result.originalMissionId === id && !isTimerRunning(result),
  );
  const obstacle = whyStaysClosed(entry, results);
  if (forBackup?.originalMissionId !== undefined) {
    chooseBackup(forBackup.originalMissionId);
  } else if (isDraftEntry(entry)) {
    dispatch(startLoadingDraftForPlanning(id, entry.mission.unsavedMissionId));
  } else if (obstacle) {
    alerts.show(obstacle);
  } else if (entry.mission.name && entry.mission.organisationId) {
    dispatch(showMissionDetails(id, entry.mission.organisationId));
  }
};
