import { Serviceability } from '@/features/maintenance/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { DeviceLogType, SortieStatus } from '@/features/sortie/types';
import {
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  minute,
} from '@/testing/builders';
import {
  type DisplayableMission,
  MissionOutcome,
  type MissionResult,
  MissionStatus,
  MissionType,
  type ServerSortie,
  type Sortie,
} from '../../types';
import { hasArrived, isAllOnServer } from './allOnServer';

const { FLYING, DONE_FLYING, COMPLETED, CANCELLED, FINALISED, DELETED } = MissionStatus;
const { NOT_STARTED, STARTED } = SortieStatus;

const answers = { [WorkflowStep.WFS_POST_FLIGHT]: [buildFormResponse({ needsSync: true })] };
const overtaken = {
  [WorkflowStep.WFS_PRE_DEPARTURE]: [buildFormResponse({ overtakenBy: { 1: ['no'] } })],
};
const place = {
  ...{ accuracy: 5, altitude: 30, altitudeAccuracy: 5, heading: 0, latitude: -34, longitude: 151, speed: 0 },
};
const track = (...minutes: number[]) => [
  {
    deviceIdentifier: 'a',
    deviceLogType: DeviceLogType.ORVANE,
    sortieUserTimePlaces: minutes.map((count) => ({ ...place, time: minute(count) })),
  },
];

/** Another crew has landed the flight after five minutes; the one here, without a connection, after eight. */
const ask = (served: Partial<ServerSortie>, held: Partial<Sortie>) => {
  const landedThere = buildServerSortie({ startTime: minute(1), endTime: minute(5), metaData: track(1, 5), ...served });
  const landedHere = buildSortie({
    ...{ id: 501, startTime: minute(1), endTime: minute(8), takeOff: 'sent', dirty: true, modificationTime: minute(1) },
    ...{ metaData: track(1, 8), ...held },
  });
  const mission = buildMission({ status: FINALISED, sorties: [landedThere] });
  return isAllOnServer(mission, buildMissionResult({ status: FLYING, dirty: true, sorties: [landedHere] }));
};

test.each<[string, Partial<ServerSortie>, Partial<Sortie>, boolean]>([
  ['another landing', {}, {}, true],
  ['a landing that the server lacks', { status: STARTED, endTime: null }, {}, false],
  ['one still in the air here', {}, { status: STARTED, endTime: null, takeOff: 'unsent' }, true],
  [
    'one in the air on both sides',
    { status: STARTED, endTime: null },
    { status: STARTED, endTime: null, takeOff: 'unsent' },
    false,
  ],
  ['one that the server has under another id', { id: 502 }, {}, true],
  ['one that the server lacks', { id: 502, startTime: minute(2) }, {}, false],
  ['one that the server has lost', { id: 502, startTime: minute(2) }, { dirty: false }, false],
  ['one that the office has removed', { id: 502 }, { takeOff: undefined, dirty: false, startTime: minute(2) }, true],
  [
    'an answer for one that the office has removed',
    { id: 502 },
    { takeOff: undefined, dirty: false, startTime: minute(2), formResponses: answers },
    false,
  ],
  ['a change of one that the office has removed', { id: 502 }, { takeOff: undefined, startTime: minute(2) }, false],
  ['another crew’s, whose start the office has corrected', { startTime: minute(3) }, { takeOff: undefined }, true],
  ['a note', {}, { notes: 'Gusts' }, false],
  ['a note that the server has', { notes: 'Gusts' }, { notes: 'Gusts' }, true],
  ['a note that others have written since', { notes: 'Gusts' }, { notes: null }, true],
  ['a note that others have written on one without any', { notes: 'Gusts' }, {}, true],
  ['an emptied note', { notes: 'Gusts' }, { notes: '' }, false],
  ['a note of a flight without a change here', { notes: 'Gusts' }, { notes: 'Calm', dirty: false }, true],
  ['a battery set that was to be reconciled later', {}, { batterySetId: 0 }, true],
  ['equipment that others have added', { equipmentIds: [1] }, {}, true],
  ['equipment in another order', { equipmentIds: [1, 2] }, { equipmentIds: [2, 1] }, true],
  ['a start that was entered', { manualStartTime: minute(1) }, { manualStartTime: minute(2) }, false],
  ['a start that others have entered', { manualStartTime: minute(1) }, {}, true],
  ['a start in another form', { manualStartTime: '2026-12-01T00:01:00Z' }, { manualStartTime: minute(1) }, true],
  ['an answer', {}, { formResponses: answers }, false],
  ['a longer track', {}, { dirty: false, metaData: track(1, 2, 3) }, false],
  ['a track that goes on after the first landing', {}, { metaData: track(1, 6, 7, 8) }, true],
  ['one that was only prepared', { id: 502 }, { status: NOT_STARTED, startTime: null, takeOff: undefined }, true],
  [
    'the answers for one that nobody has flown',
    { id: 502 },
    { status: NOT_STARTED, startTime: null, takeOff: undefined, formResponses: answers },
    false,
  ],
  [
    'the answers for one that is only prepared there',
    { status: NOT_STARTED, startTime: null },
    { status: NOT_STARTED, startTime: null, takeOff: undefined, formResponses: answers },
    false,
  ],
  [
    'the answers for one that others have flown',
    {},
    { status: NOT_STARTED, startTime: null, takeOff: undefined, formResponses: answers },
    true,
  ],
])('of a flight, the server holds %s: %#', (_, served, held, isHeld) => {
  expect(ask(served, held)).toBe(isHeld);
});

const defect = {
  ...{ rpaId: 21, unlistedRpaId: null, unserviceablePresetIssuesIndex: [] },
  serviceability: Serviceability.UNSERVICEABLE,
};
const instant = { type: MissionType.INSTANT_MISSION, actualStartTime: minute(1), actualEndTime: minute(5) };
const ended = { status: COMPLETED, actualEndTime: minute(9) };
const corrected = { ...instant, actualEndTime: minute(7), correctedEnd: minute(7) };

test.each<[string, Partial<DisplayableMission>, Partial<MissionResult>, boolean]>([
  ['a mission that was only begun', {}, {}, true],
  ['an answer', {}, { formResponses: answers }, false],
  ['an answer that the crew has yet to choose', {}, { formResponses: overtaken }, true],
  ['one that a backup was to keep', {}, { forBackup: true, formResponses: overtaken }, false],
  ['an answer that went with the end', { actualEndTime: minute(9) }, { ...ended, formResponses: answers }, true],
  [
    'a defect that went with the end',
    { actualEndTime: minute(9) },
    { ...ended, serviceabilitySignoff: [defect] },
    true,
  ],
  ['an unlisted pilot', {}, { unlistedPersonnel: [{ id: 'p', firstName: 'Bo', lastName: 'Ek' }] }, false],
  [
    'an unlisted pilot whom the office has removed',
    {},
    { unlistedPersonnel: [{ id: 'p', firstName: 'Bo', lastName: 'Ek' }], dirty: false },
    true,
  ],
  ['a defect', {}, { serviceabilitySignoff: [defect], dirty: false }, false],
  ['a plan edited without a connection', {}, { editedFields: ['name'] }, false],
  ['what another device has ended', { actualEndTime: minute(5) }, ended, true],
  ['what was completed here and cancelled there', { status: CANCELLED }, ended, false],
  [
    'what was completed here, flown on with by others and cancelled',
    { status: CANCELLED, sorties: [buildServerSortie({ startTime: minute(9) })] },
    ended,
    true,
  ],
  ['a cancelled mission that was only begun', { status: CANCELLED }, {}, true],
  ['what was given up on both sides', { status: CANCELLED }, { ...ended, outcome: MissionOutcome.INCOMPLETE }, true],
  ['what has been deleted', { status: DELETED }, {}, false],
  [
    'a flight in the air of a mission that has been deleted',
    { status: DELETED },
    { dirty: false, sorties: [buildSortie({ status: STARTED, takeOff: 'unsent' })] },
    false,
  ],
  ['what was sent before it was deleted', { status: DELETED }, { dirty: false }, true],
  ['a mission that others have begun earlier', { actualStartTime: minute(1) }, { actualStartTime: minute(2) }, true],
  [
    'a flight whose track the server does not tell',
    { sorties: [buildServerSortie({ endTime: minute(5) })] },
    { dirty: false, sorties: [buildSortie({ id: 501, metaData: track(1, 2) })] },
    true,
  ],
  [
    'the backup of an instant mission that was flown here as well',
    { ...instant, type: MissionType.ORVANE_BACKUP, originalMissionType: MissionType.INSTANT_MISSION },
    { actualStartTime: minute(2) },
    false,
  ],
  [
    'the backup of a backup that was flown here without a flight of its own',
    { ...instant, type: MissionType.ORVANE_BACKUP, originalMissionType: MissionType.ORVANE_BACKUP },
    { actualStartTime: minute(2) },
    false,
  ],
  [
    'the backup of a backup that lists its flights, and so was planned',
    { type: MissionType.ORVANE_BACKUP, originalMissionType: MissionType.ORVANE_BACKUP, actualStartTime: minute(1) },
    { actualStartTime: minute(2), sorties: [buildSortie({ id: 501 })] },
    true,
  ],
  ['an instant mission that was landed here too', instant, { ...instant, actualEndTime: minute(8) }, true],
  ['an instant mission that was flown here as well', instant, { actualStartTime: minute(2) }, false],
  [
    'an instant mission for which two devices have started a timer',
    { ...instant, actualEndTime: minute(1.5) },
    { actualStartTime: minute(1.4) },
    true,
  ],
  [
    'an instant mission that was flown here just after its landing',
    { ...instant, actualEndTime: minute(1.5) },
    { actualStartTime: minute(1.6) },
    false,
  ],
  [
    'an instant mission that was landed by a clock that is behind',
    { ...instant, actualEndTime: minute(-1) },
    instant,
    true,
  ],
  ['an instant mission that was only prepared here', instant, {}, true],
  [
    'an instant mission in flight on both sides',
    { ...instant, actualEndTime: null },
    { ...instant, actualEndTime: null },
    true,
  ],
  ['a corrected duration', instant, corrected, false],
  ['a corrected duration that has arrived', { ...instant, actualEndTime: minute(7) }, corrected, true],
  ['an instant mission whose landing it lacks', { ...instant, actualEndTime: null }, instant, false],
])('the server holds %s: %#', (_, mission, local, isHeld) => {
  const devices = [buildDeviceEntry()];
  const copy = buildMissionResult({ status: FLYING, dirty: true, ...local });
  expect(isAllOnServer(buildMission({ status: FINALISED, devices, ...mission }), copy)).toBe(isHeld);
});

test('a removal by the office after the end was sent is no loss', () => {
  const copy = buildMissionResult({ status: COMPLETED, sorties: [buildSortie({ id: 501, takeOff: 'sent' })] });
  expect(isAllOnServer(buildMission({ status: FINALISED }), copy)).toBe(true);
});

const noted = { sorties: [buildSortie({ id: 501, dirty: true, notes: 'Gusts' })] };

test.each<[string, Partial<DisplayableMission>, Partial<MissionResult>, boolean]>([
  ['an end that was sent', { actualEndTime: minute(5) }, { ...ended, dirty: false }, true],
  ['an end whose reply was lost', { actualEndTime: minute(9) }, ended, true],
  ['a note since then', { actualEndTime: minute(9), sorties: [buildServerSortie()] }, { ...ended, ...noted }, false],
  ['an end beside that of another device', { actualEndTime: minute(5) }, ended, false],
  [
    'an end at a time that the server has as a landing',
    { status: DONE_FLYING, actualEndTime: minute(9) },
    ended,
    false,
  ],
  [
    'an answer to a mission that the office has ended with the last landing',
    { status: FINALISED, actualEndTime: minute(9) },
    { ...ended, status: DONE_FLYING, formResponses: answers },
    false,
  ],
  [
    'an answer to a mission cancelled on both sides, without a time',
    { status: CANCELLED },
    { status: CANCELLED, formResponses: answers },
    false,
  ],
  [
    'a cancellation whose reply was lost',
    { status: CANCELLED },
    { status: MissionStatus.ON_SITE, cancelRequested: true, dirty: false },
    true,
  ],
])('%s has arrived: %#', (_, mission, local, isThere) => {
  const copy = buildMissionResult({ dirty: true, ...local });
  expect(hasArrived(buildMission({ status: COMPLETED, ...mission }), copy)).toBe(isThere);
});
