import * as flights from '@/features/missionDetails/actions/flights';
import type { Sortie, SortieUserTimePlace } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { buildFormResponse, buildSortie, minute } from '@/testing/builders';
import { DeviceLogType, DurationSource, FlightIssueStatus, type SortieDetails, SortieStatus } from '../types';
import { updateCurrentSortie } from './updateCurrentSortie';

const first = buildSortie({ id: 1, number: 1, manualDuration: 60, durationSource: DurationSource.MANUAL });
const last = buildSortie({ id: 2, number: 2, status: SortieStatus.NOT_STARTED });
const sorties = [first, last];
const sample = { latitude: 1, longitude: 2, accuracy: 3, time: 'now' } as SortieUserTimePlace;

beforeEach(() => jest.useFakeTimers({ now: new Date('2026-12-01T10:20:30.400Z') }));
afterEach(() => jest.useRealTimers());

test.each([
  [flights.updateSortiePilotId(1, 'u1'), { pilotId: null, unlistedPilotId: 'u1', dirty: true }],
  [flights.updateSortieBatterySetId(1, 0), { batterySetId: 0, unlistedBatterySetId: null, dirty: true }],
  [
    flights.startSortie(1, { ...last, craftId: 5 }, []),
    { craftId: 5, status: SortieStatus.STARTED, startTime: '2026-12-01T10:20:30Z', dirty: true },
  ],
  [
    flights.endSortie(1, { ...last, craftId: 5 }, 'then'),
    { craftId: 21, status: SortieStatus.COMPLETED, endTime: 'then', dirty: true },
  ],
  [flights.abortSortie(1, last), { status: SortieStatus.ABORTED, endTime: '2026-12-01T10:20:30Z', dirty: true }],
  [
    flights.updateFlightIssues(1, { flightIssueStatus: FlightIssueStatus.NO_ISSUES, interruptions: [], notes: 'low' }),
    { notes: 'low', dirty: true },
  ],
  [
    flights.updateRegularSortieTimePlace(1, sample, 'd'),
    {
      metaData: [{ deviceIdentifier: 'd', deviceLogType: DeviceLogType.ORVANE, sortieUserTimePlaces: [sample] }],
      dirty: false,
    },
  ],
])('$type changes the last flight', (action, expected) => {
  const next = updateCurrentSortie(sorties, action);
  expect(next[0]).toBe(first);
  expect(next[1]).toMatchObject(expected);
  expect(updateCurrentSortie([], action)).toEqual([]);
});

test.each<[string, Partial<Sortie>, Sortie['editedFields']]>([
  ['has been sent', { dirty: false, editedFields: ['endTime'] }, ['notes']],
  ['has an earlier amendment', { dirty: true, editedFields: ['endTime'] }, ['endTime', 'notes']],
  ['is still to be sent as a whole', { dirty: true }, undefined],
  ['has not taken off', { dirty: false, status: SortieStatus.NOT_STARTED }, undefined],
])('what is unsent after a note on a flight that %s', (_, fields, expected) => {
  const flight = { ...first, ...fields };
  const [noted] = updateCurrentSortie([flight], flights.updateSortieDetails(1, 1, { notes: 'low' }));
  expect([noted?.dirty, noted?.editedFields]).toEqual([true, expected]);
  const answered = flights.completeFlightDocumentation(WorkflowStep.WFS_PRE_FLIGHT, 1, []);
  expect(updateCurrentSortie([flight], answered)[0]).toMatchObject(fields);
});

test('a flight that another device has already landed keeps its end time', () => {
  const landed = { ...first, endTime: '2026-12-01T10:00:00Z' };
  expect(updateCurrentSortie([landed], flights.endSortie(1, landed, 'then'))).toEqual([landed]);
});

test.each([
  ['the own flight', { id: 1, startTime: minute(1) }, ['', 'low']],
  ["the other crew's", { id: 1, startTime: minute(3) }, ['low', '']],
  ['a flight whose take-off has been corrected since', { id: 1, startTime: minute(2) }, ['low', '']],
])(
  'if two crews have flown the same planned flight, a note that was opened for %s is saved there',
  (_, opened, expected) => {
    const theirs = { ...first, startTime: minute(3) };
    const ours = buildSortie({ unsavedId: 'new', startTime: minute(1), takeOff: 'unsent' });
    const next = updateCurrentSortie(
      [theirs, ours],
      flights.updateFlightIssues(1, { flightIssueStatus: FlightIssueStatus.NO_ISSUES, notes: 'low' }, opened),
    );
    expect(next.map(({ notes = '' }) => notes)).toEqual(expected);
  },
);

test('later positions are added to the first entry', () => {
  const entry = (deviceIdentifier: string, places: SortieUserTimePlace[]) => ({
    deviceIdentifier,
    deviceLogType: DeviceLogType.ORVANE,
    sortieUserTimePlaces: places,
  });
  const flight: Sortie = { ...last, metaData: [entry('a', [sample]), entry('b', [])] };
  expect(updateCurrentSortie([flight], flights.updateRegularSortieTimePlace(1, sample, 'b'))[0]?.metaData).toEqual([
    entry('a', [sample, sample]),
    entry('b', []),
  ]);
});

test('answers of one step do not change those of other steps', () => {
  const answer = buildFormResponse();
  const flight = { ...last, formResponses: { [WorkflowStep.WFS_FLYING]: [answer] } };
  const [next] = updateCurrentSortie(
    [flight],
    flights.completeFlightDocumentation(WorkflowStep.WFS_PRE_FLIGHT, 1, [answer]),
  );
  expect(next?.formResponses).toEqual({
    [WorkflowStep.WFS_FLYING]: [answer],
    [WorkflowStep.WFS_PRE_FLIGHT]: [answer],
  });
});

test.each<[SortieDetails, Partial<Sortie>, Sortie['editedFields']]>([
  [{ duration: 0 }, { manualDuration: 0, durationSource: DurationSource.MANUAL }, ['manualDuration', 'durationSource']],
  [
    { pilotId: null, notes: 'low' },
    { pilotId: null, notes: 'low', seenNotes: [''], craftId: 21 },
    ['pilotId', 'notes', 'unlistedPilotId'],
  ],
  [
    { craftId: 22, batterySetId: 42 },
    { craftId: 22, batterySetId: 42 },
    ['craftId', 'batterySetId', 'unlistedRpaId', 'unlistedBatterySetId'],
  ],
  [{ unlistedRpa: null }, { unlistedRpaId: null }, undefined],
  [{ unlistedRpa: { id: '', name: '' } }, { unlistedRpaId: null }, undefined],
  [{ startTime: 'then' }, { manualStartTime: 'then' }, ['manualStartTime']],
])('an amendment %j', (details, expected, editedFields) => {
  const next = updateCurrentSortie(sorties, flights.updateSortieDetails(1, 1, details));
  expect(next).toEqual([{ ...first, ...expected, dirty: Boolean(editedFields), editedFields }, last]);
  expect(updateCurrentSortie(sorties, flights.updateSortieDetails(1, 9, details))).toBe(sorties);
});
