import { call, put, select } from 'typed-redux-saga';
import type { storeMission } from '@/features/missions/actions/run';
import { MissionStatus } from '@/features/missions/types';
import { killMissionNotification } from '../../actions';
import { getMissionByIdNotificationsDetails } from '../../selectors';
import { wipeNotification } from '../../service/missionNotifications';

export function* doClearOutNotifications({ payload: { missionId, status } }: ReturnType<typeof storeMission>) {
  if (status !== MissionStatus.COMPLETED && status !== MissionStatus.CANCELLED) return;
  const record = yield* select(getMissionByIdNotificationsDetails, missionId);
  if (!record) return;
  yield* put(killMissionNotification(record.channelId, missionId));
  yield* call(wipeNotification, record.channelId, record.triggerId);
}
