import { call, delay, race, type SagaGenerator } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { fetchOrganisations } from '@/api/missions';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import type { Organisation } from '../../types';

export function* doFetchOrganisations(
  headers: RequestHeaders,
): SagaGenerator<{ success?: Organisation[]; timeout?: true }> {
  return yield* race({ success: call(fetchOrganisations, headers), timeout: delay(API_REQUEST_TIMEOUT) });
}
