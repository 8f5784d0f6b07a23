import { call, delay, race, type SagaGenerator } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { fetchSpecificMissions } from '@/api/missions';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import type { MissionsReply } from './doFetchMissions';

export function* doFetchSpecificMissions(
  headers: RequestHeaders,
  params: { missionId: number[] },
): SagaGenerator<MissionsReply> {
  return yield* race({ success: call(fetchSpecificMissions, headers, params), timeout: delay(API_REQUEST_TIMEOUT) });
}
