import { call, put, select } from 'typed-redux-saga';
import { fetchJurisdiction } from '@/api/missionPlanning';
import { CustomErrorName } from '@/core/constants/errorNames';
import { AerowyndError } from '@/core/errors';
import { updateAirspaceCheckExternalParams, updateAirspaceJurisdiction } from '@/features/airspace/actions';
import { getAirspaceCheckExternalParams } from '@/features/airspace/selectors';
import type { AirspaceJurisdiction } from '@/features/airspace/types';
import { getLocationGeometryCenter } from '@/features/map/rules/centres';
import { isValidPosition } from '@/features/map/rules/circles';
import { isFlightAreaFeature } from '@/features/map/rules/locationFeatures';
import type { MapFeature } from '@/features/map/types';
import { toPlanId } from '@/features/missions/rules/moves';
import { getPresentId } from '@/features/missions/selectors/results';
import { callPlatform } from '@/store/sagas/callPlatform';
import { type missionPlanningFetchJurisdiction, updateDraftJurisdiction } from '../../actions/draft';
import { getNewMissionDetails } from '../../selectors';
import { getIsOpenPlan } from '../opening/openPlans';

const findQueryPoint = (features: MapFeature[]) =>
  getLocationGeometryCenter(features.find(isFlightAreaFeature)?.geometry) ??
  features.flatMap(({ geometry }) => (geometry?.type === 'Point' ? [geometry.coordinates] : []))[0];

/** Stores the jurisdiction. Drops the airspace checker's token, unless `keepsToken` is set and the checker stays. */
export function* storeJurisdiction(jurisdiction: AirspaceJurisdiction, keepsToken = false) {
  const url = jurisdiction.airspaceCheckerUrl ?? null;
  yield* put(updateDraftJurisdiction(jurisdiction.identifier));
  yield* put(updateAirspaceJurisdiction(jurisdiction));
  if (keepsToken && url && url === (yield* select(getAirspaceCheckExternalParams))?.url) return;
  yield* put(updateAirspaceCheckExternalParams({ url, token: null, timestamp: null }));
}

export function* doMissionPlanningFetchJurisdiction({ payload }: ReturnType<typeof missionPlanningFetchJurisdiction>) {
  const point = findQueryPoint(payload.features);
  if (!isValidPosition(point)) throw new AerowyndError(CustomErrorName.INVALID_COORDINATES);
  const planId = toPlanId(yield* select(getNewMissionDetails)) ?? '';
  const jurisdiction = yield* callPlatform((headers) => fetchJurisdiction(point[1], point[0], headers));
  if (!jurisdiction || !(yield* select(getIsOpenPlan, yield* select(getPresentId, planId)))) return;
  if (!jurisdiction.identifier) throw new AerowyndError(CustomErrorName.INVALID_JURISDICTION);
  yield* call(storeJurisdiction, jurisdiction, true);
}
