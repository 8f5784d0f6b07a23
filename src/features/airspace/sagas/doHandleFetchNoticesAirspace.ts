import { compact, isEqual } from 'es-toolkit';
import type { Geometry } from 'geojson';
import { call, delay, put, select } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import {
  startAirspaceCheckFetchNoticeLoading,
  stopAirspaceCheckFetchNoticeLoading,
} from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { buildNoticeSearchArea } from '@/features/map/rules/geometry';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { upsertLotams } from '@/features/notices/actions';
import { boxAround } from '@/features/notices/rules/visibleArea';
import { doCallNoticeApi } from '@/features/notices/sagas/doCallNoticeApi';
import { Audience } from '@/features/notices/types';
import { userWorker } from '@/store/sagas/userWorker';
import { type initiateFetchNoticeAirspace, updateMissedNoticeArea } from '../actions';
import { getNoticeWindow } from '../rules/window';
import { getAirspaceCheckParameters, getLacksCheckedNotices, getMissedNoticeArea } from '../selectors';

function* fetchNotices(bounds: Geometry, checked?: Geometry) {
  yield* put(startAirspaceCheckFetchNoticeLoading());
  yield* delay(1);
  const organisationId = yield* select(getSelectedOrg);
  if (typeof organisationId !== 'number') return;
  if (checked) yield* put(updateMissedNoticeArea(checked));
  if (!(yield* select(getNetworkConnected))) return;
  const { time, isInForce } = getNoticeWindow(yield* select(getAirspaceCheckParameters));
  const criteria = { organisationId, ...buildNoticeSearchArea(boxAround(compact([bounds, checked]))), time };
  // A check shows its verdict only after this search, so the search has a time limit.
  const notices = yield* call(doCallNoticeApi, criteria, PATIENCE);
  if (!notices) return;
  const lotams = notices.filter(({ audience }) => audience === Audience.FLIGHT_OPERATIONS);
  yield* put(upsertLotams(lotams.filter(isInForce), organisationId));
  // A newer check may have started its own search.
  if (checked && isEqual(checked, yield* select(getMissedNoticeArea))) yield* put(updateMissedNoticeArea());
}

/** Fetches the LOTAMs of the visible map and of the checked area, for the time of the check. */
export const doHandleFetchNoticesAirspace = userWorker(
  { doHandleFetchNoticesAirspace: fetchNotices },
  { done: stopAirspaceCheckFetchNoticeLoading() },
);

export function* doInitFetchNoticesAirspace({ payload }: ReturnType<typeof initiateFetchNoticeAirspace>) {
  // If the search for the last check has failed, its area is searched again with the next view of the map.
  const missed = (yield* select(getLacksCheckedNotices)) ? yield* select(getMissedNoticeArea) : undefined;
  yield* call(doHandleFetchNoticesAirspace, payload.boundsGeometry, missed);
}
