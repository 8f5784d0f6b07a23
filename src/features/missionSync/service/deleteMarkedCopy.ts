import type { Store } from '@reduxjs/toolkit';
import { omit } from 'es-toolkit';
import { deleteAttachmentPhoto } from '@/features/attachments/actions';
import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { isOfFlight, missionIdOf } from '@/features/attachments/rules/owners';
import { getAttachmentList } from '@/features/attachments/selectors';
import type { StoredAttachment } from '@/features/attachments/types';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { storeFlightLog } from '@/features/flightLogs/actions';
import { getUnsentFlightLogs } from '@/features/flightLogs/selectors';
import { deleteUnableToSyncMission, insertMission } from '@/features/missions/actions/copies';
import { findTwin } from '@/features/missions/rules/flights/sortieTwins';
import { isServerId } from '@/features/missions/rules/ids';
import { hasInstantFlight } from '@/features/missions/rules/merge/instantEnds';
import { isLastOfFlight, isOnlyChanged } from '@/features/missions/rules/merge/serversCopy';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission, MissionId, MissionResult } from '@/features/missions/types';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';

/**
 * Removes the unsent photos of flights that are lost with the copy, or they would go to the mission. The logs of a
 * lost instant flight are kept without their mission, because its record may hold another crew's flight.
 */
const dropFilesOfLostFlights = (
  { dispatch, getState }: Pick<Store<RootState>, 'dispatch' | 'getState'>,
  marked: MissionResult,
  mission: DisplayableMission | undefined,
) => {
  const flights = marked.sorties.filter((flown) => !findTwin(mission?.sorties ?? [], flown));
  const isOthers = mission && !hasInstantFlight(mission, { ...marked, actualEndTime: null });
  const isLost = (record: StoredAttachment) =>
    flights.some((flown) => isOfFlight(record, flown)) || (isOthers && missionIdOf(record) === marked.id);
  for (const record of getAttachmentList(getState()))
    if (record.path && isUnsentFile(record) && isLost(record)) dispatch(deleteAttachmentPhoto(record.path));
  for (const log of getUnsentFlightLogs(getState()))
    if (isOthers && log.missionId === marked.id)
      dispatch(storeFlightLog({ ...omit(log, ['missionId']), sortieId: null }));
};

/**
 * Deletes a copy that is marked for backup. If a flight would be lost with it, the crew is asked once more. `finish`
 * runs after the deletion.
 */
export const deleteMarkedCopy = ({ dispatch, getState }: Store<RootState>, id: MissionId, finish?: () => void) => {
  const look = () => {
    const state = getState();
    const marked = getMissionResultById(state, id);
    const deviceIdentifier = getDeviceUniqueId(state) ?? '';
    return { marked, mission: getMissionById(state, id), deviceIdentifier };
  };
  const remove = () => {
    const { marked, mission, deviceIdentifier } = look();
    if (isServerId(id)) dispatch(deleteUnableToSyncMission(id));
    if (marked?.forBackup) dropFilesOfLostFlights({ dispatch, getState }, marked, mission);
    if (marked && mission && isOnlyChanged(mission, marked)) dispatch(insertMission(mission, deviceIdentifier));
    finish?.();
  };
  const { marked, mission, deviceIdentifier } = look();
  if (!marked || !isLastOfFlight(mission, marked, deviceIdentifier)) {
    remove();
    return;
  }
  alerts.show('Delete Mission', 'Do you want to delete your flight? The server does not have all of it.', [
    { text: 'No', style: 'cancel' },
    // If the server accepts the mission again while the question is open, nothing is deleted.
    { text: 'Yes', style: 'destructive', onPress: () => look().marked?.forBackup && remove() },
  ]);
};
