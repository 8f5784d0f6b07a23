import { call, cancel, fork, join, race, type SagaGenerator, take } from 'typed-redux-saga';
import { fetchMissionPlanningDetails } from '@/features/planMission/actions/organisation';
import { USER_LEAVES } from '@/store/sagas/withLogoutRace';
import { doFetchMissionPlanningDetails } from './doFetchMissionPlanningDetails';

type Request = ReturnType<typeof fetchMissionPlanningDetails>;

/** Gives the one request that stands for all that came meanwhile; what the user asked for goes before the rest. */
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

/** One sweep at a time, however many ask for it. */
export function* watchPlanningSweeps() {
  let request: Request | undefined;
  while (true) request = yield* call(serve, request ?? (yield* take(fetchMissionPlanningDetails)));
}
