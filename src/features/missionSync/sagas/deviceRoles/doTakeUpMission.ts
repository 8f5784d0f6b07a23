import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { startMissionResultsSyncing, stopMissionResultsSyncing } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import type { takeUpMission } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import { takeUp } from '@/features/missionWorkflow/rules/moves';
import { getMissionRun } from '@/features/missionWorkflow/selectors';
import { doMergeMission } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';

/** Milliseconds that a crew on site waits for the server. An answer that comes later is dropped: the next post looks again. */
const LOOK_LIMIT = 5000;

function* look(missionId: number) {
  const listed = yield* select(getMissionById, missionId);
  yield* call(doMergeMission, yield* call(fetchMissionById, missionId), listed, true);
  return true;
}

/** Without an answer the crew goes on with what the device knows. */
function* bringUpToDate(missionId: number): SagaGenerator<boolean> {
  if (!(yield* select(getNetworkConnected))) return false;
  yield* put(startMissionResultsSyncing());
  try {
    const { hasSeen } = yield* race({ hasSeen: call(look, missionId), late: delay(LOOK_LIMIT) });
    return hasSeen ?? false;
  } catch {
    return false; // Both have reported it.
  } finally {
    yield* put(stopMissionResultsSyncing());
  }
}

/** Whoever begins a mission or takes it over has first seen what others have done with it. */
export function* doTakeUpMission({ payload: { missionId, subStep } }: ReturnType<typeof takeUpMission>) {
  const hasSeen = !isServerId(missionId) || (yield* call(bringUpToDate, missionId));
  const run = yield* select(getMissionRun);
  if (run?.result.id !== missionId || run.result.forBackup) return;
  for (const action of takeUp(subStep, run, hasSeen)) yield* put(action);
}
