import { call, put, select } from 'typed-redux-saga';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import type { MissionId, Sortie } from '@/features/missions/types';
import { updateMissionNotification } from '../../actions';
import { getMissionByIdNotificationsDetails, getMissionNotificationName } from '../../selectors';
import { generateMissionNotificationChannel } from '../../service/missionNotifications';

/** `sortie` is absent for an instant mission. */
export type FlightAction = { payload: { missionId: MissionId; sortie?: Sortie } };

export function* doUpdateNotificationOnSortieStart({ payload: { missionId, sortie } }: FlightAction) {
  // The record is deleted at the end of each flight, so it may be missing here.
  const record = yield* select(getMissionByIdNotificationsDetails, missionId);
  const name = record?.missionName || (yield* select(getMissionNotificationName, missionId));
  const channelId = record?.channelId || (yield* call(generateMissionNotificationChannel, missionId, name));

  const id = yield* select(getPresentId, missionId);
  const result = yield* select(getMissionResultById, id);
  const startTime = sortie?.startTime || result?.actualStartTime || nowToTheSecond();
  yield* put(updateMissionNotification(id, sortie?.number ?? 0, startTime, name, channelId, record?.triggerId));
}
