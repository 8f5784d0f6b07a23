import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import {
  startMissionDetailsFetchNoticeLoading,
  stopMissionDetailsFetchNoticeLoading,
} from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { getIsForInstantMission } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { upsertLotams } from '@/features/notices/actions';
import { matchesLotamCriteria, toLotamCriteria } from '@/features/notices/rules/matching';
import { doCallNoticeApi } from '@/features/notices/sagas/doCallNoticeApi';
import { dropWithdrawnNotices } from '@/features/notices/sagas/dropWithdrawnNotices';
import { getInstantNoticeCriteria } from '@/features/notices/selectors';
import type { NoticeCriteria } from '@/features/notices/types';
import { storeNoticeAnswer } from '@/features/planMission/actions/gate';
import { getHasRunningMission } from '@/navigation/service/routeSelectors';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { isOfACheck } from '../rules/instantCheck';
import { getInstantMissionAirspaceCheckParameters } from '../selectors';
import { askForGpsFix } from './offlineConditions';

function* fetchNotices(criteria: NoticeCriteria) {
  const { organisationId } = criteria;
  const notices = yield* call(doCallNoticeApi, criteria);
  if (!notices) return;
  const wanted = toLotamCriteria(criteria);
  const lotams = notices.filter((notice) => matchesLotamCriteria(notice, wanted));
  yield* put(upsertLotams(lotams, organisationId));
  yield* put(storeNoticeAnswer(criteria));
  yield* call(dropWithdrawnNotices, criteria, lotams);
}

/** Fetches the notices for the area and the hour of the last airspace check, unless an instant mission is running. */
export const doHandleFetchNoticesInstantMission = withLogoutRace(function* () {
  if (!isOfACheck(yield* select(getInstantMissionAirspaceCheckParameters))) {
    // This also runs when a standard mission ends, and the message is only for the instant mission's screen.
    if ((yield* select(getIsForInstantMission)) && !(yield* select(getHasRunningMission))) yield* call(askForGpsFix);
    return;
  }
  const criteria = yield* select(getInstantNoticeCriteria);
  if (!criteria || !(yield* select(getNetworkConnected)) || (yield* select(getInstantMissionResult))) return;
  try {
    yield* put(startMissionDetailsFetchNoticeLoading());
    yield* call(fetchNotices, criteria);
  } catch (failure) {
    yield* call(logException, failure, 'doHandleFetchNoticesInstantMission');
  } finally {
    yield* put(stopMissionDetailsFetchNoticeLoading());
  }
});
