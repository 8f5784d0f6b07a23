import { call, put, select } from 'typed-redux-saga';
import { getCurrentSortieNumber } from '@/features/missions/selectors/currentResult';
import { getPresentId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { initiateMissionNotification } from '../../actions';
import { getMissionNotificationName } from '../../selectors';
import { generateMissionNotificationChannel } from '../../service/missionNotifications';
import { wipeMissionNotifications } from '../wipeMissionNotifications';

/** Creates the notification channel and the record of a mission. Nothing is shown until a flight starts. */
export function* doPrepareNotificationOnMissionStart({
  payload: { missionId },
}: {
  payload: { missionId: MissionId };
}) {
  const name = yield* select(getMissionNotificationName, missionId);
  yield* call(wipeMissionNotifications, missionId);
  const channelId = yield* call(generateMissionNotificationChannel, missionId, name);
  const id = yield* select(getPresentId, missionId);
  yield* put(initiateMissionNotification(channelId, id, (yield* select(getCurrentSortieNumber)) ?? 0, name));
}
