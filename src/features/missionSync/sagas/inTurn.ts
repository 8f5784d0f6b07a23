import { type SagaGenerator, select } from 'typed-redux-saga';
import { CustomErrorName } from '@/core/constants/errorNames';
import { AerowyndError } from '@/core/errors';
import { getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { runOnce } from '@/store/sagas/runOnce';
import { untilUserLeaves } from '@/store/sagas/withLogoutRace';

/** A name that does not change when the server gives the mission its id. */
const getRunName = (state: RootState, missionId: MissionId) =>
  `plan ${getMissionResultById(state, missionId)?.unsavedMissionId ?? missionId}`;

/**
 * Runs work on a planned mission after all earlier work on it. Only the user's leaving interrupts it. The work must
 * not call `inTurn` for the same mission, or it waits for itself. If it `hasWaited`, earlier reads may be outdated.
 */
export function* inTurn<Result>(
  missionId: MissionId,
  work: (presentId: MissionId, hasWaited: boolean) => SagaGenerator<Result>,
): SagaGenerator<Result> {
  const outcomes: ({ result: Result } | { failure: unknown })[] = [];
  let hasWaited = false;
  function* attempt() {
    try {
      outcomes.push({ result: yield* work(yield* select(getPresentId, missionId), hasWaited) });
    } catch (failure) {
      outcomes.push({ failure });
    }
  }
  const name = yield* select(getRunName, missionId);
  while (true) {
    const { userLeft } = yield* runOnce(name, () => untilUserLeaves(attempt));
    if (userLeft) throw new AerowyndError(CustomErrorName.CANCELLED);
    const [outcome] = outcomes;
    if (outcome && 'failure' in outcome) throw outcome.failure;
    if (outcome) return outcome.result;
    hasWaited = true;
  }
}
