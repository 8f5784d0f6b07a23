import { normalizeError, SessionRefusedError } from '@/core/errors';
import type { PlanMissionOrgStatus } from '@/features/asyncState/types';
import { isMissionPlanningAvailable, resolvePlanningBannerMessage } from './planningAvailability';

const NOT_PERMITTED = 'Mission Planning Not Permitted';
const failed = (error: unknown) => ({ status: 'error' as const, error: error ? normalizeError(error) : null });
const withStatus = (status: PlanMissionOrgStatus['status']) => ({ status, error: null });

type Arguments = Parameters<typeof isMissionPlanningAvailable>;

test.each<[title: string, body: string, ...Arguments]>([
  ['Missions In Progress', 'You have missions in progress', 5, true, true, true, true, false, failed('x')],
  ['', '', 0, true, true, true, false],
  ['In Field Planning Not Available', 'No workflows', null, true, true, true, false],
  [NOT_PERMITTED, 'You currently have no missions', 5, false, false, true, false],
  ['Not A Pilot', 'Only pilots', 5, false, false, false, false, true],
  [NOT_PERMITTED, 'You can only plan missions where', 5, false, true, false, false],
  ['Loading Mission Planning', 'Mission planning details', 5, false, true, true, false, false, withStatus('loading')],
  [NOT_PERMITTED, 'Mission planning is not configured', 5, false, true, true, false, false, withStatus('success')],
  [NOT_PERMITTED, 'Mission planning is not configured', 5, false, true, true, false],
  ['Unable to Load Mission Planning', 'We could not load', 5, false, true, true, false, false, failed(null)],
  [
    'Unable to Load Mission Planning (500)',
    'We could not load',
    ...[5, false, true, true, false, false, failed({ status: 500, message: 'REQUEST FAILED with status code 500' })],
  ] as never,
  [
    'Unable to Load Mission Planning (403)',
    'No access. Tap Retry',
    ...[5, false, true, true, false, false, failed({ status: 403, message: ' No access. ' })],
  ] as never,
])('planning: %s, %s', (title, body, ...given) => {
  const verdict = isMissionPlanningAvailable(...given);
  expect(verdict).toMatchObject({ value: title === '', title, body: expect.stringMatching(`^${body}`) });
  expect(verdict.canRetry === true).toBe(title.startsWith('Unable to Load'));
});

test('a user who may only fly instant missions is sent to them', () => {
  expect(isMissionPlanningAvailable(5, false, false, true, false, true)).toMatchObject({ value: true, redirect: true });
});

const OFFLINE = "You're offline — showing your last synced data.";

test.each([
  [OFFLINE, 'x', ['planningDetails', 'notices', 'batterySets'], true],
  [`${OFFLINE} Couldn't sync LOTAMs.`, 'x', ['notices'], true],
  [OFFLINE, null, [], true],
  ['Unable to sync planning details and workgroups: Broken', 'Broken', ['workgroups', 'planningDetails'], false],
  ["Unable to sync this organisation's data: Broken", 'Broken', ['workgroups', 'planningDetails', 'notices'], false],
  ['Unable to sync planning workflows. Check your connection and try again.', 'Network Error', ['unheardOf'], false],
  ['Unable to sync LOTAMs. Check your connection and try again.', undefined, ['notices'], false],
  [
    'Unable to sync planning workflows: Your session has expired. Log in again.',
    new SessionRefusedError('Token is not active'),
    [],
    false,
  ],
])('%s', (text, error, failedSteps, failedWhileOffline) => {
  const message = resolvePlanningBannerMessage(error ? normalizeError(error) : null, failedSteps, failedWhileOffline);
  expect(message).toBe(text);
});
