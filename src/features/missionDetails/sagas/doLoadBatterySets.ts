import { delay, put, select } from 'typed-redux-saga';
import { LOADING_DELAY } from '@/core/constants/requests';
import { startMissionDetailsLoadingBatterySets } from '@/features/asyncState/actions';
import { updateAdditionalDataMissionBatterySets } from '@/features/missions/actions/list';
import { getOrgOfflineBatterySets } from '@/features/offlineMode/selectors';
import { getOrgBatterySets } from '@/features/organisations/selectors';
import type { fetchBatterySets } from '../actions/screen';

export function* doLoadBatterySets({ payload: { missionId } }: ReturnType<typeof fetchBatterySets>) {
  yield* put(startMissionDetailsLoadingBatterySets());
  const planned = yield* select(getOrgBatterySets);
  const batterySets = planned.length > 0 ? planned : yield* select(getOrgOfflineBatterySets);
  yield* put(updateAdditionalDataMissionBatterySets(missionId, batterySets));
  yield* delay(LOADING_DELAY);
}
