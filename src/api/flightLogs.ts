import { BASE_URL } from '@/core/config';
import type { BulkFlightLogList, FlightLog, FlightLogPlace, PreSyncCheckReply } from '@/features/flightLogs/types';
import { toTheSecond } from '@/features/missions/rules/instants';
import { uploadFile } from './fileTransfers';
import type { RequestHeaders } from './headers';
import { sendList } from './send';

const FLIGHT_LOGS = `${BASE_URL}/mobileapi/flightLogs`;

export const flightLogUrlOf = (
  { name, lastModified, ...device }: Pick<FlightLog, 'name' | 'lastModified' | 'deviceIdentifier' | 'deviceName'>,
  { organisationId, missionId, flightId }: FlightLogPlace,
) => {
  const query = Object.entries({
    fileName: name,
    collectionTime: lastModified && toTheSecond(lastModified),
    deviceIdentifier: device.deviceIdentifier,
    deviceName: device.deviceName,
    organisationId,
    missionId,
    flightId,
  }).flatMap(([key, value]) => (value ? `${key}=${encodeURIComponent(value)}` : []));
  return `${FLIGHT_LOGS}?${query.join('&')}`;
};

/** Asks which of the files the organisation holds already. The reply may be empty. */
export const doingPreSyncCheck = (data: Pick<BulkFlightLogList, 'organisationId' | 'files'>, headers: RequestHeaders) =>
  sendList<PreSyncCheckReply[number]>('doingPreSyncCheck', {
    method: 'POST',
    url: `${FLIGHT_LOGS}/preSyncCheck`,
    data,
    headers,
  });

/** Uploads a log. Only the status 204 counts as success. The caller reports a failure. */
export const uploadingFlightLog = (path: string, url: string, contentType: string, headers: RequestHeaders) =>
  uploadFile<never>({ url, path, contentType, headers }, () => false);
