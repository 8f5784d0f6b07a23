import { AxiosError, type InternalAxiosRequestConfig } from 'axios';
import type { CompleteMissionCommand, UpdateFlyingMissionCommand } from '@/features/missionSync/types';
import { MissionStatus } from '@/features/missions/types';
import type { MissionNotam } from '@/features/notams/types';
import { crashReporter } from '@/platform/crashReporter';
import { apiClient } from './client';
import * as api from './missions';

const headers = { 'Content-Type': 'application/json', Authorization: 'Bearer token', 'X-Aerowynd-UI': 'Orvane' };
const reference = { id: 'C12/26', location: 'YSSY', fir: 'YMMM' };
const notam: MissionNotam = { ...reference, completeMessage: 'CRANE' };
const claim = { deviceIdentifier: 'device-1', deviceName: 'Phone', role: 'PRIMARY_MISSION_DEVICE' };
const message = { missionId: 5, body: 'OK' };

let sent: InternalAxiosRequestConfig;
let reply: unknown;
beforeEach(() => {
  apiClient.defaults.adapter = async (config) => {
    sent = config;
    return { data: reply, status: 200, statusText: '', headers: {}, config };
  };
});

/** Replies for the calls that do not accept an empty one. */
const REPLIES: Record<string, unknown> = {
  'a cancellation': { id: 5, sorties: [] },
  'the messages': [],
  'a message': { issuedAt: '2026-12-01T00:00:00Z' },
};

const flown = { status: MissionStatus.FLYING, sorties: [] } as unknown as UpdateFlyingMissionCommand;
const ended = { message: '', sorties: [] } as unknown as CompleteMissionCommand;

test.each<[string, () => Promise<unknown>, string, string, unknown?]>([
  ['all missions', () => api.fetchMissions(headers), 'get', 'missions'],
  [
    'some missions',
    () => api.fetchSpecificMissions(headers, { missionId: [12, 15] }),
    'get',
    'missions?missionId=12&missionId=15',
  ],
  ['the organisations', () => api.fetchOrganisations(headers), 'get', 'organisations'],
  ['one mission', () => api.fetchMission(5, headers), 'get', 'missions/5'],
  ['a cancellation', () => api.cancelMission(5, headers), 'put', 'missions/5/cancel'],
  ['a device role', () => api.changeDeviceRole(5, claim, headers), 'put', 'missions/5/deviceRole', claim],
  ['progress', () => api.updateFlyingMission(5, flown, headers), 'put', 'missions/5/flying', flown],
  ['an end', () => api.completeMission(5, ended, headers), 'put', 'missions/5/complete', ended],
  ['the messages', () => api.fetchMissionDiscussions(5, headers), 'get', 'missions/5/discussions'],
  ['a message', () => api.updateMissionDiscussions(message, headers), 'post', 'missions/5/discussions', message],
  ['NOTAMs', () => api.fetchNotams(headers, 5, ''), 'get', 'missions/5/notams'],
  ['NOTAMs of a place', () => api.fetchNotams(headers, 5, 'Y & Y'), 'get', 'missions/5/notams?location=Y+%26+Y'],
  ['a NOTAM added', () => api.addMissionNotam(headers, 5, notam), 'post', 'missions/5/notams', reference],
  [
    'a NOTAM removed',
    () => api.removeMissionNotam(headers, 5, notam),
    'delete',
    'missions/5/notams?id=C12%2F26&location=YSSY&fir=YMMM',
  ],
])('%s', async (name, call, method, path, ...[body]) => {
  reply = REPLIES[name] ?? null;
  await expect(call()).resolves.toEqual(reply);
  expect(sent.method).toBe(method);
  expect(apiClient.getUri(sent).split('/mobileapi/user/')[1]).toBe(path);
  expect(sent.data ?? undefined).toBe(JSON.stringify(body));
  expect(sent.headers.Authorization).toBe('Bearer token');
});

test.each([
  ['writeUpdatedMissionData', () => api.updateFlyingMission(5, flown, headers)],
  ['writeCompletedMissionData', () => api.completeMission(5, ended, headers)],
])('a refused upload is reported as %s and tells its status', async (tag, call) => {
  apiClient.defaults.adapter = async (config) => {
    const response = { data: {}, status: 409, statusText: '', headers: {}, config };
    throw new AxiosError('refused', undefined, config, undefined, response);
  };
  const report = jest.spyOn(crashReporter, 'captureException');
  await expect(call()).rejects.toMatchObject({ type: 'response', status: 409 });
  expect(report).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ tags: { OV_context: tag } }));
});
