import { call, delay, put, select } from 'typed-redux-saga';
import { LOADING_DELAY } from '@/core/constants/requests';
import { startMissionDetailsLoadingBatterySets } from '@/features/asyncState/actions';
import { updateAdditionalDataMissionBatterySets } from '@/features/missions/actions/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { MissionId } from '@/features/missions/types';
import { getOrgOfflineBatterySets } from '@/features/offlineMode/selectors';
import { getOrgBatterySets } from '@/features/organisations/selectors';
import type { fetchBatterySets } from '../actions/screen';

function* offerBatterySets(missionId: MissionId) {
  const planned = yield* select(getOrgBatterySets);
  const batterySets = planned.length > 0 ? planned : yield* select(getOrgOfflineBatterySets);
  yield* put(updateAdditionalDataMissionBatterySets(missionId, batterySets));
}

/** Runs when an organisation's battery sets arrive. After a sign-in, a mission may have been opened before that. */
export function* renewBatterySets() {
  const missionId = yield* select(getCurrentMissionId);
  if (missionId !== null) yield* call(offerBatterySets, missionId);
}

export function* doLoadBatterySets({ payload: { missionId } }: ReturnType<typeof fetchBatterySets>) {
  yield* put(startMissionDetailsLoadingBatterySets());
  yield* call(offerBatterySets, missionId);
  yield* delay(LOADING_DELAY);
}
