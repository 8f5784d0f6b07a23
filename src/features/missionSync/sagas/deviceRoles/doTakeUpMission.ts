import { call, delay, join, put, race, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { startMissionResultsSyncing, stopMissionResultsSyncing } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { getIsDocumentationUpToDate } from '@/features/documentation/selectors';
import type { takeUpMission } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import { MissionStatus } from '@/features/missions/types';
import { takeUp } from '@/features/missionWorkflow/rules/workflowMoves';
import { getMissionRun } from '@/features/missionWorkflow/selectors';
import { MissionSubStep } from '@/features/missionWorkflow/types';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { doMergeMission } from '../merge/doMergeMission';
import { fetchMissionById } from '../merge/fetchMissionById';

/**
 * Milliseconds for which the crew waits while the mission is fetched. A takeover waits longer, because the other crew
 * may be in the air. If a mission is begun without an answer, its claim gives way to any other.
 */
const LIMITS: { [subStep: string]: number | undefined } = { [MissionSubStep.TAKEOVER_PRIMARY_ROLE]: PATIENCE };
const USUAL_LIMIT = 5000;

function* look(missionId: number) {
  const listed = yield* select(getMissionById, missionId);
  yield* call(doMergeMission, yield* call(fetchMissionById, missionId), listed, true);
}

/**
 * Fetches the documentation if it is out of date. The office may have changed the forms with the mission, and another
 * device may have filled them.
 */
function* fetchForms(missionId: number) {
  if (yield* select(getIsDocumentationUpToDate, missionId)) return;
  yield* call(startFetchServerDocumentation, missionId, true);
}

function* ask(missionId: number, onSeen: () => void) {
  try {
    yield* call(look, missionId);
    onSeen();
    yield* call(fetchForms, missionId);
  } catch {
    // The failure has already been reported.
  }
}

/**
 * Fetches the mission with its forms, and returns whether the mission came in time. If not, the crew goes on with what
 * the device knows, and a late answer is merged like any other.
 */
function* bringUpToDate(missionId: number, limit: number): SagaGenerator<boolean> {
  if (!(yield* select(getNetworkConnected))) return false;
  let hasSeen = false;
  yield* put(startMissionResultsSyncing());
  try {
    const asking = yield* spawn(withLogoutRace(ask), missionId, () => {
      hasSeen = true;
    });
    yield* race([join(asking), delay(limit)]);
  } finally {
    yield* put(stopMissionResultsSyncing());
  }
  return hasSeen;
}

/** Begins a mission on this device or takes it over, but first fetches what others have done with it. */
export function* doTakeUpMission({ payload: { missionId, subStep } }: ReturnType<typeof takeUpMission>) {
  const hasSeen = !isServerId(missionId) || (yield* call(bringUpToDate, missionId, LIMITS[subStep] ?? USUAL_LIMIT));
  const run = yield* select(getMissionRun);
  // If the office has taken the mission back into planning, the crew's step must not make it ready.
  if (run?.result.id !== missionId || run.result.forBackup || run.result.status === MissionStatus.DRAFT) return;
  for (const action of takeUp(subStep, run, hasSeen)) yield* put(action);
}
