import { call, cancel, fork, join, race, type SagaGenerator, take } from 'typed-redux-saga';
import { fetchMissionPlanningDetails } from '@/features/planMission/actions/organisation';
import { USER_LEAVES } from '@/store/sagas/withLogoutRace';
import { doFetchMissionPlanningDetails } from './doFetchMissionPlanningDetails';

type Request = ReturnType<typeof fetchMissionPlanningDetails>;

/** Runs one sweep. Returns the next request if any have arrived since; one that the user has made takes precedence. */
function* serve(request: Request): SagaGenerator<Request | undefined> {
  const run = yield* fork(doFetchMissionPlanningDetails, request);
  let pending: Request | undefined;
  while (true) {
    const { next, userLeft } = yield* race({
      done: join(run),
      next: take(fetchMissionPlanningDetails),
      userLeft: take(USER_LEAVES),
    });
    if (userLeft) {
      yield* cancel(run);
      return undefined;
    }
    if (!next) return pending;
    if (!pending?.payload.manual) pending = next;
  }
}

/** Runs only one sweep at a time, however many are requested. */
export function* watchPlanningSweeps() {
  let request: Request | undefined;
  while (true) request = yield* call(serve, request ?? (yield* take(fetchMissionPlanningDetails)));
}
