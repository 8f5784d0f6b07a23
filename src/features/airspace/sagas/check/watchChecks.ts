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

/** The loading flag says that the stored result is not to be trusted yet, so only the last run clears it. */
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
 * A new check takes the place of every run before it, whatever asked for that one: a late reply would stand beside
 * conditions that it was not made for. A planning look-up brings no result, and ends only runs of its own action.
 */
export function* watchChecks() {
  let started: { type: string; run: Run; task: Task }[] = [];
  while (true) {
    const { type, payload } = yield* take<Request>(REQUESTS);
    const queryFeatures = payload.queryFeatures ?? [];
    const current = yield* select(getCurrentCachedJurisdiction);
    // The record may be that of a draft in another jurisdiction. Only a look-up brings the right one back.
    const isKnown = (yield* select(getAirspaceJurisdiction))?.identifier === current?.jurisdiction;
    const isInside = coversCheckpoint(current, findCheckPlace(queryFeatures).checkpoint);
    const cached = isKnown && isInside ? current : undefined;
    const isFetch = type === fetchJurisdiction.type;
    const plan = type === initiateAirspaceCheck.type ? yield* select(getPlannedCheck) : null;
    const onlyLooksUp = isFetch && !cached && 'isMissionPlanning' in payload && payload.isMissionPlanning === true;

    started = started.filter(({ task }) => task.isRunning());
    const overtaken = started.filter((older) => !onlyLooksUp || older.type === type);
    // The draft still needs the jurisdiction that an overtaken look-up would have given it.
    const setsDraftJurisdiction =
      onlyLooksUp || plan !== null || (!isFetch && overtaken.some(({ run }) => run.setsDraftJurisdiction));
    // A plan asks for its own.
    const refetchesNotices = type === refreshAirspaceCheckQuery.type || (isFetch && !payload.isMissionPlanning);
    const run = { ...payload, plan, queryFeatures, cached, onlyLooksUp, setsDraftJurisdiction, refetchesNotices };
    started.push({ type, run, task: yield* fork(whileLoading, run) });
    for (const { task } of overtaken) yield* cancel(task);
  }
}
