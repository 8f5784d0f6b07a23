import type { Task } from 'redux-saga';
import { call, cancel, fork, put, race, select, take } from 'typed-redux-saga';
import { sessionPart } from '@/core/session';
import { startAirspaceCheckLoading, stopAirspaceCheckLoading } from '@/features/asyncState/actions';
import { updateMapRenderKey } from '@/features/map/actions';
import { USER_LEAVES } from '@/store/sagas/withLogoutRace';
import {
  cancelAirspaceCheck,
  fetchJurisdiction,
  initiateAirspaceCheck,
  refreshAirspaceCheckQuery,
  resetAirspaceReducer,
} from '../../actions';
import { coversCheckpoint, findCheckPlace } from '../../rules/check';
import { getAirspaceJurisdiction, getCurrentCachedJurisdiction, getPlannedCheck } from '../../selectors';
import { dropOutdatedResult } from '../dropOutdatedResult';
import { doAirspaceChecker, type Run } from './doAirspaceChecker';

const REQUESTS = [fetchJurisdiction, refreshAirspaceCheckQuery, initiateAirspaceCheck];
type Request = ReturnType<(typeof REQUESTS)[number]>;

const underWay = sessionPart(() => ({ runs: 0 }));

/**
 * Runs a check with the loading flag set. The flag marks the stored result as outdated, so only the last run clears
 * it.
 */
function* whileLoading(run: Run) {
  const count = underWay();
  count.runs += 1;
  try {
    yield* race({
      ended: take([...USER_LEAVES, resetAirspaceReducer.type, cancelAirspaceCheck.type]),
      done: call(function* () {
        yield* put(startAirspaceCheckLoading());
        yield* call(doAirspaceChecker, run);
      }),
    });
  } finally {
    count.runs -= 1;
    if (count.runs === 0) yield* call(dropOutdatedResult);
    if (count.runs === 0) yield* put(stopAirspaceCheckLoading());
    yield* put(updateMapRenderKey());
  }
}

/**
 * Starts each check and cancels the earlier ones: a late reply would appear next to conditions that it was not made
 * for. A plan's look-up has no result, so it cancels only runs of its own action.
 */
export function* watchChecks() {
  let started: { type: string; run: Run; task: Task }[] = [];
  while (true) {
    const { type, payload } = yield* take<Request>(REQUESTS);
    const queryFeatures = payload.queryFeatures ?? [];
    const current = yield* select(getCurrentCachedJurisdiction);
    // The stored record may belong to a draft in another jurisdiction. Then a look-up has to bring back the right one.
    const isKnown = (yield* select(getAirspaceJurisdiction))?.identifier === current?.jurisdiction;
    const isInside = coversCheckpoint(current, findCheckPlace(queryFeatures).checkpoint);
    const cached = isKnown && isInside ? current : undefined;
    const isFetch = type === fetchJurisdiction.type;
    const plan = type === initiateAirspaceCheck.type ? yield* select(getPlannedCheck) : null;
    const onlyLooksUp = isFetch && !cached && 'isMissionPlanning' in payload && payload.isMissionPlanning === true;

    started = started.filter(({ task }) => task.isRunning());
    const overtaken = started.filter((older) => !onlyLooksUp || older.type === type);
    // If this run cancels a look-up for the draft, it has to set the draft's jurisdiction itself.
    const setsDraftJurisdiction =
      onlyLooksUp || plan !== null || (!isFetch && overtaken.some(({ run }) => run.setsDraftJurisdiction));
    // A plan fetches its own notices.
    const refetchesNotices = type === refreshAirspaceCheckQuery.type || (isFetch && !payload.isMissionPlanning);
    const run = { ...payload, plan, queryFeatures, cached, onlyLooksUp, setsDraftJurisdiction, refetchesNotices };
    started.push({ type, run, task: yield* fork(whileLoading, run) });
    for (const { task } of overtaken) yield* cancel(task);
  }
}
