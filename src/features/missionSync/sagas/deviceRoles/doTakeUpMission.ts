import { call, put, select } from 'typed-redux-saga';
import { startMissionResultsSyncing, stopMissionResultsSyncing } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import type { takeUpMission } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import type { MissionId } from '@/features/missions/types';
import { takeUp } from '@/features/missionWorkflow/rules/moves';
import { getMissionRun } from '@/features/missionWorkflow/selectors';
import { doMergeMission } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';

/** Without an answer the crew goes on with what the device knows. */
function* bringUpToDate(missionId: MissionId) {
  if (!isServerId(missionId) || !(yield* select(getNetworkConnected))) return;
  const listed = yield* select(getMissionById, missionId);
  yield* put(startMissionResultsSyncing());
  try {
    yield* call(doMergeMission, yield* call(fetchMissionById, missionId), listed, true);
  } catch {
    // Both have reported it.
  } finally {
    yield* put(stopMissionResultsSyncing());
  }
}

/** Whoever begins a mission or takes it over has first seen what others have done with it. */
export function* doTakeUpMission({ payload: { missionId, subStep } }: ReturnType<typeof takeUpMission>) {
  yield* call(bringUpToDate, missionId);
  const run = yield* select(getMissionRun);
  if (run?.result.id !== missionId || run.result.forBackup) return;
  for (const action of takeUp(subStep, run)) yield* put(action);
}
