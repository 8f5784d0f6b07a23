import { put, select } from 'typed-redux-saga';
import { postMissionData } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import type { MissionId } from '@/features/missions/types';
import { getIsAutoSync } from '@/features/settings/selectors';

/** Queues a post after every step of a mission, unless the app is in manual mode. */
export function* doDataSyncingInMissionSteps({ payload: { missionId } }: { payload: { missionId: MissionId } }) {
  if ((yield* select(getIsAutoSync)) && isServerId(missionId)) yield* put(postMissionData(missionId));
}
