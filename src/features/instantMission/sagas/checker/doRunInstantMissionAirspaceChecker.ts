import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { storeCurrentLocation, storeCurrentLocationFromOtherSource } from '@/features/device/actions';
import { setupLocationListener } from '@/features/device/sagas/setupLocationListener';
import { getNetworkConnected } from '@/features/device/selectors';
import type { LngLat } from '@/features/map/types';
import { changeOrganisation } from '@/features/missions/actions/list';
import type { RootState } from '@/store/rootState';
import {
  instantMissionStopAirspaceChecker,
  refreshInstantMissionAirspaceCheck,
  updateInstantMissionDetailsError,
} from '../../actions';
import { isCheckedAt, moveCentre } from '../../rules/instantCheck';
import {
  getInstantMissionAirspaceCheckParameters,
  getInstantMissionError,
  getInstantMissionWorkflow,
} from '../../selectors';
import { tryInstantMissionAirspaceCheck } from './tryInstantMissionAirspaceCheck';

/** Milliseconds from the end of one check to the next. */
const PERIOD = 60_000;
/** Milliseconds between checks once the device has left the area of the last one. */
const PERIOD_ELSEWHERE = 10_000;

const isWishOfUser = (action: unknown): boolean =>
  refreshInstantMissionAirspaceCheck.match(action) && !action.payload?.isBackground;

/** Waits until something that a check needs, and that was missing, is there. */
function* awaitArrival(getIsThere: (state: RootState) => unknown) {
  for (const isThere of [true, false]) while (Boolean(yield* select(getIsThere)) === isThere) yield* take('*');
  return true;
}

function* follow(positions: ReturnType<typeof setupLocationListener>) {
  let centre: LngLat | undefined;
  let isDue = true;
  let isBackground = true;
  let lastCheck = Date.now();
  while (true) {
    if (centre && isDue) {
      // When the connection returns, the check starts again: the old request may hang for a minute.
      const { isStored } = yield* race({
        isStored: call(tryInstantMissionAirspaceCheck, centre, isBackground),
        returned: call(awaitArrival, getNetworkConnected),
      });
      isDue = !isStored;
      if (isDue) continue;
      isBackground = true;
      lastCheck = Date.now();
    }
    // Never wait longer than one period, even if the clock has been set back since the last check.
    const isElsewhere = centre && !isCheckedAt(centre, yield* select(getInstantMissionAirspaceCheckParameters));
    const period = isElsewhere ? PERIOD_ELSEWHERE : PERIOD;
    const left = Math.min(period, Math.max(0, lastCheck + period - Date.now()));
    const { own, other, asked, returned, arrived, elapsed } = yield* race({
      own: take(positions),
      other: take(storeCurrentLocationFromOtherSource),
      asked: take([refreshInstantMissionAirspaceCheck.type, changeOrganisation.type]),
      returned: call(awaitArrival, getNetworkConnected),
      // After a sign-in, the position is often known before the workflow.
      arrived: call(awaitArrival, getInstantMissionWorkflow),
      elapsed: isDue ? take(() => false) : delay(left),
    });
    if (asked || returned || arrived || elapsed) isDue = true;
    if (isWishOfUser(asked)) isBackground = false;
    else if (other) centre = moveCentre(centre, other.payload.geoPositionFromOtherSource?.coords);
    else if (storeCurrentLocation.match(own)) centre = moveCentre(centre, own.payload.coordinates);
  }
}

const CHECKER_FAILED = 'Error performing background airspace checks.';

/** Checks the airspace at the device's position each minute until it is stopped, which also ends a check under way. */
export function* doRunInstantMissionAirspaceChecker() {
  let positions: ReturnType<typeof setupLocationListener> | undefined;
  // Any other message stays until the crew has closed it, such as that a take-off was refused.
  if ((yield* select(getInstantMissionError)) === CHECKER_FAILED) yield* put(updateInstantMissionDetailsError(null));
  try {
    positions = yield* call(setupLocationListener);
    yield* race([take(instantMissionStopAirspaceChecker), call(follow, positions)]);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doRunInstantMissionAirspaceChecker');
    yield* put(updateInstantMissionDetailsError(CHECKER_FAILED));
  } finally {
    positions?.close();
  }
}
