import type { AxiosRequestConfig } from 'axios';
import { BASE_URL } from '@/core/config';
import type { AirspaceJurisdiction } from '@/features/airspace/types';
import type { DraftInstantMissionCreateCommand } from '@/features/instantMission/types';
import type { MapServicePlaces } from '@/features/map/types';
import type { WireFormResponsesByStep } from '@/features/missionSync/types';
import type { DisplayableMission, MissionLocation } from '@/features/missions/types';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import type {
  BatterySet,
  DraftMissionUpdateCommand,
  MissionPlanningDetails,
  SubmitMissionApprovalCommand,
} from '@/features/planMission/types';
import type { RequestHeaders } from './headers';
import { isMission, isRecordWith, orEmpty, type ReplyCheck } from './replies';
import { send, sendList } from './send';

const PLANNING_URL = `${BASE_URL}/mobileapi/user/missionPlanning`;

// ---- what planning needs

/** Fetches one entry for each of these organisations; without any, for each of the user's. */
export const fetchMissionPlanningDetails = (headers: RequestHeaders, organisationIds: number[] = []) =>
  sendList<MissionPlanningDetails>('fetchMissionPlanningDetails', {
    url: PLANNING_URL,
    params: { organisationId: organisationIds },
    headers,
  });

export const fetchMissionPlanningWorkflowDocumentation = (workflowIds: number[], headers: RequestHeaders) =>
  sendList<WorkflowRequiredDocumentation>('fetchMissionPlanningWorkflowDocumentation', {
    url: `${PLANNING_URL}/workflows`,
    params: { workflowId: workflowIds },
    headers,
  });

export const fetchJurisdiction = (latitude: number, longitude: number, headers: RequestHeaders) =>
  send<AirspaceJurisdiction>(
    'fetchJurisdiction',
    {
      url: `${PLANNING_URL}/jurisdiction`,
      params: { latitude, longitude },
      headers,
    },
    { isReply: orEmpty(isRecordWith({})) },
  );

export const fetchOrganisationBatterySets = (organisationId: number, headers: RequestHeaders) =>
  sendList<BatterySet>('fetchOrganisationBatterySets', {
    url: `${PLANNING_URL}/batterySets`,
    params: { organisationId },
    headers,
  });

type SavedLocation = Pick<MissionLocation, 'id' | 'derivedFromId' | 'features'> & { name: string };

export const searchForMissionLocations = (name: string, organisationId: number, headers: RequestHeaders) =>
  sendList<SavedLocation>('searchForMissionLocations', {
    url: `${PLANNING_URL}/locations?name=${encodeURIComponent(name)}&organisationId=${organisationId}`,
    headers,
  });

/** Asks the map service; `url` is the whole address. */
export const searchForMapboxLocations = (url: string) => send<MapServicePlaces>('searchForMapboxLocations', { url });

// ---- new missions

type CreateCommand = { mission: object; location: object | null };

const create = (
  name: string,
  kind: '' | '/instant' | '/offline' | '/backup',
  data: CreateCommand | DraftInstantMissionCreateCommand,
  headers: RequestHeaders,
  params?: AxiosRequestConfig['params'],
) =>
  send<DisplayableMission>(
    name,
    { method: 'POST', url: PLANNING_URL + kind, params, data, headers },
    { isReply: isMission },
  );

export const postNewMission = (command: CreateCommand, startMission: boolean, headers: RequestHeaders) =>
  create('postNewMission', '', command, headers, { startMission });

export const postNewInstantMission = (
  command: DraftInstantMissionCreateCommand,
  startMission: boolean,
  headers: RequestHeaders,
) => create('postNewMission', '/instant', command, headers, { startMission });

export const postNewOfflineMission = (command: CreateCommand, headers: RequestHeaders) =>
  create('postNewOfflineMission', '/offline', command, headers);

export const postNewBackupMission = (command: CreateCommand, headers: RequestHeaders) =>
  create('postNewBackupMission', '/backup', command, headers);

// ---- drafts on the server

/** Accepts the reply of a call that only confirms: an empty body or any record. */
const isConfirmation = orEmpty((body) => typeof body === 'object');

/** Sends a change. Without `data` the body is a JSON null. */
const update = <T>(
  name: string,
  path: string,
  headers: RequestHeaders,
  data: object | null = null,
  isReply: ReplyCheck = isConfirmation,
) => send<T>(name, { method: 'PUT', url: `${PLANNING_URL}/${path}`, data, headers }, { isReply });

export const updateMissionPlanning = (
  missionId: number,
  command: DraftMissionUpdateCommand['updatingMissionCommand'],
  headers: RequestHeaders,
) => update<DisplayableMission>('updateMissionPlanning', `${missionId}`, headers, command, isMission);

export const updateMissionPlanningLocation = (
  missionId: number,
  location: DraftMissionUpdateCommand['updatingLocation'],
  headers: RequestHeaders,
) => update<DisplayableMission>('updateMissionPlanningLocation', `${missionId}/location`, headers, location, isMission);

export const updateMissionPlanningDocumentation = (
  missionId: number,
  documentation: { formResponses: WireFormResponsesByStep },
  headers: RequestHeaders,
) => update('updateMissionPlanningDocumentation', `${missionId}/documentation`, headers, documentation);

export const updateMissionPlanningReadyToFly = (missionId: number, headers: RequestHeaders) =>
  update<DisplayableMission>('updateMissionPlanningReadyToFly', `${missionId}/ready`, headers, null, isMission);

export const acknowledgeMissionPlanningNotice = (
  missionId: number,
  acknowledgement: { noticeId: number; acknowledgementTime: string },
  headers: RequestHeaders,
) =>
  send(
    'acknowledgeMissionPlanningNotice',
    {
      method: 'POST',
      url: `${PLANNING_URL}/${missionId}/notices`,
      data: acknowledgement,
      headers,
    },
    { isReply: isConfirmation },
  );

/** Returns the status too, because the draft has been deleted only if that is 204. */
export const deleteDraftMission = (missionId: number, headers: RequestHeaders) =>
  send<{ status: number; data: unknown }>('deleteDraft', {
    method: 'DELETE',
    url: `${PLANNING_URL}/${missionId}`,
    headers,
    transformResponse: (data, _, status = 0) => (status < 300 ? { status, data } : data),
  });

// ---- approvals

export const postMissionApprovalRequest = (command: { missionId: number }, headers: RequestHeaders) =>
  send(
    'postMissionApprovalRequest',
    {
      method: 'POST',
      url: `${PLANNING_URL}/missionApprovals`,
      data: command,
      headers,
    },
    { isReply: isConfirmation },
  );

export const putMissionApprovalSubmit = (
  approvalId: number,
  command: SubmitMissionApprovalCommand,
  headers: RequestHeaders,
) => update('putMissionApprovalSubmit', `missionApprovals/${approvalId}/submit`, headers, command);

export const putMissionApprovalCancel = (approvalId: number, headers: RequestHeaders) =>
  update('putMissionApprovalCancel', `${approvalId}/cancel`, headers);
