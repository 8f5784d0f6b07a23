import { put, select } from 'typed-redux-saga';
import { postMissionData } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import type { MissionId } from '@/features/missions/types';
import { getIsAutoSync } from '@/features/settings/selectors';

/** After every step of a mission. The post itself looks first whether the server still takes it. */
export function* doDataSyncingInMissionSteps({ payload: { missionId } }: { payload: { missionId: MissionId } }) {
  if ((yield* select(getIsAutoSync)) && isServerId(missionId)) yield* put(postMissionData(missionId));
}
