import { isPlainObject, isString } from 'es-toolkit';
import { BASE_URL } from '@/core/config';
import { Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';
import { noteSession } from '@/core/tokens';
import type { AirspaceCheckCommand, AirspaceCheckResult, Validity } from '@/features/airspace/types';
import type { MissionId, MissionLocation } from '@/features/missions/types';
import type { EnhancedNotification, ServerJurisdictionNotification } from '@/features/notifications/types';
import { type CheckerHeaders, getCheckerHeaders, readCheckerToken, storeCheckerToken } from './checkerTokens';
import { getRequestHeaders, type RequestHeaders } from './headers';
import { isRecordWith, orEmpty } from './replies';
import { send } from './send';

const AIRSPACE_URL = `${BASE_URL}/mobileapi/airspace`;

/** The datasets by group and then by identifier. */
type ValidDatasets = { datasets?: Record<string, Record<string, string> | null> | null };

export const fetchValidDatasets = (headers: RequestHeaders, time: string) =>
  send<ValidDatasets>(
    'fetchValidDatasets',
    { url: `${AIRSPACE_URL}/validDatasets?dateTime=${time}`, headers },
    { isReply: isPlainObject },
  );

export const fetchJurisdictionNotifications = (jurisdictionCode: string, time: string, headers: RequestHeaders) =>
  send<EnhancedNotification<ServerJurisdictionNotification>>(
    'fetchJurisdictionNotifications',
    {
      url: `${AIRSPACE_URL}/notifications?jurisdictionCode=${encodeURIComponent(jurisdictionCode)}&time=${time}`,
      headers,
    },
    { isReply: isRecordWith({ jurisdictionCode: isString, notifications: orEmpty(Array.isArray) }) },
  );

// ---- the check

type CheckReply = AirspaceCheckResult | null | undefined;

const withoutStrays = (result: CheckReply): CheckReply =>
  result
    ? {
        ...result,
        ruleOutcomes: result.ruleOutcomes?.filter(isPlainObject),
        announcementList: result.announcementList?.filter(isString),
      }
    : undefined;

/** Returns undefined for an empty reply, and fails for any other reply without a verdict. */
const check = (
  name: string,
  url: string,
  data: AirspaceCheckCommand,
  headers: CheckerHeaders,
  isBackground?: boolean,
) =>
  send<CheckReply>(
    name,
    { method: 'POST', url, data, headers },
    { isReply: orEmpty(isRecordWith({ flightStatus: isString })), read: withoutStrays, isBackground },
  );

export const postAirspaceCheck = (command: AirspaceCheckCommand, headers: CheckerHeaders, isBackground?: boolean) =>
  check('postAirspaceCheck', `${AIRSPACE_URL}/check`, command, headers, isBackground);

export const postCustomAirspaceCheck = (command: AirspaceCheckCommand, checkerUrl: string, headers: CheckerHeaders) =>
  check('postCustomAirspaceCheck', `${checkerUrl}/checker`, command, headers);

// ---- a jurisdiction's own checker

export type TokenReply = { accessToken: string };

const postToken = (name: string, query: string, headers: RequestHeaders) =>
  send<TokenReply>(
    name,
    { method: 'POST', url: `${AIRSPACE_URL}/token${query}`, headers },
    { isReply: isRecordWith({ accessToken: (token) => isString(token) && token !== '' }) },
  );

export const postExternalAirspaceAccessToken = (headers: RequestHeaders) =>
  postToken('postExternalAirspaceAccessToken', '', headers);

export const postExternalAirspaceAuthorisationToken = (missionId: number, headers: RequestHeaders) =>
  postToken('postExternalAirspaceAuthorisationToken', `?missionId=${missionId}`, headers);

export type OperationSummary = { validity: Validity | 'FAIL' };

export const fetchExternalAirspaceAuthorisationOperationSummary = (
  headers: CheckerHeaders,
  kind: string,
  checkerUrl: string,
) =>
  send<OperationSummary>(
    'fetchExternalAirspaceAuthorisationOperationSummary',
    { url: `${checkerUrl}/authorisations/${encodeURIComponent(kind)}/operation/summary`, headers },
    { isReply: isRecordWith({ validity: isString }) },
  );

const getMissionToken = async (missionId: number) => {
  const session = noteSession();
  const headers = await getRequestHeaders();
  const { token, isDue } = await readCheckerToken(missionId);
  if (!isDue) return token;
  const { accessToken } = await postExternalAirspaceAuthorisationToken(missionId, headers);
  await storeCheckerToken(missionId, accessToken, session);
  return accessToken;
};

/** The state of a saved mission's automated authorisation; undefined if its jurisdiction has no checker of its own. */
export const getExternalAirspaceAuthorizationOperationSummary = async (
  mission?: { id: MissionId; location?: Pick<MissionLocation, 'airspaceJurisdiction'> | null } | null,
  result?: Pick<AirspaceCheckResult, 'availableAutomatedAuthorisationList'> | null,
): Promise<OperationSummary | undefined> => {
  const checkerUrl = mission?.location?.airspaceJurisdiction?.airspaceCheckerUrl;
  if (typeof mission?.id !== 'number' || !checkerUrl) return undefined;
  try {
    const headers = await getCheckerHeaders(await getMissionToken(mission.id));
    const kind = result?.availableAutomatedAuthorisationList?.[0];
    // A kind that consists of dots would lead to another folder of the address, even if it was escaped.
    if (kind && !/^\.+$/.test(kind))
      return await fetchExternalAirspaceAuthorisationOperationSummary(headers, kind, checkerUrl);
    logMessage('getExternalAirspaceAuthorizationOperationSummary has no authorisationType', Severity.Error);
  } catch (failure) {
    logException(failure, 'error in getExternalAirspaceAuthorizationOperationSummary');
  }
  return { validity: 'FAIL' };
};
