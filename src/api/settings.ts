import { BASE_URL, ReadableVersionWithPlatform } from '@/core/config';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import type { OrvaneRelease, OrvaneStatusResponse } from '@/features/settings/types';
import { apiClient } from './client';
import type { RequestHeaders } from './headers';
import { send } from './send';

const statusUrl = `${BASE_URL}/publicapi/status`;

export const getOrvaneStatus = (headers: RequestHeaders) =>
  send<OrvaneStatusResponse>('fetchOrvaneStatus', { url: statusUrl, headers });

/** The server's current time, also while nobody is signed in. A failure is not reported. */
export const getServerTime = async (): Promise<string> =>
  (await apiClient.get<OrvaneStatusResponse>(statusUrl)).data.timestamp;

export const getOrvaneRelease = (headers: RequestHeaders) =>
  send<OrvaneRelease[]>('fetchOrvaneRelease', { url: `${BASE_URL}/publicapi/orvaneReleases`, headers });

/** Sends a debug report, also while nobody is signed in. */
export const uploadingStoreState = (state: object, organisationId: number | string, email: string) =>
  send('uploadingStoreState', {
    method: 'PUT',
    url: `${BASE_URL}/mobileapi/debug/organisation-${organisationId}/${nowToTheSecond()}`,
    data: state,
    headers: {
      'Content-Type': 'application/json',
      'x-ms-meta-email': email,
      'x-ms-meta-organisation': organisationId,
      'x-ms-meta-client': ReadableVersionWithPlatform,
    },
  });
