import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED as CHANGED,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION as CLOSED,
} from '@/core/constants/missions';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import {
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { type DisplayableMission, type MissionResult, MissionStatus, MissionType, type Sortie } from '../../types';
import { newRemoteMissionToMissionResult } from '../conversion';
import { isAtStake, withBackupMark } from './backupMark';
import { toKnownPlan } from './changes';

const { DRAFT, READY_TO_FLY, ON_SITE, FLYING, DONE_FLYING, COMPLETED, CANCELLED, DELETED, FINALISED } = MissionStatus;

const mark = (local: Partial<MissionResult>, mission: Partial<DisplayableMission>) =>
  withBackupMark(buildMission(mission), buildMissionResult(local), DEVICE_ID);

const elsewhere = buildDeviceEntry({ deviceIdentifier: 'other' });
const handedOver = { devices: [buildDeviceEntry({ endTime: minute(5) }), elsewhere] };
const takenOver = {
  devices: [{ ...elsewhere, endTime: minute(5) }, { ...elsewhere, role: 'NONE' }, buildDeviceEntry()],
};
const lookedAt = { devices: [{ ...elsewhere, endTime: minute(5) }] };
const inTheAir = [buildSortie({ unsavedId: 'a', status: SortieStatus.STARTED, takeOff: 'unsent' })];
const readyAgain = { readyTime: minute(9) };
const answeredAt = (submittedTime: string, needsSync = true) => ({
  dirty: true,
  formResponses: { [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ needsSync, submittedTime })] },
});
const answered = answeredAt(minute(1));
const flownHere = [buildSortie({ id: 501, takeOff: 'sent', modificationTime: minute(1) })];
const theirs = buildServerSortie({ id: 501, startTime: minute(0.5), craftId: 22, pilotId: 12 });
const sentEnd = { status: COMPLETED, actualEndTime: minute(1), sorties: flownHere };
const started = {
  ...newRemoteMissionToMissionResult(buildMission(), DEVICE_ID),
  ...{ status: ON_SITE, dirty: true, editedFields: [] },
};
const finalised = { status: FINALISED, actualEndTime: minute(1), ...handedOver };

test.each<[string, Partial<MissionResult>, Partial<DisplayableMission>, string | undefined]>([
  ['closed, begun here and all sent', { status: ON_SITE }, { status: FINALISED }, CLOSED],
  ['closed, ready and untouched', { status: READY_TO_FLY }, { status: CANCELLED }, undefined],
  ['closed, ready with unsent work', { status: READY_TO_FLY, ...answered }, { status: CANCELLED }, CLOSED],
  ['closed, an edited draft', { status: DRAFT, dirty: true }, { status: CANCELLED }, undefined],
  ['closed, flown by another device since', { status: FLYING }, { status: CANCELLED, ...handedOver }, undefined],
  ['closed, only looked at', { status: FLYING }, { status: CANCELLED, ...lookedAt }, undefined],
  ['closed, taken over from another device', { status: FLYING }, { status: CANCELLED, ...takenOver }, CLOSED],
  [
    'closed, handed over with unsent work',
    { status: FLYING, ...answered },
    { status: CANCELLED, ...handedOver },
    CLOSED,
  ],
  [
    'closed, handed over with all that is unsent',
    { status: FLYING, dirty: true },
    { status: CANCELLED, ...handedOver },
    undefined,
  ],
  [
    'closed, handed over with a flight in the air',
    { status: FLYING, sorties: inTheAir },
    { status: CANCELLED, ...handedOver },
    CLOSED,
  ],
  [
    'closed, handed over with a flight in the air that has been landed there',
    { status: FLYING, sorties: inTheAir },
    { status: FINALISED, sorties: [buildServerSortie({ unsavedId: 'a' })], ...handedOver },
    undefined,
  ],
  [
    'deleted, handed over and all sent',
    { status: FLYING, sorties: flownHere },
    { status: DELETED, ...handedOver },
    undefined,
  ],
  [
    'closed, handed over with another crew’s flight, which the office has corrected',
    { status: FLYING, sorties: [buildSortie({ id: 501, startTime: minute(9) })] },
    { status: FINALISED, sorties: [theirs], ...handedOver },
    undefined,
  ],
  ['closed, ended here and all sent', { status: COMPLETED }, { status: FINALISED }, undefined],
  [
    'closed, ended here without a flight that the office has removed',
    sentEnd,
    { ...finalised, modificationTime: minute(50) },
    undefined,
  ],
  [
    'closed, ended here without a flight that another post can have wiped out',
    sentEnd,
    { ...finalised, modificationTime: minute(3) },
    CLOSED,
  ],
  [
    'closed, ended here without a flight, and by another device since',
    sentEnd,
    { ...finalised, actualEndTime: minute(2) },
    CLOSED,
  ],
  ['closed, ended here, which the office has corrected', sentEnd, { ...finalised, sorties: [theirs] }, undefined],
  [
    "closed, ended here with a flight that another crew's post has replaced",
    { ...sentEnd, sorties: [{ ...flownHere[0], startTime: minute(0) } as Sortie] },
    { ...finalised, sorties: [{ ...theirs, modificationTime: minute(2) }] },
    CLOSED,
  ],
  [
    'closed, an end that was not sent',
    { status: COMPLETED, dirty: true, actualEndTime: minute(9) },
    { status: CANCELLED },
    CLOSED,
  ],
  [
    'closed, an end whose reply was lost',
    { status: COMPLETED, dirty: true, actualEndTime: minute(9) },
    { status: FINALISED, actualEndTime: minute(9) },
    undefined,
  ],
  [
    'closed, a cancellation whose reply was lost',
    { status: ON_SITE, cancelRequested: true },
    { status: CANCELLED },
    undefined,
  ],
  ['closed, a cancellation by the office', { status: ON_SITE }, { status: CANCELLED }, CLOSED],
  ['closed, flown on after asking to cancel', { status: FLYING, cancelRequested: true }, { status: CANCELLED }, CLOSED],
  [
    'closed, worked on after asking to cancel',
    { status: ON_SITE, cancelRequested: true, ...answered },
    { status: CANCELLED },
    CLOSED,
  ],
  ['closed, asked to cancel but finalised', { status: ON_SITE, cancelRequested: true }, { status: FINALISED }, CLOSED],
  [
    'closed, with a note since its own end',
    {
      status: COMPLETED,
      dirty: true,
      actualEndTime: minute(9),
      sorties: [buildSortie({ id: 501, dirty: true, notes: 'Gusts' })],
    },
    { status: FINALISED, actualEndTime: minute(9), sorties: [buildServerSortie()] },
    CLOSED,
  ],
  [
    'closed, with a note that has arrived on a flight whose notes alone were edited',
    {
      status: FLYING,
      dirty: true,
      sorties: [buildSortie({ id: 501, dirty: true, pilotId: 11, notes: 'Gusts', editedFields: ['notes'] })],
    },
    { status: FINALISED, sorties: [buildServerSortie({ pilotId: 12, notes: 'Gusts' })], ...handedOver },
    undefined,
  ],
  ['completed elsewhere', { status: ON_SITE, dirty: true }, { status: COMPLETED }, undefined],
  [
    'completed elsewhere, landed here since',
    { status: DONE_FLYING, dirty: true, actualEndTime: minute(9) },
    { status: COMPLETED, actualEndTime: minute(5) },
    undefined,
  ],
  ['made ready again, begun here', { status: ON_SITE }, readyAgain, CHANGED],
  ['made ready again, not begun', { status: READY_TO_FLY, dirty: true }, readyAgain, undefined],
  ['made ready again, not begun, with an answer', { status: READY_TO_FLY, ...answered }, readyAgain, undefined],
  [
    'made ready again, ended here, without a flight that another post can have wiped out',
    sentEnd,
    { ...finalised, ...readyAgain, status: COMPLETED, modificationTime: minute(3) },
    undefined,
  ],
  ['made ready again, ended here and all sent', { status: COMPLETED }, readyAgain, undefined],
  ['put off, started here without a connection', started, { missionDate: minute(90) }, CHANGED],
  ['put off, started here and all sent', { ...started, dirty: false }, { missionDate: minute(90) }, undefined],
])('%s', (_, local, mission, message) => {
  const { forBackup, forBackupMessage, originalMissionId } = mark(local, mission);
  expect({ forBackup, forBackupMessage, originalMissionId }).toEqual(
    message ? { forBackup: true, forBackupMessage: message, originalMissionId: 1 } : {},
  );
});

const times = { actualStartTime: minute(1), actualEndTime: minute(5) };
const knownEnd = (actualEndTime: string) => ({ ...toKnownPlan(buildMission()), actualEndTime });

test.each<[string, Partial<MissionResult>, Partial<DisplayableMission>, boolean]>([
  ['flown there before', { status: FLYING, actualStartTime: minute(9) }, handedOver, true],
  [
    'flown there before, while nothing waits here',
    { status: FLYING, actualStartTime: minute(9), dirty: false },
    takenOver,
    false,
  ],
  ['flown here before', { status: COMPLETED, actualStartTime: minute(-9), actualEndTime: minute(-5) }, lookedAt, true],
  ['flown there while it was flown here', { status: COMPLETED, actualStartTime: minute(3) }, lookedAt, true],
  ['completed here, without a reply', { status: COMPLETED, ...times }, {}, false],
  ['completed here, and corrected since', { status: COMPLETED, ...times, actualEndTime: minute(4) }, {}, false],
  [
    'landed here, which the office does not know',
    { status: DONE_FLYING, ...times, actualEndTime: minute(7) },
    {},
    true,
  ],
  [
    'landed here, which the office has corrected',
    {
      status: DONE_FLYING,
      ...times,
      actualEndTime: minute(7),
      knownPlan: knownEnd(minute(7)),
    },
    {},
    false,
  ],
  ['landed on both', { status: DONE_FLYING, ...times, actualEndTime: minute(7) }, takenOver, false],
  ['landed here, which the office knows', { status: DONE_FLYING, ...times }, {}, false],
  [
    'landed here before the other took off',
    { status: DONE_FLYING, actualStartTime: minute(0.5), actualEndTime: minute(0.7) },
    takenOver,
    true,
  ],
  ['timed on both', { status: COMPLETED, ...times, actualStartTime: minute(1.5) }, lookedAt, false],
  ['answered here before', { status: ON_SITE, ...answeredAt(minute(4)) }, lookedAt, false],
  ['answered here since, which has arrived', { status: ON_SITE, ...answeredAt(minute(6), false) }, {}, false],
  ['prepared here since', { status: ON_SITE, ...answeredAt(minute(6)) }, lookedAt, true],
])('an instant mission that is completed there needs a backup if %s: %#', (_, local, mission, isNeeded) => {
  const completed = { type: MissionType.INSTANT_MISSION, status: COMPLETED, ...times, ...mission };
  expect(Boolean(mark({ dirty: true, ...local }, completed).forBackup)).toBe(isNeeded);
});

test.each<[string, Partial<MissionResult>, boolean]>([
  ['unsent work', { status: READY_TO_FLY, dirty: true }, true],
  ['a mission that has been sent', { status: COMPLETED }, false],
])('without a record of the server’s, %s is at stake: %#', (_, local, isAsked) => {
  expect(isAtStake(undefined, buildMissionResult(local), DEVICE_ID)).toBe(isAsked);
});

test('a form that is saved after the office has finalised the mission goes into a backup that the server takes', () => {
  const sorties = [buildSortie({ id: 501, dirty: true, formResponses: answered.formResponses })];
  const marked = mark({ status: FINALISED, dirty: true, sorties }, { ...finalised, sorties: [theirs] });
  expect(marked).toMatchObject({ forBackup: true, status: COMPLETED });
});

test('a device that does not know its own id yet does not count as an observer', () => {
  const closed = buildMission({ status: FINALISED, ...lookedAt });
  expect(isAtStake(closed, buildMissionResult({ status: FLYING }), '')).toBe(true);
});

test.each<[string, Partial<MissionResult>, Partial<DisplayableMission>, boolean]>([
  ['the mission can be fetched again', {}, {}, false],
  ['the office has yet to open it again', {}, { status: CANCELLED }, true],
  ['an earlier version of the app has marked it', { knownPlan: undefined }, {}, true],
  ['a post was refused though it was open', { refusedVersion: minute(3) }, { modificationTime: minute(3) }, true],
  [
    'the office edits the mission that lacks a flight',
    { ...sentEnd, dirty: false },
    { ...finalised, modificationTime: minute(50) },
    true,
  ],
  [
    'it has been closed by then, and lacks nothing',
    { refusedVersion: minute(3) },
    { status: FINALISED, modificationTime: minute(3), ...handedOver },
    false,
  ],
  ['it has changed since such a refusal', { refusedVersion: minute(3) }, { modificationTime: minute(4) }, false],
])('a marked copy stays marked when %s: %#', (_, fields, mission, stays) => {
  const marked = { status: FLYING, dirty: true, forBackup: true, forBackupMessage: 'Gone', originalMissionId: 1 };
  const { forBackup, forBackupMessage, originalMissionId, refusedVersion } = mark({ ...marked, ...fields }, mission);
  if (stays) expect(forBackup).toBe(true);
  else expect({ forBackup, forBackupMessage, originalMissionId, refusedVersion }).toEqual({});
});
