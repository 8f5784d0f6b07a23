import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { startMissionResultsSyncing, stopMissionResultsSyncing } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { getIsDocumentationUpToDate } from '@/features/documentation/selectors';
import type { takeUpMission } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import { MissionStatus } from '@/features/missions/types';
import { takeUp } from '@/features/missionWorkflow/rules/moves';
import { getMissionRun } from '@/features/missionWorkflow/selectors';
import { doMergeMission } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';

/** Milliseconds that a crew on site waits for the server. An answer that comes later is dropped: the next post looks again. */
const LOOK_LIMIT = 5000;

function* look(missionId: number) {
  const listed = yield* select(getMissionById, missionId);
  yield* call(doMergeMission, yield* call(fetchMissionById, missionId), listed, true);
}

/** The office may have changed the forms with the mission, and another device may have filled them. */
function* fetchForms(missionId: number) {
  if (yield* select(getIsDocumentationUpToDate, missionId)) return;
  yield* call(startFetchServerDocumentation, missionId, true);
}

/** Tells whether the mission was seen. Without an answer the crew goes on with what the device knows. */
function* bringUpToDate(missionId: number): SagaGenerator<boolean> {
  if (!(yield* select(getNetworkConnected))) return false;
  let hasSeen = false;
  const ask = function* () {
    yield* call(look, missionId);
    hasSeen = true;
    yield* call(fetchForms, missionId);
  };
  yield* put(startMissionResultsSyncing());
  try {
    yield* race([call(ask), delay(LOOK_LIMIT)]);
  } catch {
    // Both have reported it.
  } finally {
    yield* put(stopMissionResultsSyncing());
  }
  return hasSeen;
}

/** Whoever begins a mission or takes it over has first seen what others have done with it. */
export function* doTakeUpMission({ payload: { missionId, subStep } }: ReturnType<typeof takeUpMission>) {
  const hasSeen = !isServerId(missionId) || (yield* call(bringUpToDate, missionId));
  const run = yield* select(getMissionRun);
  // A mission that the office has taken back into planning is not made ready by its step.
  if (run?.result.id !== missionId || run.result.forBackup || run.result.status === MissionStatus.DRAFT) return;
  for (const action of takeUp(subStep, run, hasSeen)) yield* put(action);
}
