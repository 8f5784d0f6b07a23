import type { InternalAxiosRequestConfig } from 'axios';
import { apiClient } from './client';
import * as api from './missionPlanning';

const headers = { 'Content-Type': 'application/json', Authorization: 'Bearer token', 'X-Aerowynd-UI': 'Orvane' };
const command = { mission: {}, location: null };
const instantCommand = {
  organisationId: 3,
  name: 'Pier',
  missionDate: '2026-12-01T00:00:00Z',
  missionEstimatedTime: 3600,
  maximumHeight: 400,
  location: { features: [] },
  noticeAcknowledgementList: [],
};

let sent: InternalAxiosRequestConfig;
const answer = (status: number, body = '') => {
  apiClient.defaults.adapter = async (config) => {
    sent = config;
    return { data: body, status, statusText: '', headers: {}, config };
  };
};
beforeEach(() => answer(200));

const PATH = '/mobileapi/user/missionPlanning';
test.each<[string, () => Promise<unknown>, string, string, unknown?]>([
  ['all planning details', () => api.fetchMissionPlanningDetails(headers), 'get', PATH],
  [
    'details of some organisations',
    () => api.fetchMissionPlanningDetails(headers, [3, 7]),
    'get',
    `${PATH}?organisationId=3&organisationId=7`,
  ],
  [
    'documentation of workflows',
    () => api.fetchMissionPlanningWorkflowDocumentation([12, 15], headers),
    'get',
    `${PATH}/workflows?workflowId=12&workflowId=15`,
  ],
  [
    'a jurisdiction',
    () => api.fetchJurisdiction(1e-7, -151.25, headers),
    'get',
    `${PATH}/jurisdiction?latitude=1e-7&longitude=-151.25`,
  ],
  [
    'saved locations',
    () => api.searchForMissionLocations('Dam & Weir', 3, headers),
    'get',
    `${PATH}/locations?name=Dam%20%26%20Weir&organisationId=3`,
  ],
  ['a new mission', () => api.postNewMission(command, false, headers), 'post', `${PATH}?startMission=false`, command],
  [
    'an instant mission',
    () => api.postNewInstantMission(instantCommand, true, headers),
    'post',
    `${PATH}/instant?startMission=true`,
    instantCommand,
  ],
  [
    'a draft made ready',
    () => {
      answer(200, '{"id":5}');
      return api.updateMissionPlanningReadyToFly(5, headers);
    },
    'put',
    `${PATH}/5/ready`,
    null,
  ],
  [
    'an approval submitted',
    () => api.putMissionApprovalSubmit(9, { formResponses: [] }, headers),
    'put',
    `${PATH}/missionApprovals/9/submit`,
    { formResponses: [] },
  ],
  ['an approval cancelled', () => api.putMissionApprovalCancel(9, headers), 'put', `${PATH}/9/cancel`, null],
])('%s', async (_, call, method, path, ...[body]) => {
  // Only the request matters here. Some calls fail because the reply is empty.
  await call().catch(() => {});
  expect(sent.method).toBe(method);
  expect(apiClient.getUri(sent).replace(/^https?:\/\/[^/]+/, '')).toBe(path);
  expect(sent.data ?? undefined).toBe(JSON.stringify(body));
  expect(sent.headers.Authorization).toBe('Bearer token');
});

test.each(['OK', { login: 'required' }])('a reply of %j makes no mission', async (body) => {
  answer(200, body as string);
  await expect(api.postNewOfflineMission({ mission: {}, location: null }, headers)).rejects.toThrow();
  await expect(api.updateMissionPlanning(5, {}, headers)).rejects.toThrow();
});

test('the map service gets no token', async () => {
  await api.searchForMapboxLocations('https://maps.example/dam.json?access_token=public');
  expect(sent.url).toBe('https://maps.example/dam.json?access_token=public');
  expect(sent.headers.Authorization).toBeUndefined();
  expect(sent.headers['X-Aerowynd-UI']).toBeUndefined();
});

test('the deletion of a draft returns the status', async () => {
  answer(204);
  await expect(api.deleteDraftMission(5, headers)).resolves.toEqual({ status: 204, data: '' });
});
