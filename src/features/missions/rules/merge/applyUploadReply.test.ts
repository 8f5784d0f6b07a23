import { Serviceability, type ServiceabilitySignoff } from '@/features/maintenance/types';
import { toPostingCopy } from '@/features/missionSync/rules/postingCopy';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import {
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  minute,
} from '@/testing/builders';
import { type MissionResult, MissionStatus, type ServerSortie, type Sortie } from '../../types';
import { applyUploadReply } from './applyUploadReply';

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

test('what was sent and has not changed is settled', () => {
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

test('a sign-off takes its time from the server, unless another verdict was given meanwhile', () => {
  const rpa = { rpaId: 21, unlistedRpaId: null };
  const [serviceability, signoffTime] = [Serviceability.UNSERVICEABLE, minute(3)];
  const signedOff = {
    ...reply,
    serviceabilitySignoffs: [{ ...rpa, maintenanceLogId: 5, serviceability, signoffTime }],
  };
  const after = (verdict: Serviceability) => {
    const signoff: ServiceabilitySignoff = { ...rpa, serviceability: verdict, unserviceablePresetIssuesIndex: [] };
    const local: MissionResult = { ...sent, serviceabilitySignoff: [signoff] };
    return applyUploadReply(local, signedOff).serviceabilitySignoff;
  };
  expect(after(serviceability)).toMatchObject([{ serviceability, signoffTime }]);
  expect(after(Serviceability.SERVICEABLE)?.[0]?.signoffTime).toBeUndefined();
});

test('a reply that comes late does not make the copy older', () => {
  const local = { ...sent, modificationTime: minute(5) };
  expect(applyUploadReply(local, reply, sent).modificationTime).toBe(minute(5));
});

test('a failed sync is forgotten once nothing is left to send', () => {
  const local = { ...sent, syncStatus: 'failed' as const, syncError: 'No access', syncRetryCount: 2 };
  expect(applyUploadReply(local, reply, sent)).toMatchObject({ syncStatus: 'idle', syncRetryCount: 0 });
  const changed = { ...local, status: MissionStatus.DONE_FLYING };
  expect(applyUploadReply(changed, reply, sent)).toMatchObject({ syncStatus: 'failed', syncError: 'No access' });
});

test('flights keep their local id beside the server’s', () => {
  const after = applyUploadReply(sent, { ...reply, sorties: reply.sorties.slice(0, 1) }, sent);
  expect(after.sorties.map(({ id, unsavedId }) => [id, unsavedId])).toEqual([
    [10, 'u1'],
    [undefined, 'u2'],
  ]);
});

test('a flight that another post had taken back meanwhile is the one that stands there anew', () => {
  const held = {
    ...sent,
    sorties: [
      buildSortie({ id: 9, formResponses: { [step]: [{ ...answer, needsSync: false }] } }),
      buildSortie({ unsavedId: 'u2', number: 2, dirty: true }),
    ],
  };
  const [again, other] = reply.sorties as [ServerSortie, ServerSortie];
  const after = applyUploadReply(held, { ...reply, sorties: [{ ...again, unsavedId: null }, other] }, held);
  expect(after.sorties).toMatchObject([
    { id: 10, movedFrom: { id: 9 }, dirty: true, formResponses: { [step]: [answer] } },
    { id: 11, dirty: false },
  ]);
});

test.each<[string, Partial<MissionResult>, Partial<MissionResult>]>([
  ['a status', { status: MissionStatus.DONE_FLYING }, {}],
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
  const takenOff = { startTime: minute(1), takeOff: 'unsent' as const };
  const withTakeOffs = (...times: Partial<Sortie>[]) => ({
    ...sent,
    sorties: [first, second].map((sortie, i) => ({ ...(sortie as Sortie), ...times[i] })),
  });
  const { sorties } = applyUploadReply(withTakeOffs(takenOff, takenOff), reply, withTakeOffs(takenOff));
  expect(sorties.map(({ takeOff }) => takeOff)).toEqual(['sent', 'unsent']);
  expect(toPostingCopy(withTakeOffs(takenOff), false).sorties[0]).not.toHaveProperty('takeOff');
});

// The newest answer stands first.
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

test('a flight never takes the id of one that was skipped meanwhile', () => {
  const [, second] = sent.sorties;
  const local = {
    ...sent,
    sorties: second ? [{ ...second, number: 1 }] : [],
    skippedSorties: [{ unsavedId: 'u1' }, { unsavedId: 'gone' }],
  };
  const after = applyUploadReply(local, reply, sent);
  expect(after.sorties).toMatchObject([{ id: 11, number: 1, dirty: true }]);
  expect(after.skippedSorties).toEqual([{ unsavedId: 'u1' }]);
});

test('a server that does not know local ids is matched by the number that was sent', () => {
  const sorties = reply.sorties.map((sortie) => ({ ...sortie, unsavedId: null }));
  const local = { ...sent, sorties: sent.sorties.map((sortie) => ({ ...sortie, number: sortie.number + 1 })) };
  expect(applyUploadReply(local, { ...reply, sorties }, sent).sorties).toMatchObject([{ id: 10 }, { id: 11 }]);
});
