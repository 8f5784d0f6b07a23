import type { FormResponse } from '@/features/documentation/types';
import { Serviceability } from '@/features/maintenance/types';
import { toPostingCopy } from '@/features/missionSync/rules/postingCopy';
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
import { PLANNED_TWICE } from '@/testing/flyOnElsewhere';
import { type MissionResult, MissionStatus, type ServerSortie, type Sortie } from '../../types';
import { isAllOnServer } from './allOnServer';
import { applyUploadReply } from './applyUploadReply';
import { mergeServerMission } from './mergeMissionResult';

const step = WorkflowStep.WFS_PRE_MISSION;
const answer = buildFormResponse({ needsSync: true });
const sent = buildMissionResult({
  status: MissionStatus.FLYING,
  dirty: true,
  syncing: true,
  backToFly: true,
  formResponses: { [step]: [answer] },
  sorties: [
    buildSortie({ unsavedId: 'u1', dirty: true, formResponses: { [step]: [answer] } }),
    buildSortie({ unsavedId: 'u2', number: 2, dirty: true }),
  ],
});
const reply = buildMission({
  status: MissionStatus.FLYING,
  modificationTime: minute(3),
  sorties: [
    buildServerSortie({ id: 10, unsavedId: 'u1', modificationTime: minute(3) }),
    buildServerSortie({ id: 11, unsavedId: 'u2', number: 2, modificationTime: minute(3) }),
  ],
});

test('marks are removed for what was sent and has not changed since', () => {
  const settled = { ...answer, needsSync: false };
  for (const after of [applyUploadReply(sent, reply, sent), applyUploadReply(sent, reply)])
    expect(after).toMatchObject({
      dirty: false,
      syncing: false,
      backToFly: undefined,
      modificationTime: minute(3),
      formResponses: { [step]: [settled] },
      sorties: [
        { id: 10, dirty: false, modificationTime: minute(3), formResponses: { [step]: [settled] } },
        { id: 11, dirty: false },
      ],
    });
});

test("a ready time that the crew's post has changed asks for no backup, but one that the office changes later does", () => {
  const isAsked = (local: MissionResult, readyTime: string) =>
    mergeServerMission({ ...reply, readyTime }, local, DEVICE_ID).forBackup;
  const after = applyUploadReply(sent, { ...reply, readyTime: minute(2) }, sent);
  expect([isAsked(sent, minute(2)), isAsked(after, minute(2)), isAsked(after, minute(4))]).toEqual([
    true,
    undefined,
    true,
  ]);
});

test('a sign-off takes its time from the server, unless another verdict was given meanwhile', () => {
  const rpa = { rpaId: 21, unlistedRpaId: null };
  const [serviceability, signoffTime] = [Serviceability.UNSERVICEABLE, minute(3)];
  const signedOff = {
    ...reply,
    serviceabilitySignoffs: [{ ...rpa, maintenanceLogId: 5, serviceability, signoffTime }],
  };
  const after = (verdict: Serviceability, rpaId = 21) => {
    const signoff = { ...rpa, rpaId, serviceability: verdict, unserviceablePresetIssuesIndex: [] };
    const local: MissionResult = { ...sent, serviceabilitySignoff: [signoff] };
    return applyUploadReply(local, signedOff).serviceabilitySignoff?.[0]?.signoffTime;
  };
  expect(after(serviceability)).toBe(signoffTime);
  expect(after(Serviceability.SERVICEABLE)).toBeUndefined();
  expect(after(serviceability, 22)).toBeUndefined();
});

test("an answer that still waits after the reply to the mission's end was not sent with it", () => {
  const end = { status: MissionStatus.COMPLETED, actualEndTime: minute(5) };
  const later = buildFormResponse({ formId: 2, needsSync: true });
  const local = { ...sent, ...end, formResponses: { [step]: [answer, later] } };
  const closed = buildMission({ ...reply, ...end, status: MissionStatus.FINALISED });
  const isThere = (posted: MissionResult) =>
    isAllOnServer(closed, applyUploadReply(local, { ...reply, ...end }, posted));
  expect([{ ...sent, ...end }, local].map(isThere)).toEqual([false, true]);
});

test('an answer that the crew has chosen while a post without it was on its way is still to be sent', () => {
  const withAnswer = (change: Partial<FormResponse>) => ({
    ...sent,
    formResponses: { [step]: [{ ...answer, ...change }] },
  });
  const after = applyUploadReply(withAnswer({}), reply, withAnswer({ needsSync: false, overtakenBy: { 1: ['no'] } }));
  expect(after).toMatchObject({ dirty: true, formResponses: { [step]: [{ needsSync: true }] } });
});

test('a late reply neither makes the copy older nor counts for a flight that a later fetch has not found', () => {
  const [first, second] = sent.sorties.map((flight, i) => ({ ...flight, id: i ? 11 : undefined }));
  const local = { ...sent, modificationTime: minute(5), sorties: [first, second] as Sortie[] };
  expect(applyUploadReply(local, reply, sent)).toMatchObject({
    ...{ dirty: true, modificationTime: minute(5) },
    sorties: [
      { id: undefined, dirty: true },
      { id: 11, dirty: false },
    ],
  });
});

test('a failed sync is forgotten once nothing is left to send', () => {
  const local = { ...sent, syncStatus: 'failed' as const, syncError: 'No access', syncRetryCount: 2 };
  expect(applyUploadReply(local, reply, sent)).toMatchObject({ syncStatus: 'idle', syncRetryCount: 0 });
  const changed = { ...local, status: MissionStatus.DONE_FLYING };
  expect(applyUploadReply(changed, reply, sent)).toMatchObject({ syncStatus: 'failed', syncError: 'No access' });
});

test('flights keep their text id beside the server’s, but are posted with the server’s alone', () => {
  const after = applyUploadReply(sent, { ...reply, sorties: reply.sorties.slice(0, 1) }, sent);
  const ids = ({ id, unsavedId }: Pick<Sortie, 'id' | 'unsavedId'>) => [id, unsavedId];
  expect(after.sorties.map(ids)).toEqual([
    [10, 'u1'],
    [undefined, 'u2'],
  ]);
  expect(after.sorties[0]).not.toHaveProperty('movedFrom');
  expect(toPostingCopy(after, false).sorties.map(ids)).toEqual([
    [10, undefined],
    [undefined, 'u2'],
  ]);
});

const answered = { [step]: [{ ...answer, needsSync: false }] };
const withoutTextIds = reply.sorties.map((sortie) => ({ ...sortie, unsavedId: null }));

test.each<[string, Partial<Sortie>, Partial<ServerSortie>, Partial<Sortie>]>([
  [
    'has a new id on the server, without its answers',
    { id: 9, formResponses: answered },
    {},
    { id: 10, movedFrom: { id: 9 }, dirty: true, formResponses: { [step]: [answer] } },
  ],
  ['has a new id on the server, and had no answers', { id: 9 }, {}, { id: 10, movedFrom: { id: 9 }, dirty: false }],
  ['has its old id on the server', { id: 10, formResponses: answered }, {}, { dirty: false, formResponses: answered }],
  ['is missing on a server that has numbered the others again', { id: 9 }, { id: 11 }, { id: 9 }],
])('a flight that was posted by its id %s', (_, held, served, expected) => {
  const local = { ...sent, sorties: [buildSortie(held), buildSortie({ id: 11, number: 2, dirty: true })] };
  const [first, ...others] = withoutTextIds;
  const sorties = served.id
    ? [{ ...others[0], ...served, number: 1 } as ServerSortie]
    : [first as ServerSortie, ...others];
  expect(applyUploadReply(local, { ...reply, sorties }, local).sorties).toMatchObject([
    expected,
    { id: 11, dirty: false },
  ]);
});

test("the office's changes to a flight without unsent work come with the merge of the reply", () => {
  const local = { ...sent, sorties: [buildSortie({ id: 10, modificationTime: minute(0) })] };
  const corrected = {
    ...reply,
    sorties: [buildServerSortie({ id: 10, notes: 'Office', modificationTime: minute(3) })],
  };
  const after = { ...applyUploadReply(local, corrected, local), modificationTime: minute(2) };
  expect(mergeServerMission(corrected, after, DEVICE_ID).sorties).toMatchObject([{ notes: 'Office' }]);
});

test('a note on a flight that a refresh has brought meanwhile is still to be sent', () => {
  const theirs = { id: 12, number: 3 };
  const local = { ...sent, sorties: [...sent.sorties, buildSortie({ ...theirs, dirty: true, notes: 'Gusts' })] };
  const after = applyUploadReply(local, { ...reply, sorties: [...reply.sorties, buildServerSortie(theirs)] }, sent);
  expect(after.sorties[2]).toMatchObject({ id: 12, dirty: true, notes: 'Gusts' });
});

test('a flight that was separated from another crew’s while its post was on its way is on the server only once', () => {
  const devices = [buildDeviceEntry({ endTime: minute(3) }), buildDeviceEntry({ deviceIdentifier: 'other' })];
  const server = (modificationTime: string, flight: Partial<ServerSortie>) =>
    buildMission({
      ...{ status: MissionStatus.FLYING, devices, modificationTime },
      sorties: [buildServerSortie({ modificationTime, ...flight })],
    });
  const { ours, theirs } = PLANNED_TWICE;
  const flight = buildSortie({ ...ours, endTime: minute(2), modificationTime: minute(0) });
  const posted = { ...sent, modificationTime: minute(0), sorties: [flight] };
  const parted = mergeServerMission(server(minute(4), { ...theirs, endTime: minute(4) }), posted, DEVICE_ID);
  const arrived = server(minute(5), { id: 10, startTime: ours.startTime, endTime: minute(2) });
  const { sorties } = mergeServerMission(arrived, applyUploadReply(parted, arrived, posted), DEVICE_ID);
  expect(sorties.filter(({ startTime }) => startTime === ours.startTime)).toMatchObject([{ id: 10 }]);
});

test('a corrected duration is settled by the reply to it, unless it was corrected once more', () => {
  const withEnd = (end: string) => {
    return { ...sent, status: MissionStatus.DONE_FLYING, actualEndTime: end, correctedEnd: end };
  };
  const [posted, again] = [withEnd(minute(5)), withEnd(minute(7))];
  const landed = { ...reply, status: MissionStatus.DONE_FLYING, actualEndTime: minute(5) };
  const after = applyUploadReply(posted, landed, posted);
  expect(after.correctedEnd).toBeUndefined();
  expect(applyUploadReply(again, landed, posted).correctedEnd).toEqual(again.correctedEnd);
  // Only the landing was sent. The mission's end may still be sent and lose its reply, so it is not noted yet.
  expect(after.knownEndTime).toBeUndefined();
});

test('a copy that a refresh has found to be sent stays without a mark', () => {
  const arrived = { ...sent, status: MissionStatus.FINALISED, dirty: false };
  expect(applyUploadReply(arrived, reply, sent).dirty).toBe(false);
});

const flown = buildSortie({ unsavedId: 'u1', dirty: true });
test.each<[string, Partial<MissionResult>, Partial<MissionResult>]>([
  ['a status', { status: MissionStatus.DONE_FLYING }, {}],
  [
    'an answer to another form',
    { formResponses: { [step]: [{ ...answer, formId: 62 }, answer] } },
    {
      formResponses: {
        [step]: [
          { ...answer, formId: 62 },
          { ...answer, needsSync: false },
        ],
      },
    },
  ],
  [
    'an answer',
    { formResponses: { [step]: [{ ...answer, values: { 1: ['no'] } }] } },
    { formResponses: { [step]: [{ ...answer, values: { 1: ['no'] } }] } },
  ],
  [
    'a flight',
    { sorties: sent.sorties.map((sortie, i) => (i === 1 ? { ...sortie, notes: 'later' } : sortie)) },
    { sorties: [expect.objectContaining({ id: 10, dirty: false }), expect.objectContaining({ id: 11, dirty: true })] },
  ],
  [
    'an amendment of a flight',
    { sorties: [{ ...flown, notes: 'later' }] },
    { sorties: [expect.objectContaining({ dirty: true, editedFields: ['notes'] })] },
  ],
  ['a position', { sorties: [{ ...flown, metaData: [] }] }, { sorties: [expect.objectContaining({ dirty: false })] }],
  [
    'what a refresh has brought to a flight',
    { sorties: [{ ...flown, pilotId: 12, editedFields: ['notes'] }] },
    { sorties: [expect.objectContaining({ dirty: false })] },
  ],
  [
    'a new flight',
    { sorties: [...sent.sorties, buildSortie({ unsavedId: 'u3', number: 3, dirty: true })] },
    { sorties: [expect.anything(), expect.anything(), expect.objectContaining({ unsavedId: 'u3', dirty: true })] },
  ],
  [
    'a completed form',
    { formResponses: { [step]: [{ ...answer, completed: !answer.completed }] } },
    { formResponses: { [step]: [expect.objectContaining({ needsSync: true })] } },
  ],
  [
    'a sign-off',
    {
      serviceabilitySignoff: [
        { rpaId: 21, unlistedRpaId: null, serviceability: null, unserviceablePresetIssuesIndex: [] },
      ],
    },
    {},
  ],
  ['a person', { unlistedPersonnel: [{ id: 'p1', firstName: 'Bo', lastName: 'Ek' }] }, {}],
  [
    'an acceptance',
    {
      approvalConditions: [
        {
          id: 71,
          approvalConditionsAccepted: true,
          isApprovalConditionsViewOnly: false,
          acceptApproval: { missionApprovalId: 71 },
        },
      ],
    },
    {},
  ],
])('%s of the time of the upload is still to be sent', (_, change, expected) => {
  expect(applyUploadReply({ ...sent, ...change }, reply, sent)).toMatchObject({ dirty: true, ...expected });
});

test('a take-off is known to the server once a post has carried it, and is not marked on the wire', () => {
  const [first, second] = sent.sorties;
  const takenOff: Partial<Sortie> = { startTime: minute(1), takeOff: 'unsent', editedFields: ['startTime'] };
  const withTakeOffs = (...times: Partial<Sortie>[]) => ({
    ...sent,
    sorties: [first, second].map((sortie, i) => ({ ...(sortie as Sortie), ...times[i] })),
  });
  const { sorties } = applyUploadReply(withTakeOffs(takenOff, takenOff), reply, withTakeOffs(takenOff));
  expect(sorties.map(({ takeOff }) => takeOff)).toEqual(['sent', 'unsent']);
  for (const mark of ['takeOff', 'editedFields'])
    expect(toPostingCopy(withTakeOffs(takenOff), false).sorties[0]).not.toHaveProperty(mark);
});

// Each list begins with the newest answer.
test.each([
  { posted: ['no', 'yes'], held: ['yes', 'no', 'yes'], next: 'yes' },
  { posted: ['no', 'yes'], held: ['no', 'yes'], next: undefined },
  { posted: ['yes'], held: ['yes', 'no', 'yes'], next: undefined },
])('of the answers $held, with $posted sent, the next post leaves $next', ({ posted, held, next }) => {
  const answering = (values: string[]) => ({
    ...sent,
    formResponses: { [step]: values.map((value) => ({ ...answer, values: { 1: [value] } })) },
  });
  const { dirty, formResponses } = applyUploadReply(answering(held), reply, answering(posted));
  expect(formResponses[step]?.find(({ needsSync }) => needsSync)?.values[1]?.[0]).toBe(next);
  expect(dirty).toBe(Boolean(next));
});

test.each([
  ['with text ids', reply.sorties],
  ['without', withoutTextIds],
])('a flight that was skipped meanwhile gives its id to no other, and stays away: a reply %s', (_, replied) => {
  const [, second] = sent.sorties;
  const sorties = replied.map((flight) =>
    flight.number === 1 ? { ...flight, status: SortieStatus.NOT_STARTED } : flight,
  );
  const local = {
    ...sent,
    sorties: second ? [{ ...second, number: 1 }] : [],
    skippedSorties: [{ unsavedId: 'u1' }, { unsavedId: 'gone' }],
  };
  const after = applyUploadReply(local, { ...reply, sorties }, sent);
  expect(after.sorties).toMatchObject([{ id: 11, number: 1, dirty: true }]);
  expect(after.skippedSorties).toMatchObject([{ id: 10, unsavedId: 'u1' }]);
  expect(mergeServerMission({ ...reply, sorties }, after, DEVICE_ID).sorties).toMatchObject([{ id: 11 }]);
});

test('a server that does not know local ids is matched by the number that was sent', () => {
  const local = { ...sent, sorties: sent.sorties.map((sortie) => ({ ...sortie, number: sortie.number + 1 })) };
  const after = applyUploadReply(local, { ...reply, sorties: withoutTextIds }, sent);
  expect(after.sorties).toMatchObject([{ id: 10 }, { id: 11 }]);
});

test('a crew that goes back to flying while its end is on the way is still ahead of it', () => {
  const ended = { ...sent, status: MissionStatus.DONE_FLYING, backToFly: undefined };
  expect(applyUploadReply(sent, reply, ended)).toMatchObject({ dirty: true, backToFly: true });
});
