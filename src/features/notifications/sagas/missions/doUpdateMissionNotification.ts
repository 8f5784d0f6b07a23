import { call, delay, put, select } from 'typed-redux-saga';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getCurrentSortieNumber } from '@/features/missions/selectors/currentResult';
import { getIsForInstantMission } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { initiateMissionNotification, killMissionNotification, type updateMissionNotification } from '../../actions';
import { getMissionByIdNotificationsDetails } from '../../selectors';
import {
  cancelReminder,
  endSortieNotificationDetails,
  generateMissionNotificationChannel,
  restoreMissionChannel,
  triggerNotificationDetails,
  updateSortieNotificationDetails,
} from '../../service/missionNotifications';
import { requestNotificationPermission } from '../../service/requestNotificationPermission';
import { wipeMissionNotifications } from '../wipeMissionNotifications';

/** Milliseconds for which the end of a flight is shown. */
const END_SHOWN = 400;

/** The data for the notification of a mission that is in the air; null for any other mission. */
const getFlight = (state: RootState, givenId: MissionId) => {
  const missionId = getPresentId(state, givenId);
  const record = getMissionByIdNotificationsDetails(state, missionId);
  const result = getMissionResultById(state, missionId);
  const instant = getIsForInstantMission(state) ? getInstantMissionResult(state) : null;
  const isInstant = instant?.id === missionId;
  if (!record || !result || (result.status !== MissionStatus.FLYING && !isInstant)) return null;
  const sortie = result.sorties.at(-1);
  const start = (isInstant ? instant?.actualStartTime : sortie?.startTime) || nowToTheSecond();
  return { ...record, sortieNumber: sortie?.number ?? 0, start };
};

function* showFlight(givenId: MissionId) {
  const asked = yield* select(getFlight, givenId);
  if (!asked) return;
  // The pilot may answer only after the landing, so the flight is read again below.
  yield* call(requestNotificationPermission, { automatic: true });
  yield* call(cancelReminder, asked.triggerId);
  yield* call(restoreMissionChannel, asked.channelId, asked.missionName);
  const triggerId = yield* call(() => generateMissionNotificationChannel(givenId, asked.missionName, 'high'));

  const flight = yield* select(getFlight, givenId);
  if (!flight) return;
  const { channelId, missionId, missionName, sortieNumber, startTime, start } = flight;
  yield* put(initiateMissionNotification(channelId, missionId, sortieNumber, missionName, startTime, triggerId));
  yield* call(updateSortieNotificationDetails, channelId, missionName, sortieNumber, start);
  yield* call(triggerNotificationDetails, triggerId, missionName, sortieNumber, start);
}

/** Ends the reminders of a flight, whatever state its mission is in, and without asking for a permission. */
function* showEnd(missionId: MissionId) {
  const record = yield* select(getMissionByIdNotificationsDetails, missionId);
  if (!record) return;
  const { channelId, missionName, triggerId } = record;
  const sortieNumber = (yield* select(getCurrentSortieNumber)) ?? 0;
  yield* put(killMissionNotification(channelId, missionId, triggerId));
  yield* call(cancelReminder, triggerId);
  yield* call(endSortieNotificationDetails, channelId, missionName, sortieNumber);
  yield* delay(END_SHOWN);
  yield* call(wipeMissionNotifications, missionId);
}

export function* doUpdateMissionNotification({ payload }: ReturnType<typeof updateMissionNotification>) {
  yield* call(payload.hasEnded ? showEnd : showFlight, payload.missionId);
}
