import type { Task } from 'redux-saga';
import { call, cancel, fork, put, race, select, take } from 'typed-redux-saga';
import { sessionPart } from '@/core/session';
import { startAirspaceCheckLoading, stopAirspaceCheckLoading } from '@/features/asyncState/actions';
import { updateMapRenderKey } from '@/features/map/actions';
import type { MapFeature } from '@/features/map/types';
import type { RootState } from '@/store/rootState';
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
import { doAirspaceChecker, type Purpose, type Run } from './doAirspaceChecker';

const REQUESTS = [fetchJurisdiction, refreshAirspaceCheckQuery, initiateAirspaceCheck];
type Request = ReturnType<(typeof REQUESTS)[number]>;

const underWay = sessionPart(() => ({ runs: 0 }));

/** Runs a check with the loading flag set. If several runs overlap, the last one to end clears the flag. */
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
    // A look-up may have begun by now.
    if (count.runs === 0) yield* put(stopAirspaceCheckLoading());
    yield* put(updateMapRenderKey());
  }
}

const getKnownJurisdiction = (state: RootState, queryFeatures: MapFeature[]) => {
  const current = getCurrentCachedJurisdiction(state);
  // The stored record may belong to a draft in another jurisdiction. Then a look-up has to bring back the right one.
  if (getAirspaceJurisdiction(state)?.identifier !== current?.jurisdiction) return undefined;
  return coversCheckpoint(current, findCheckPlace(queryFeatures).checkpoint) ? current : undefined;
};

const getPurpose = (request: Request, isJurisdictionKnown: boolean): Purpose => {
  if (initiateAirspaceCheck.match(request)) return 'plan';
  if (!fetchJurisdiction.match(request) || !request.payload.isMissionPlanning) return 'map';
  return isJurisdictionKnown ? 'mission' : 'jurisdiction';
};

/** Starts each run and cancels the earlier ones, as their verdicts would appear next to the new conditions. */
export function* watchChecks() {
  let started: { type: string; run: Run; task: Task }[] = [];
  while (true) {
    const request = yield* take<Request>(REQUESTS);
    const cached = yield* select(getKnownJurisdiction, request.payload.queryFeatures);
    const purpose = getPurpose(request, cached !== undefined);
    const plan = purpose === 'plan' ? yield* select(getPlannedCheck) : null;

    const running = started.filter(({ task }) => task.isRunning());
    // A look-up brings no verdict, so it cancels only runs of its own action.
    const replaced = purpose === 'jurisdiction' ? running.filter(({ type }) => type === request.type) : running;
    // A refresh repeats the run that it replaces.
    const isForDraft =
      refreshAirspaceCheckQuery.match(request) && replaced.some(({ run }) => run.setsDraftJurisdiction);
    const setsDraftJurisdiction = purpose === 'jurisdiction' || purpose === 'plan' || isForDraft;
    const run = { ...request.payload, purpose, plan, cached, setsDraftJurisdiction };
    // The new run starts before the old ones end, so that the loading flag stays set.
    started = [...running, { type: request.type, run, task: yield* fork(whileLoading, run) }];
    for (const { task } of replaced) yield* cancel(task);
  }
}
