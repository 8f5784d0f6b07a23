import { call, put, select } from 'typed-redux-saga';
import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import { logException } from '@/core/logging';
import {
  startMissionDetailsFetchNoticeLoading,
  stopMissionDetailsFetchNoticeLoading,
} from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { buildNoticeSearchArea } from '@/features/map/rules/geometry';
import { getIsForInstantMission, getSelectedOrg } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { upsertLotams } from '@/features/notices/actions';
import { matchesLotamCriteria } from '@/features/notices/rules/matching';
import { doCallNoticeApi } from '@/features/notices/sagas/doCallNoticeApi';
import { Audience } from '@/features/notices/types';
import { getHasRunningMission } from '@/navigation/service/routeSelectors';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { isOfACheck } from '../rules/check';
import { getInstantMissionAirspaceCheckParameters } from '../selectors';
import type { InstantAirspaceCheckParameters } from '../types';
import { askForGpsFix } from './conditions';

function* fetchNotices(organisationId: number, { startTime, duration, flightArea }: InstantAirspaceCheckParameters) {
  const start = new Date(startTime).toISOString();
  const end = new Date(Date.parse(start) + (duration ?? SECONDS_IN_AN_HOUR) * 1000).toISOString();
  const notices = yield* call(doCallNoticeApi, {
    organisationId,
    ...buildNoticeSearchArea(flightArea),
    time: { start, end },
  });
  if (!notices?.length) return;
  const searchGeometries = flightArea ? [flightArea] : [];
  const criteria = { startTime: start, endTime: end, audience: Audience.FLIGHT_OPERATIONS, searchGeometries };
  const lotams = notices.filter((notice) => matchesLotamCriteria(notice, criteria));
  yield* put(upsertLotams(lotams, organisationId));
}

/** Stores the notices of the area and the hour that were checked last, as long as no instant mission runs. */
export const doHandleFetchNoticesInstantMission = withLogoutRace(function* () {
  const parameters = yield* select(getInstantMissionAirspaceCheckParameters);
  if (!isOfACheck(parameters)) {
    // The end of a standard mission comes here too, and the message would wait for the instant screen.
    if ((yield* select(getIsForInstantMission)) && !(yield* select(getHasRunningMission))) yield* call(askForGpsFix);
    return;
  }
  const organisationId = yield* select(getSelectedOrg);
  if (typeof organisationId !== 'number') return;
  if (!(yield* select(getNetworkConnected)) || (yield* select(getInstantMissionResult))) return;
  try {
    yield* put(startMissionDetailsFetchNoticeLoading());
    yield* call(fetchNotices, organisationId, parameters);
  } catch (failure) {
    yield* call(logException, failure, 'doHandleFetchNoticesInstantMission');
  } finally {
    yield* put(stopMissionDetailsFetchNoticeLoading());
  }
});
