import { call, delay, race, type SagaGenerator } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { fetchMissions } from '@/api/missions';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import type { DisplayableMission } from '@/features/missions/types';

/** The server's list, or `timeout` if it took too long. */
export type MissionsReply = { success?: DisplayableMission[]; timeout?: true };

export function* doFetchMissions(headers: RequestHeaders): SagaGenerator<MissionsReply> {
  return yield* race({ success: call(fetchMissions, headers), timeout: delay(API_REQUEST_TIMEOUT) });
}
