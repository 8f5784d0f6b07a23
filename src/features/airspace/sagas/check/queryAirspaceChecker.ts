import { isEqual } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { postAirspaceCheck, postCustomAirspaceCheck } from '@/api/airspace';
import type { CheckerHeaders } from '@/api/checkerTokens';
import { logException } from '@/core/logging';
import { updateTimezone } from '@/features/planMission/actions/draft';
import { getAirspaceState, type RootState } from '@/store/rootState';
import { callServer } from '@/store/sagas/callServer';
import { updateAirspaceCheckResult, updateCheckpointTimezone } from '../../actions';
import { getCheckKey } from '../../rules/check';
import { getPlannedCheck } from '../../selectors';
import type { AirspaceCheckCommand, PlannedCheck } from '../../types';

const getStoredKey = (state: RootState) => getCheckKey(getAirspaceState(state));

/** Sends the check and stores the reply, unless the place or a condition was changed meanwhile. */
export function* queryAirspaceChecker(
  command: AirspaceCheckCommand,
  headers: CheckerHeaders,
  url: string | null | undefined,
  plan: PlannedCheck | null,
) {
  try {
    const asked = yield* select(getStoredKey);
    const result = yield* callServer(() =>
      url ? postCustomAirspaceCheck(command, url, headers) : postAirspaceCheck(command, headers),
    );
    if (!result || asked !== (yield* select(getStoredKey))) return undefined;
    // If the plan has changed meanwhile, this result is not its verdict.
    const isOfPlan = plan !== null && isEqual(plan, yield* select(getPlannedCheck));
    yield* put(updateAirspaceCheckResult(result, isOfPlan ? plan : null));
    if (result.timeZone) {
      yield* put(updateCheckpointTimezone(result.timeZone));
      if (isOfPlan) yield* put(updateTimezone(result.timeZone));
    }
    return result;
  } catch (failure) {
    const endpoint = url ? 'postCustomAirspaceCheck' : 'postAirspaceCheck';
    yield* call(logException, failure, `SAGA:queryAirspaceChecker-${endpoint}`);
    throw failure;
  }
}
