import { call, put, select } from 'typed-redux-saga';
import { normalizeError } from '@/core/errors';
import { isDeviceCurrentlyOnline } from '@/core/network';
import { getOrgList } from '@/features/missions/selectors/list';
import {
  setMissionPlanningOrgStatus,
  setMissionPlanningOrgStatuses,
} from '@/features/planMission/actions/organisation';

export function* flagAllOrgsAsFailedSync(failure: unknown) {
  if ((yield* select(getOrgList)).length === 0) return;
  const error = normalizeError(failure);
  const isOnline = yield* call(isDeviceCurrentlyOnline);
  const statuses = (yield* select(getOrgList)).map(({ id }) =>
    setMissionPlanningOrgStatus(id, 'error', error, null, null, !isOnline),
  );
  yield* put(setMissionPlanningOrgStatuses(statuses));
}
