import { call, delay, put, select } from 'typed-redux-saga';
import { LOADING_DELAY } from '@/core/constants/requests';
import { logException } from '@/core/logging';
import {
  startMissionDetailsFetchNoticeLoading,
  stopMissionDetailsFetchNoticeLoading,
} from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { storeNoticeAnswer } from '@/features/planMission/actions/gate';
import { isLateAnswer } from '@/features/planMission/rules/form/questions';
import { getAnsweredQuestions } from '@/features/planMission/selectors';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { upsertLotams } from '../actions';
import { asUnacknowledged } from '../rules/entries';
import { getPlannedNoticeCriteria } from '../selectors';
import { Audience } from '../types';
import { doCallNoticeApi } from './doCallNoticeApi';
import { dropWithdrawnNotices } from './dropWithdrawnNotices';

/** Fetches the notices for the area and the time of the open plan. */
export const doHandleFetchNotices = withLogoutRace(function* () {
  if (!(yield* select(getNetworkConnected))) {
    yield* delay(LOADING_DELAY);
    return;
  }
  try {
    yield* put(startMissionDetailsFetchNoticeLoading());
    const criteria = yield* select(getPlannedNoticeCriteria);
    if (!criteria) return;
    const notices = yield* call(doCallNoticeApi, criteria);
    if (!notices) return;
    const lotams = notices.filter(({ audience }) => audience === Audience.FLIGHT_OPERATIONS);
    yield* put(upsertLotams(lotams.map(asUnacknowledged), criteria.organisationId));
    const asked = { notices: yield* select(getPlannedNoticeCriteria) };
    const held = yield* select(getAnsweredQuestions);
    if (!isLateAnswer({ notices: criteria }, { asked, held })) yield* put(storeNoticeAnswer(criteria));
    yield* call(dropWithdrawnNotices, criteria, lotams);
  } catch (failure) {
    yield* call(logException, failure, 'doHandleFetchNotices');
  } finally {
    yield* put(stopMissionDetailsFetchNoticeLoading());
  }
});
