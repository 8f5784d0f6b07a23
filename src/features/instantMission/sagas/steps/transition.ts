import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { AerowyndError, Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';
import { inTurn } from '@/features/missionSync/sagas/inTurn';
import { deleteMissionByMissionId, selectMission } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { getIsAutoSync } from '@/features/settings/selectors';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { resetInstantMission, updateInstantMissionDetailsError } from '../../actions';
import type { InstantTransition } from '../../types';
import { canWorkOffline, NOT_READY_FOR_OFFLINE, revalidateNetworkConnectivity } from '../offlineConditions';
import { processUnsavedInstantMissions } from '../processUnsavedInstantMissions';
import { changeRunning } from './runningMission';
import { prepareInstantMissionWithoutSyncing } from './withoutSyncing';
import { followOthers, type Obstacle } from './withServer';

const TEXTS: { [name in InstantTransition]: { tag: string; offline: string; failed: string } } = {
  fly: {
    tag: 'SAGA:doFlyInstantMission',
    offline: 'No network connection. Activate manual mode before flying',
    failed: 'Error on flying the mission. Please try again later.',
  },
  finishFlying: {
    tag: 'SAGA:doFinishFlyingInstantMission',
    offline: 'No network connection. Activate manual mode before proceeding.',
    failed: 'Error on finishing the mission. Please try again later.',
  },
  complete: {
    tag: 'SAGA:doCompleteInstantMission',
    offline: 'No network connection. Activate manual mode before completing.',
    failed: 'Error on completing the mission. Please try again later.',
  },
  cancel: {
    tag: 'SAGA:doCancelInstantMission',
    offline: 'No network connection. Activate manual mode before cancelling.',
    failed: 'Error on cancelling the mission. Please try again later.',
  },
};

type Transition = {
  name: InstantTransition;
  onDevice: (missionId: MissionId) => Generator;
  /** Runs inside `inTurn`, so never at the same time as another upload of this mission. */
  onServer: (missionId: number) => Generator<unknown, Obstacle | undefined>;
  /**
   * Undoes a step that was recorded when its button was pressed and has been refused since. Returns false if the crew
   * has already taken the next step, which meets the same problem and reports it.
   */
  takeBack?: (missionId: MissionId) => Generator<unknown, boolean>;
};

function* deleteLocalCopyOfInstantMision(missionId: MissionId) {
  if (!isServerId(missionId)) yield* put(deleteMissionByMissionId(missionId));
}

/** A mission that lacks its list entry or its working copy cannot go on: the screen returns to the start. */
export function* validateMissionSources(missionId: MissionId) {
  if ((yield* select(getMissionById, missionId)) && (yield* select(getMissionResultById, missionId))) return true;
  yield* call(logMessage, "Mission doesn't exists in either MissionList or MissionResultsList", Severity.Error);
  yield* call(deleteLocalCopyOfInstantMision, missionId);
  yield* put(resetInstantMission());
  yield* put(selectMission(null));
  yield* put(
    updateInstantMissionDetailsError(
      'Error in the mission. Try creating a new instant mission from the start. Please contact support if the error persists.',
    ),
  );
  return false;
}

function* stayOnDevice({ onDevice }: Transition, missionId: MissionId) {
  yield* call(prepareInstantMissionWithoutSyncing, missionId);
  yield* call(onDevice, missionId);
}

function* goToServer(transition: Transition, presentId: MissionId) {
  // The upload that ran before this step may have closed the mission.
  if ((yield* select(getInstantMissionResult))?.id !== presentId) return;
  const { name, onServer, takeBack } = transition;
  const missionId = name === 'cancel' ? presentId : yield* call(processUnsavedInstantMissions, presentId);
  if (!isServerId(missionId)) return yield* call(stayOnDevice, transition, missionId);
  const obstacle = yield* onServer(missionId);
  if (obstacle === 'unknown') throw new AerowyndError('Nobody can tell who flies the mission');
  if (!obstacle || obstacle === 'conflict') return;
  if (takeBack && !(yield* call(takeBack, missionId))) return;
  if (obstacle === 'overtaken') yield* call(followOthers, missionId);
  else yield* call(changeRunning, missionId, { takenOver: true, stoppedTransition: name });
}

/** Sends the step or keeps it on the device. Returns an error message if the step has to be refused. */
function* route(transition: Transition, askedId: MissionId): SagaGenerator<string | undefined> {
  if (yield* select(getIsAutoSync)) {
    if (yield* call(revalidateNetworkConnectivity)) {
      yield* inTurn(askedId, (presentId) => call(goToServer, transition, presentId));
      return undefined;
    }
    if (!(yield* call(canWorkOffline))) return NOT_READY_FOR_OFFLINE;
    if (isServerId(yield* select(getPresentId, askedId))) return TEXTS[transition.name].offline;
  }
  yield* call(stayOnDevice, transition, yield* select(getPresentId, askedId));
  return undefined;
}

function* refuse({ takeBack }: Transition, askedId: MissionId, message: string) {
  const missionId = yield* select(getPresentId, askedId);
  if (takeBack && !(yield* call(takeBack, missionId))) return;
  yield* put(updateInstantMissionDetailsError(message));
}

/**
 * Sends a step to the server, keeps it on the device or refuses it, depending on the sync mode and the connection.
 * Never throws.
 */
export function* runTransition(transition: Transition, missionId: MissionId) {
  const { tag, failed } = TEXTS[transition.name];
  try {
    const refusal = yield* call(route, transition, missionId);
    if (refusal) yield* call(refuse, transition, missionId, refusal);
  } catch (failure) {
    yield* call(logException, failure, tag);
    yield* call(refuse, transition, missionId, failed);
    yield* call(handleErrorCode, failure);
  }
}
