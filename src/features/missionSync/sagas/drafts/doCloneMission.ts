import { call, put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { startMissionResultsIsCloningMission, stopMissionResultsIsCloningMission } from '@/features/asyncState/actions';
import { clearClonedMissions } from '@/features/missions/actions/copies';
import { getMissionById } from '@/features/missions/selectors/list';
import { getClonedMissions } from '@/features/missions/selectors/results';
import { saveDraftToMissionResultWithoutSync } from '@/features/planMission/actions/saving';
import { toClonedPlan } from '../../rules/clonedPlan';

/** Stores the clone as a draft; `doSaveDraftToMissionResultWithoutSync` opens it. */
export function* doCloneMission() {
  yield* put(startMissionResultsIsCloningMission());
  try {
    const clone = (yield* select(getClonedMissions)).find(({ isCloningMission }) => isCloningMission);
    if (!clone) throw new AerowyndError('No mission is being cloned');
    const listed = yield* select(getMissionById, clone.clonedFromMissionId);
    const { newMissionDetails, newMissionLocation } = toClonedPlan(clone, listed);
    yield* put(
      saveDraftToMissionResultWithoutSync(newMissionDetails, newMissionLocation, clone.jurisdiction, clone.ruleset),
    );
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doCloneMission');
    yield* put(clearClonedMissions());
  } finally {
    yield* put(stopMissionResultsIsCloningMission());
  }
}
