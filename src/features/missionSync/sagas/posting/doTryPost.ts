import { put, select } from 'typed-redux-saga';
import { MANUAL_MODE_EXCLUDED_MISSION_STEPS } from '@/core/constants/missions';
import type { storeMission } from '@/features/missions/actions/run';
import { postMissionData } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getIsAutoSync } from '@/features/settings/selectors';

export function* doTryPost({ payload: { missionId, step } }: ReturnType<typeof storeMission>) {
  if (!isServerId(missionId)) return;
  if ((yield* select(getIsAutoSync)) || !MANUAL_MODE_EXCLUDED_MISSION_STEPS.includes(step))
    yield* put(postMissionData(missionId));
}
