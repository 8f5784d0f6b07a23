import { put, select } from 'typed-redux-saga';
import { MANUAL_MODE_EXCLUDED_MISSION_STEPS } from '../../../core/constants/missions';
import type { storeMission } from '../../missions/actions/run';
import { postMissionData } from '../../missions/actions/sync';
import { isServerId } from '../../missions/rules/ids';
import { getIsAutoSync } from '../../settings/selectors';

export function* doTryPost({ payload: { missionId, step } }: ReturnType<typeof storeMission>) {
  if (!isServerId(missionId)) return;
  if ((yield* select(getIsAutoSync)) || !MANUAL_MODE_EXCLUDED_MISSION_STEPS.includes(step))
    yield* put(postMissionData(missionId));
}
