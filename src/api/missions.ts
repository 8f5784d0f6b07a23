import type { AxiosRequestConfig } from 'axios';
import { isString } from 'es-toolkit';
import { BASE_URL } from '@/core/config';
import type { CompleteMissionCommand, DeviceRoleClaim, UpdateFlyingMissionCommand } from '@/features/missionSync/types';
import type { DeviceEntry, DisplayableMission, MissionDiscussion } from '@/features/missions/types';
import { toNotamId } from '@/features/notams/rules/toNotamIds';
import type { MissionNotam, NotamId } from '@/features/notams/types';
import type { Organisation } from '@/features/organisations/types';
import type { RequestHeaders } from './headers';
import { isMission, isRecordList, isRecordWith, orEmpty, type ReplyCheck } from './replies';
import { send, sendList } from './send';

const USER_URL = `${BASE_URL}/mobileapi/user`;
const MISSIONS_URL = `${USER_URL}/missions`;

// ---- lists

/** Fetches the missions of all the user's organisations. */
export const fetchMissions = (headers: RequestHeaders) =>
  sendList<DisplayableMission>('fetchMissions', { url: MISSIONS_URL, headers });

export const fetchSpecificMissions = (headers: RequestHeaders, params: { missionId: number[] }) =>
  sendList<DisplayableMission>('fetchSpecificMissions', { url: MISSIONS_URL, params, headers });

export const fetchOrganisations = (headers: RequestHeaders) =>
  sendList<Organisation>('fetchOrganisations', { url: `${USER_URL}/organisations`, headers });

// ---- one mission

const sendFor = <T>(name: string, missionId: number, path: string, config: AxiosRequestConfig, isReply?: ReplyCheck) =>
  send<T>(name, { url: `${MISSIONS_URL}/${missionId}${path}`, ...config }, { isReply });

/** Sends a call that answers with the mission. */
const sendForMission = (name: string, missionId: number, path: string, config: AxiosRequestConfig) =>
  sendFor<DisplayableMission>(name, missionId, path, config, orEmpty(isMission));

export const fetchMission = (missionId: number, headers: RequestHeaders) =>
  sendForMission('fetchMission', missionId, '', { headers });

export const cancelMission = (missionId: number, headers: RequestHeaders) =>
  sendFor<DisplayableMission>('cancelMission', missionId, '/cancel', { method: 'PUT', headers }, isMission);

/** Answers with every device that has had a role in the mission. */
export const changeDeviceRole = (missionId: number, deviceRole: DeviceRoleClaim, headers: RequestHeaders) =>
  sendFor<DeviceEntry[]>('changeDeviceRole', missionId, '/deviceRole', { method: 'PUT', data: deviceRole, headers });

/** Sends how far the mission has come. */
export const updateFlyingMission = (missionId: number, command: UpdateFlyingMissionCommand, headers: RequestHeaders) =>
  sendForMission('writeUpdatedMissionData', missionId, '/flying', {
    method: 'PUT',
    data: command,
    headers,
  });

export const completeMission = (missionId: number, command: CompleteMissionCommand, headers: RequestHeaders) =>
  sendForMission('writeCompletedMissionData', missionId, '/complete', {
    method: 'PUT',
    data: command,
    headers,
  });

// ---- messages

export const fetchMissionDiscussions = (missionId: number, headers: RequestHeaders) =>
  sendList<MissionDiscussion>(
    'fetchMissionDiscussions',
    { url: `${MISSIONS_URL}/${missionId}/discussions`, headers },
    { isReply: isRecordList },
  );

export const updateMissionDiscussions = (message: { missionId: number; body: string }, headers: RequestHeaders) =>
  sendFor<MissionDiscussion>(
    'updateMissionDiscussions',
    message.missionId,
    '/discussions',
    { method: 'POST', data: message, headers },
    isRecordWith({ issuedAt: isString }),
  );

// ---- NOTAMs

export const fetchNotams = (headers: RequestHeaders, missionId: number, location?: string) =>
  sendList<MissionNotam>('fetchNotams', {
    url: `${MISSIONS_URL}/${missionId}/notams`,
    params: { location: location || undefined },
    headers,
  });

/** Answers with the mission's NOTAMs after the change, as does `removeMissionNotam`. */
export const addMissionNotam = (headers: RequestHeaders, missionId: number, notam: NotamId) =>
  sendFor<MissionNotam[]>('addMissionNotam', missionId, '/notams', {
    method: 'POST',
    data: toNotamId(notam),
    headers,
  });

export const removeMissionNotam = (headers: RequestHeaders, missionId: number, notam: NotamId) =>
  sendFor<MissionNotam[]>('removeMissionNotam', missionId, '/notams', {
    method: 'DELETE',
    params: toNotamId(notam),
    headers,
  });
