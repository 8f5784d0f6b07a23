import { call, delay, race, type SagaGenerator } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { fetchOrganisations } from '@/api/missions';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { completeOrganisation } from '../../rules/completeOrganisation';
import type { Organisation } from '../../types';

export function* doFetchOrganisations(
  headers: RequestHeaders,
): SagaGenerator<{ success?: Organisation[]; timeout?: true }> {
  const { success, timeout } = yield* race({
    success: call(fetchOrganisations, headers),
    timeout: delay(API_REQUEST_TIMEOUT),
  });
  return { success: success ? success.map(completeOrganisation) : undefined, timeout };
}
