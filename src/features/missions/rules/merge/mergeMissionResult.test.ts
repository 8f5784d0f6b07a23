import { MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { SortieStatus } from '@/features/sortie/types';
import {
  buildApproval,
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildPerson,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import {
  type DisplayableMission,
  type LocalPrimaryDeviceInfo,
  type MissionCrewDetails,
  type MissionLocation,
  MissionOutcome,
  type MissionResult,
  MissionStatus,
  MissionType,
  type ServerSortie,
  type Sortie,
} from '../../types';
import { newRemoteMissionToMissionResult } from '../conversion';
import { isTimerRunning } from '../flights/currentFlight';
import { toKnownPlan } from './changes';
import { mergeServerMission } from './mergeMissionResult';

const { DRAFT, READY_TO_FLY, ON_SITE, FLYING, DONE_FLYING, COMPLETED, CANCELLED, FINALISED } = MissionStatus;
const { POST_FLIGHT, FLIGHT_RECORDS, TAKEOVER_PRIMARY_ROLE } = MissionSubStep;
const merge = (mission: Partial<DisplayableMission>, local: Partial<MissionResult>) =>
  mergeServerMission(buildMission(mission), buildMissionResult(local), DEVICE_ID);

const unsent = buildFormResponse({ formId: 1, needsSync: true });
const known = buildFormResponse({ formId: 2 });
const formResponses = { [WorkflowStep.WFS_PRE_MISSION]: [unsent, known] };
const pilot = { id: 'p1', firstName: 'Bo', lastName: 'Ek' };
const endFlight = { missionMainStep: MissionMainStep.IN_FLIGHT, missionSubStep: MissionSubStep.END_FLIGHT };
const summary = { missionMainStep: MissionMainStep.POST_MISSION, missionSubStep: MissionSubStep.MISSION_SUMMARY };
const takeover = {
  missionMainStep: MissionMainStep.PRE_MISSION,
  missionSubStep: MissionSubStep.TAKEOVER_PRIMARY_ROLE,
};

const anotherDevice = buildDeviceEntry({ deviceIdentifier: 'other', endTime: minute(5) });
const knownStart = (actualStartTime: string) => ({ ...toKnownPlan(buildMission()), actualStartTime });

test.each([READY_TO_FLY, FLYING])('a clean copy that is %s, as the server has it, stays the same record', (status) => {
  const mission = buildMission({ status, sorties: [buildServerSortie()], discussions: [] });
  const local = buildMissionResult({ status, sorties: [] });
  expect(mergeServerMission(mission, local, DEVICE_ID)).toBe(local);
  // The same instant in another form.
  expect(mergeServerMission({ ...mission, modificationTime: '2026-12-01T10:00:00+10:00' }, local, DEVICE_ID)).toBe(
    local,
  );
});

test.each<[string, Partial<DisplayableMission>, Partial<MissionResult>, Partial<MissionResult>]>([
  [
    'a crew that went back to flying is ahead of DONE_FLYING',
    { status: DONE_FLYING },
    { status: FLYING, backToFly: true, dirty: true },
    { status: FLYING, formResponses },
  ],
  [
    'the server is ahead of a clean copy',
    { status: DONE_FLYING, outcome: null },
    { status: FLYING, missionStep: endFlight },
    { status: DONE_FLYING, missionStep: undefined },
  ],
  [
    'a mission completed here, and cancelled by the office, has another summary',
    { status: CANCELLED, modificationTime: minute(1) },
    { status: COMPLETED, missionStep: summary },
    { status: CANCELLED, missionStep: undefined },
  ],
  [
    'the server is ahead of unsent work',
    { status: DONE_FLYING, modificationTime: minute(1) },
    { status: FLYING, dirty: true, unlistedPersonnel: [pilot], sorties: [buildSortie({ endTime: minute(5) })] },
    { status: DONE_FLYING, formResponses, unlistedPersonnel: [pilot], dirty: true, actualEndTime: null },
  ],
  [
    'an office edit leaves an unsent end',
    { status: FLYING, modificationTime: minute(1) },
    {
      ...{ status: COMPLETED, dirty: true, actualEndTime: minute(9), unlistedPersonnel: [pilot] },
      sorties: [buildSortie({ endTime: minute(5) })],
    },
    {
      status: COMPLETED,
      actualEndTime: minute(9),
      formResponses,
      unlistedPersonnel: [pilot],
      modificationTime: minute(1),
    },
  ],
  [
    'of two ends that of the server counts',
    { status: COMPLETED, actualEndTime: minute(8), modificationTime: minute(8) },
    { status: COMPLETED, dirty: true, actualEndTime: minute(9) },
    { status: COMPLETED, dirty: true, actualEndTime: minute(8) },
  ],
  [
    'of two starts the earlier counts',
    { status: FLYING, actualStartTime: minute(1), modificationTime: minute(1) },
    { status: FLYING, dirty: true, actualStartTime: minute(9) },
    { status: FLYING, actualStartTime: minute(1) },
  ],
  [
    'the office may set the start later',
    { status: FLYING, actualStartTime: minute(9), modificationTime: minute(1) },
    { status: FLYING, actualStartTime: minute(1) },
    { actualStartTime: minute(9) },
  ],
  [
    'an unsent start counts before a later one',
    { status: FLYING, actualStartTime: minute(9), modificationTime: minute(1) },
    { status: FLYING, dirty: true, actualStartTime: minute(1) },
    { actualStartTime: minute(1) },
  ],
  [
    'the office may set the start later, even if work waits here',
    { status: FLYING, actualStartTime: minute(9), modificationTime: minute(1) },
    { status: FLYING, dirty: true, actualStartTime: minute(1), knownPlan: knownStart(minute(1)) },
    { actualStartTime: minute(9) },
  ],
  [
    'a late post of another device may not set the start later',
    { ...{ status: FLYING, actualStartTime: minute(9), modificationTime: minute(1) }, devices: [anotherDevice] },
    { status: FLYING, dirty: true, actualStartTime: minute(1), knownPlan: knownStart(minute(1)) },
    { actualStartTime: minute(1) },
  ],
  [
    'an unsent end comes after the last landing elsewhere',
    { status: FLYING, sorties: [buildServerSortie({ endTime: minute(8) })], modificationTime: minute(8) },
    { status: COMPLETED, dirty: true, actualEndTime: minute(5) },
    { status: COMPLETED, actualEndTime: minute(8) },
  ],
  [
    'what was still being prepared when others ended the flying is dropped',
    { status: DONE_FLYING },
    { status: FLYING, dirty: true, sorties: [buildSortie({ status: SortieStatus.NOT_STARTED })] },
    { status: DONE_FLYING, sorties: [] },
  ],
  [
    'an office edit of a clean copy counts whole',
    { status: FLYING, modificationTime: minute(1) },
    { status: DONE_FLYING, unlistedPersonnel: [pilot], sorties: [buildSortie({ takeOff: 'sent' })] },
    { status: FLYING, unlistedPersonnel: [], modificationTime: minute(1) },
  ],
  [
    'an office that plans the mission again leaves what was begun',
    { status: DRAFT, modificationTime: minute(1) },
    { status: ON_SITE, dirty: true },
    { status: ON_SITE, formResponses },
  ],
  [
    'a late answer to an old request changes nothing',
    { status: COMPLETED, modificationTime: minute(-1), approvals: [buildApproval()] },
    { status: FLYING },
    { status: FLYING, formResponses, approvals: [], modificationTime: minute(0) },
  ],
  [
    'a closed mission cuts off unsent work',
    { status: CANCELLED },
    { status: ON_SITE, dirty: true },
    {
      status: ON_SITE,
      forBackup: true,
      originalMissionId: 1,
      forBackupMessage: 'The mission is no longer available for update, would you like to create a backup?',
    },
  ],
  ['a closed mission takes an untouched copy along', { status: CANCELLED }, {}, { status: CANCELLED }],
  [
    'a mission closed by this device has arrived',
    { status: FINALISED, actualEndTime: '2026-12-01T00:09:00Z', modificationTime: minute(10) },
    { status: COMPLETED, dirty: true, actualEndTime: minute(9) },
    { status: FINALISED, dirty: false, formResponses: {} },
  ],
  [
    'a closed mission takes along a copy with nothing but a later landing',
    {
      ...{ status: FINALISED, actualEndTime: minute(9), modificationTime: minute(10) },
      devices: [buildDeviceEntry({ endTime: minute(3) }), buildDeviceEntry({ deviceIdentifier: 'other' })],
      sorties: [buildServerSortie({ startTime: minute(1), endTime: minute(5) })],
    },
    {
      ...{ status: DONE_FLYING, dirty: true, actualEndTime: minute(8), formResponses: {} },
      sorties: [buildSortie({ id: 501, startTime: minute(1), endTime: minute(8), takeOff: 'sent', dirty: true })],
    },
    {
      ...{ status: FINALISED, dirty: false, actualEndTime: minute(9), missionStep: undefined },
      sorties: [expect.objectContaining({ id: 501, endTime: minute(5), dirty: false })],
    },
  ],
  [
    'a mission that was given up here and completed elsewhere opens with the summary of that end',
    { status: COMPLETED, actualEndTime: minute(8), modificationTime: minute(8) },
    {
      ...{ status: CANCELLED, dirty: true, actualEndTime: minute(5), modificationTime: minute(8) },
      missionStep: {
        missionMainStep: MissionMainStep.POST_MISSION,
        missionSubStep: MissionSubStep.CANCELLED_MISSION_SUMMARY,
      },
    },
    { status: COMPLETED, dirty: true, missionStep: undefined, formResponses },
  ],
  [
    'a mission completed by this device may lack what was entered since',
    { status: COMPLETED, actualEndTime: minute(9), modificationTime: minute(10) },
    { status: COMPLETED, dirty: true, actualEndTime: minute(9) },
    { status: COMPLETED, dirty: true, formResponses },
  ],
  [
    'an end at the same time is not the device’s own while the server lacks a flight',
    { status: FINALISED, actualEndTime: minute(9), modificationTime: minute(10) },
    { status: COMPLETED, dirty: true, actualEndTime: minute(9), sorties: [buildSortie({ unsavedId: 'u1' })] },
    { status: COMPLETED, dirty: true, forBackup: true },
  ],
  [
    'an incomplete mission has arrived when the server calls it cancelled',
    { status: CANCELLED, actualEndTime: minute(9), modificationTime: minute(10) },
    { status: COMPLETED, outcome: MissionOutcome.INCOMPLETE, dirty: true, actualEndTime: minute(9) },
    { status: CANCELLED, dirty: false },
  ],
  [
    'a copy that waits for its backup keeps everything',
    { status: COMPLETED, modificationTime: minute(1) },
    { status: ON_SITE, forBackup: true, refusedVersion: minute(1), dirty: true },
    { status: ON_SITE, forBackup: true, formResponses, modificationTime: minute(0) },
  ],
])('%s', (_, mission, local, expected) => {
  expect(merge(mission, { formResponses, ...local })).toMatchObject(expected);
});

test.each<[string, Partial<DisplayableMission>[], boolean]>([
  ['stays until the crew has decided', [{ missionWorkflowVersionId: 102 }, { missionWorkflowVersionId: 102 }], true],
  ['goes when the office takes the change back', [{ missionWorkflowVersionId: 102 }, {}], false],
  [
    'comes also after a look at the draft between',
    [{ status: DRAFT, readyTime: null }, { readyTime: minute(9) }],
    true,
  ],
  ['does not come from a late copy', [{ missionWorkflowVersionId: 102, modificationTime: minute(-1) }, {}], false],
])('the question about a plan that the office has changed %s', (_, versions, isAsked) => {
  const merged = versions.reduce(
    (local, version, i) => merge({ status: FLYING, modificationTime: minute(i), ...version }, local),
    buildMissionResult({ status: FLYING, dirty: true }),
  );
  expect(Boolean(merged.forBackup)).toBe(isAsked);
});

const completed = { status: COMPLETED, actualEndTime: minute(5) };
test.each<[string, MissionStatus, Partial<MissionResult>, boolean]>([
  ['another device has completed', COMPLETED, { status: FLYING }, true],
  ['was completed here, though the reply was lost', COMPLETED, completed, false],
  ['was completed here with a landing that the server had before', DONE_FLYING, completed, false],
])(
  'the crew is asked about an answer that waits when the office finalises a mission that %s',
  (_, before, local, isAsked) => {
    const merged = [before, FINALISED].reduce(
      (held, status, i) => merge({ status, actualEndTime: minute(5), modificationTime: minute(6 + i) }, held),
      buildMissionResult({ dirty: true, formResponses, ...local }),
    );
    expect(Boolean(merged.forBackup)).toBe(isAsked);
  },
);

describe('drafts', () => {
  const server = buildMission({ status: DRAFT, name: 'From the office' });
  const held = newRemoteMissionToMissionResult({ ...server, name: 'Old' }, DEVICE_ID);

  test('take what the office changed', () => {
    const [{ role }] = server.missionCrewDetails as [MissionCrewDetails];
    const mission = { ...server, missionCrewDetails: [{ role, person: buildPerson({ id: 12 }) }] };
    const merged = mergeServerMission(mission, { ...held, formResponses }, DEVICE_ID);
    // The pilot whom the crew replaces when it chooses another one.
    expect(merged.knownPlan?.pilotId).toBe(12);
    expect(merged.draftDetails).toMatchObject({ name: 'From the office', isLegal: true, craftIds: [21] });
    expect(merged.formResponses).toEqual(formResponses);
    expect(merged.draftLocation).toBe(held.draftLocation);
  });

  test('take a new place from the office as a whole, or only its new name', () => {
    const chosen = { flightAreaRadius: 50, backendLocationCenter: { longitude: 149, latitude: -35 } };
    const draftLocation = held.draftLocation && { ...held.draftLocation, ...chosen };
    const placed = (change: Partial<MissionLocation>) => {
      const mission = { ...server, location: server.location && { ...server.location, name: 'Weir', ...change } };
      const merged = mergeServerMission(mission, { ...held, draftLocation }, DEVICE_ID);
      return [merged.draftLocation, newRemoteMissionToMissionResult(mission, DEVICE_ID).draftLocation];
    };
    const [moved, served] = placed({ features: [] });
    expect(moved).toEqual(served);
    expect(placed({})[0]).toEqual({ ...draftLocation, name: 'Weir' });
  });

  test('keep a plan and answers that were not sent yet, refresh after refresh', () => {
    const draftDetails = held.draftDetails && { ...held.draftDetails, name: 'Mine' };
    const edited: MissionResult = { ...held, draftDetails, dirty: true, editedFields: ['name'], formResponses };
    const once = mergeServerMission(server, edited, DEVICE_ID);
    const twice = mergeServerMission(server, once, DEVICE_ID);
    expect(twice).toMatchObject({ draftDetails: { name: 'Mine' }, formResponses, dirty: true });
  });

  const otherWorkflow = {
    missionWorkflowVersion: { id: 1, workflowId: 2, workflowName: '', expired: false },
    modificationTime: minute(1),
  };
  const { draftDetails, draftLocation } = held;
  test.each<[string, MissionStatus, Partial<MissionResult>, MissionStatus, typeof formResponses | object]>([
    [
      'stays one that was started without a connection',
      DRAFT,
      { dirty: true, draftDetails, editedFields: [] },
      READY_TO_FLY,
      formResponses,
    ],
    [
      'is planned again, though an acceptance waits',
      DRAFT,
      { dirty: true, draftDetails },
      DRAFT,
      { [WorkflowStep.WFS_PRE_MISSION]: [unsent] },
    ],
    ['is planned again, though its plan was refused', DRAFT, { draftDetails, editedFields: [] }, DRAFT, {}],
    [
      'has been begun elsewhere',
      ON_SITE,
      { dirty: true, draftDetails, editedFields: [] },
      ON_SITE,
      { [WorkflowStep.WFS_PRE_MISSION]: [unsent] },
    ],
    ['is still a draft', DRAFT, { status: DRAFT }, DRAFT, formResponses],
    ['has been made ready elsewhere', READY_TO_FLY, { status: DRAFT }, READY_TO_FLY, {}],
  ])('with another workflow, a mission %s', (_, status, local, expected, answers) => {
    const merged = merge(
      { status, ...otherWorkflow },
      { status: READY_TO_FLY, formResponses, draftLocation, ...local },
    );
    expect(merged.status).toBe(expected);
    expect(merged.formResponses).toEqual(answers);
  });

  test('a copy without a plan gets none', () => {
    expect(merge({ status: FLYING, ...otherWorkflow }, {}).draftDetails).toBeUndefined();
  });

  test('a submitted plan keeps its answers while the workflow is the same', () => {
    const pending = { status: DRAFT, latestApproval: buildApproval({ status: ApprovalStatus.PENDING }) };
    const merged = (workflowId: number) =>
      merge(pending, {
        status: READY_TO_FLY,
        formResponses,
        missionWorkflowVersion: { id: 1, workflowId, workflowName: '', expired: false },
      }).formResponses;
    expect([merged(100), merged(99)]).toEqual([formResponses, {}]);
  });
});

test('a refresh keeps an acceptance until the server knows it', () => {
  const acceptApproval = { acceptTime: minute(5), missionApprovalId: 71 };
  const approvalConditions = [
    { id: 71, approvalConditionsAccepted: true, isApprovalConditionsViewOnly: false, acceptApproval },
  ];
  const after = (mission: Partial<DisplayableMission>) =>
    merge(mission, { status: READY_TO_FLY, approvalConditions }).approvalConditions;
  const accepted = buildApproval({ status: ApprovalStatus.ACCEPTED, acceptTime: minute(6) });
  expect(after({ status: FLYING, approvals: [buildApproval()] })).toEqual(approvalConditions);
  expect(after({ status: FLYING, approvals: [accepted] })).toMatchObject([
    { acceptApproval: { acceptTime: minute(6) } },
  ]);
  expect(
    after({
      status: READY_TO_FLY,
      modificationTime: minute(1),
      approvals: [buildApproval(), buildApproval({ id: 72 })],
    }),
  ).toMatchObject([...approvalConditions, { id: 72, approvalConditionsAccepted: false }]);
});

const conditions = ['Stay clear of the road', 'Call the tower'];
test.each<[string, Parameters<typeof buildApproval>[0], boolean]>([
  ['other conditions', { conditions: conditions.slice(1) }, false],
  ['the same in another order', { conditions: conditions.toReversed() }, true],
  ['another height', { maximumHeight: 200 }, false],
  ['another message', { messageFromApprover: 'Good luck' }, true],
])('an acceptance counts for what was read: %s', (_, edit, counts) => {
  const acceptApproval = { acceptTime: minute(5), missionApprovalId: 71 };
  const approvalConditions = [
    { id: 71, approvalConditionsAccepted: true, isApprovalConditionsViewOnly: false, acceptApproval },
  ];
  const other = buildApproval({ id: 72 });
  const accepted = approvalConditions.flatMap((entry) => [entry, { ...entry, id: 72 }]);
  const [before, after] = [{}, edit].map((fields) => [buildApproval({ conditions, ...fields }), other]);
  const local = { status: ON_SITE, dirty: true, approvals: before, approvalConditions: accepted };
  for (const modificationTime of [minute(0), minute(6)])
    expect(merge({ status: ON_SITE, modificationTime, approvals: after }, local).approvalConditions).toMatchObject([
      { approvalConditionsAccepted: counts },
      { id: 72, approvalConditionsAccepted: true },
    ]);
});

describe('the primary device', () => {
  const mine = { ...buildDeviceEntry(), status: 'SYNCED' as const };
  const other = buildDeviceEntry({ deviceIdentifier: 'other' });

  test.each<[string, Partial<DisplayableMission>, MissionResult['localPrimaryDeviceInfo'], Partial<MissionResult>]>([
    ['another device, no claim', { devices: [other] }, undefined, { missionStep: takeover }],
    ['another device, an old claim', { devices: [other] }, mine, { missionStep: takeover }],
    [
      'another device, a new claim',
      { devices: [other] },
      { ...mine, status: 'REQUIRE_UPDATE' },
      { localPrimaryDeviceInfo: { ...mine, status: 'REQUIRE_UPDATE' } },
    ],
    [
      'another device since this one claimed',
      { devices: [{ ...other, startTime: minute(1) }] },
      { ...mine, status: 'REQUIRE_UPDATE' },
      { missionStep: takeover },
    ],
    ['none', { devices: [] }, mine, { localPrimaryDeviceInfo: { ...mine, status: 'REQUIRE_UPDATE' } }],
    ['this device', { devices: [buildDeviceEntry()] }, undefined, { localPrimaryDeviceInfo: mine }],
    ['another role', { devices: [{ ...other, role: 'NONE' }] }, undefined, { missionStep: undefined }],
  ])('the server lists %s', (_, mission, localPrimaryDeviceInfo, expected) => {
    const merged = merge({ status: FLYING, ...mission }, { status: FLYING, dirty: true, localPrimaryDeviceInfo });
    expect(merged).toEqual(expect.objectContaining({ missionStep: undefined, ...expected }));
    if (expected.missionStep) expect(merged.localPrimaryDeviceInfo).toBeUndefined();
  });

  test.each(['SYNCED', 'REQUIRE_UPDATE'] as const)(
    'a claim that is %s yields to a later one, though nothing else has changed',
    (status) => {
      const mission = { status: FLYING, devices: [{ ...other, startTime: minute(1) }] };
      const merged = merge(mission, { status: FLYING, localPrimaryDeviceInfo: { ...mine, status } });
      expect(merged.missionStep).toEqual(takeover);
    },
  );

  test('a claim has arrived once the server lists this device, though nothing else has changed', () => {
    const waiting = { ...mine, status: 'REQUIRE_UPDATE' as const };
    const merged = merge(
      { status: FLYING, devices: [buildDeviceEntry()] },
      { status: FLYING, localPrimaryDeviceInfo: waiting },
    );
    expect(merged.localPrimaryDeviceInfo).toEqual(mine);
  });
});

test('a crew that has not flown yet keeps its step, and knows the start that others have given', () => {
  const missionStep = { missionMainStep: MissionMainStep.PRE_MISSION, missionSubStep: MissionSubStep.PRE_MISSION };
  const actualStartTime = minute(1);
  const merged = merge(
    { status: ON_SITE, actualStartTime, modificationTime: minute(2) },
    { status: ON_SITE, missionStep },
  );
  expect(merged).toMatchObject({ missionStep, knownPlan: { actualStartTime } });
});

const unknown = { status: SortieStatus.NOT_STARTED, startTime: null };
test.each<[string, SortieStatus, Partial<ServerSortie>, MissionSubStep]>([
  ['only this device knows to be in the air', SortieStatus.STARTED, unknown, MissionSubStep.END_FLIGHT],
  [
    'only this device knows, and that has landed',
    SortieStatus.COMPLETED,
    unknown,
    MissionSubStep.TAKEOVER_PRIMARY_ROLE,
  ],
  ['another device can land', SortieStatus.STARTED, { startTime: minute(1) }, MissionSubStep.TAKEOVER_PRIMARY_ROLE],
])('where another device has taken over, the step of a flight that %s', (_, status, server, expected) => {
  const flight = { id: 10, status, startTime: minute(1) };
  const merged = merge(
    {
      status: FLYING,
      devices: [buildDeviceEntry({ deviceIdentifier: 'other' })],
      sorties: [buildServerSortie({ ...flight, ...server })],
    },
    {
      ...{ status: FLYING, dirty: true, missionStep: endFlight },
      sorties: [buildSortie({ ...flight, takeOff: 'unsent', dirty: true })],
    },
  );
  expect(merged.missionStep?.missionSubStep).toBe(expected);
  expect(isTimerRunning(merged)).toBe(expected === MissionSubStep.END_FLIGHT);
});

test('once another device flies the mission, its flight in the air comes before the one prepared here', () => {
  const prepared = { id: 10, status: SortieStatus.NOT_STARTED };
  const flown = buildServerSortie({ id: 11, number: 2, status: SortieStatus.STARTED, startTime: minute(1) });
  const missionStep = { missionMainStep: MissionMainStep.PRE_FLIGHT, missionSubStep: MissionSubStep.START_FLIGHT };
  const { sorties } = merge(
    {
      ...{ status: FLYING, modificationTime: minute(2) },
      devices: [buildDeviceEntry({ deviceIdentifier: 'other' })],
      sorties: [buildServerSortie(prepared), flown],
    },
    { status: FLYING, missionStep, sorties: [buildSortie(prepared)] },
  );
  expect(sorties.at(-1)?.id).toBe(11);
});

test('a take-off that the server does not know yet stays', () => {
  const flown = buildSortie({ status: SortieStatus.STARTED, startTime: minute(1), takeOff: 'unsent', dirty: true });
  const merged = merge(
    { status: ON_SITE, modificationTime: minute(2) },
    { status: FLYING, dirty: true, sorties: [flown] },
  );
  expect(merged).toMatchObject({ status: FLYING, sorties: [flown] });
  expect(merged.isFlownOn).toBeUndefined();
});

const taken: LocalPrimaryDeviceInfo = { ...buildDeviceEntry({ startTime: minute(4) }), status: 'REQUIRE_UPDATE' };

test.each<[string, Partial<ServerSortie>, Partial<MissionResult>, MissionStatus, Partial<DisplayableMission>?]>([
  ['gives way when that has flown since', { startTime: minute(7) }, {}, FLYING],
  ['gives way while that has a flight in the air', { startTime: minute(3), status: SortieStatus.STARTED }, {}, FLYING],
  [
    'gives way when that took off just before the mission was taken from it',
    { startTime: minute(3), status: SortieStatus.STARTED },
    {},
    FLYING,
    { devices: [buildDeviceEntry()] },
  ],
  ['gives way when nobody here knew of its earlier flight', { startTime: minute(3) }, {}, FLYING],
  [
    'gives way when that has flown what was planned here',
    { startTime: minute(7) },
    { sorties: [buildSortie({ id: 501, status: SortieStatus.NOT_STARTED })] },
    FLYING,
  ],
  [
    'gives way when that has flown a planned flight that was flown here too',
    { startTime: minute(3), craftId: 22 },
    { sorties: [buildSortie({ id: 501, takeOff: 'unsent', startTime: minute(1) })] },
    FLYING,
  ],
  ['gives way while that prepares a flight', { status: SortieStatus.NOT_STARTED }, {}, FLYING],
  [
    'counts if the mission was taken from that crew before, while it prepared a flight',
    { status: SortieStatus.NOT_STARTED },
    { localPrimaryDeviceInfo: taken },
    COMPLETED,
  ],
  [
    'gives way if the mission was taken from that crew before, without knowing of its flight',
    { startTime: minute(3) },
    { localPrimaryDeviceInfo: taken },
    FLYING,
  ],
  [
    'counts during the debrief if the flight was known',
    { startTime: minute(3) },
    { status: DONE_FLYING, actualEndTime: undefined, sorties: [buildSortie({ id: 501 })] },
    DONE_FLYING,
  ],
  ['counts if the flight was known', { startTime: minute(3) }, { sorties: [buildSortie({ id: 501 })] }, COMPLETED],
  ['counts if the office has added a flight', {}, {}, COMPLETED],
  ['counts if no other crew has the mission', { startTime: minute(7) }, {}, COMPLETED, { devices: [] }],
  [
    'counts if all flights are from this device',
    { startTime: minute(3) },
    { status: DONE_FLYING, actualEndTime: undefined, sorties: [buildSortie({ id: 501, takeOff: 'sent' })] },
    DONE_FLYING,
  ],
  [
    'counts if that crew has ended its flying too',
    { startTime: minute(7) },
    { status: DONE_FLYING },
    DONE_FLYING,
    { status: DONE_FLYING },
  ],
  [
    'gives way if it would cancel a mission with which that crew has gone on',
    { startTime: minute(3) },
    { status: CANCELLED, sorties: [buildSortie({ id: 501 })] },
    FLYING,
  ],
  [
    'counts if that crew has changed nothing in the cancelled mission',
    { startTime: minute(3) },
    { status: CANCELLED, modificationTime: minute(8), sorties: [buildSortie({ id: 501 })] },
    CANCELLED,
  ],
])('an end that was given here while another crew is at the mission %s', (_, served, local, expected, fields = {}) => {
  const mission = {
    ...{ status: FLYING, devices: [buildDeviceEntry({ deviceIdentifier: 'other' })], modificationTime: minute(8) },
    sorties: [buildServerSortie(served)],
    ...fields,
  };
  const merged = merge(mission, { status: COMPLETED, actualEndTime: minute(5), dirty: true, ...local });
  expect(merged).toMatchObject({ status: expected, dirty: true });
  expect(merged.isFlownOn).toBe(expected === FLYING || undefined);
  // Once the end has been sent, it stays.
  expect(merge(mission, { status: DONE_FLYING, ...local, dirty: false }).isFlownOn).toBeUndefined();
});

test.each<[string, Partial<DisplayableMission>, number]>([
  ['gives way to an earlier one', {}, 5],
  ['counts before a later one', { actualEndTime: minute(7) }, 6],
  ['counts before one that a clock has put at the take-off', { actualEndTime: minute(1) }, 6],
  ['may be corrected by whoever flies the mission', { devices: [buildDeviceEntry()] }, 6],
  ['counts as that of another flight after another take-off', { actualStartTime: minute(2) }, 6],
  ['gives way to the later one of another flight', { actualStartTime: minute(2), actualEndTime: minute(7) }, 7],
  ['is not the end of a planned mission', { type: MissionType.STANDARD }, 6],
])('an unsent landing of an instant mission %s', (_, fields, expected) => {
  const mission = {
    ...{ type: MissionType.INSTANT_MISSION, status: DONE_FLYING, modificationTime: minute(8) },
    ...{ actualStartTime: minute(1), actualEndTime: minute(5) },
    devices: [buildDeviceEntry({ deviceIdentifier: 'other' })],
    ...fields,
  };
  const merged = merge(mission, {
    ...{ status: DONE_FLYING, dirty: true, actualStartTime: minute(1), actualEndTime: minute(6) },
  });
  expect(merged.actualEndTime).toBe(minute(expected));
  // A flight in the air has no end yet.
  const flying = merge({ ...mission, status: FLYING }, { status: FLYING, dirty: true, actualStartTime: minute(1) });
  expect(flying.actualEndTime).toBeUndefined();
});

test.each([
  ['counts before the time at which the office has completed the mission', null, 6],
  ['gives way to a correction by the office once the server has had it', minute(6), 9],
])('the landing of an instant mission that was completed without a connection %s', (_, known, expected) => {
  const completed = { status: COMPLETED, actualStartTime: minute(1) };
  const { knownPlan } = buildMissionResult();
  const merged = merge(
    { ...completed, type: MissionType.INSTANT_MISSION, actualEndTime: minute(9), modificationTime: minute(9) },
    {
      ...completed,
      actualEndTime: minute(6),
      dirty: true,
      formResponses: { 'post-mission': [buildFormResponse({ needsSync: true })] },
      knownPlan: knownPlan && { ...knownPlan, actualEndTime: known },
    },
  );
  expect(merged).toMatchObject({ actualEndTime: minute(expected), dirty: true });
  expect(merged.forBackup).toBeUndefined();
});

test('a mission that another device has completed ends with the last landing here, and asks for no takeover', () => {
  const flown = buildSortie({ unsavedId: 'a', startTime: minute(1), endTime: minute(9), dirty: true });
  const prepared = buildSortie({ unsavedId: 'b', number: 2, status: SortieStatus.NOT_STARTED, dirty: true });
  const mission = {
    ...{ status: COMPLETED, actualEndTime: minute(8), modificationTime: minute(8) },
    devices: [buildDeviceEntry({ deviceIdentifier: 'other' }), buildDeviceEntry({ endTime: minute(3) })],
  };
  const localPrimaryDeviceInfo = { ...buildDeviceEntry(), status: 'SYNCED' as const };
  const once = merge(mission, { status: FLYING, dirty: true, localPrimaryDeviceInfo, sorties: [flown, prepared] });
  expect(once).toMatchObject({
    status: COMPLETED,
    actualEndTime: minute(9),
    sorties: [{ unsavedId: 'a' }],
    dirty: true,
  });
  expect(once.localPrimaryDeviceInfo).toBeUndefined();
  const again = merge({ ...mission, modificationTime: minute(9) }, { ...once, localPrimaryDeviceInfo });
  expect(again.missionStep).toBeUndefined();
});

const landingReport = { 'post-flight': [buildFormResponse({ submittedTime: minute(7) })] };

test.each<[string, MissionSubStep, MissionStatus, boolean, ServerSortie['formResponses']?]>([
  ['while they are being filled', POST_FLIGHT, DONE_FLYING, true],
  ['not if others have filled them', POST_FLIGHT, COMPLETED, false, landingReport],
  ['when the crew was asked for a takeover instead', TAKEOVER_PRIMARY_ROLE, COMPLETED, true],
  ['no more once the crew is through with them', FLIGHT_RECORDS, COMPLETED, false],
])(
  'the forms of a flight come before what others have ended: %s',
  (_, missionSubStep, status, isAsked, filled = {}) => {
    const missionMainStep = MissionMainStep.POST_FLIGHT;
    const flown = { id: 10, startTime: minute(1), endTime: minute(9) };
    const served = { ...flown, formResponses: filled };
    const merged = merge(
      { status, devices: [buildDeviceEntry()], sorties: [buildServerSortie(served)], modificationTime: minute(8) },
      {
        ...{ status: FLYING, dirty: true, missionStep: { missionMainStep, missionSubStep } },
        sorties: [buildSortie({ ...flown, takeOff: 'sent', dirty: true, editedFields: ['status', 'endTime'] })],
      },
    );
    expect(merged.status).toBe(status);
    expect(merged.missionStep).toEqual(isAsked ? { missionMainStep, missionSubStep: POST_FLIGHT } : undefined);
  },
);

test.each<[string, Partial<Sortie>, Partial<DisplayableMission>, Partial<MissionResult>]>([
  [
    'comes back when that has completed the mission without landing it',
    { takeOff: 'sent' },
    {},
    { status: FLYING, dirty: true, missionStep: undefined },
  ],
  ['is not claimed by a device that has only looked on', {}, {}, { status: COMPLETED, dirty: false }],
  [
    'still belongs to that device if it has only ended the flying',
    { takeOff: 'sent' },
    { status: DONE_FLYING },
    { status: FLYING, missionStep: takeover },
  ],
])('a flight that another device was to land %s', (_, own, mission, expected) => {
  const flight = { id: 10, status: SortieStatus.STARTED, startTime: minute(1) };
  const devices = [buildDeviceEntry({ endTime: minute(3) }), buildDeviceEntry({ deviceIdentifier: 'other' })];
  const after = (list: typeof devices) =>
    merge(
      {
        status: COMPLETED,
        devices: list,
        sorties: [buildServerSortie(flight)],
        modificationTime: minute(4),
        ...mission,
      },
      { status: FLYING, missionStep: takeover, sorties: [buildSortie({ ...flight, ...own })] },
    );
  expect(after(devices)).toEqual(expect.objectContaining(expected));
  const isClaimed = expected.dirty && expected.status === FLYING;
  expect(after(devices).localPrimaryDeviceInfo?.status).toBe(isClaimed ? 'REQUIRE_UPDATE' : undefined);
  // A device that never had the role does not claim the mission again.
  expect(after(devices.slice(1)).localPrimaryDeviceInfo).toBeUndefined();
});

test.each([
  ['completed it', COMPLETED, { status: FLYING, dirty: true }],
  ['ended its flying', DONE_FLYING, { status: FLYING, dirty: true }],
  ['cancelled it', CANCELLED, { status: FLYING, forBackup: true }],
  ['named it anew', FLYING, { status: FLYING, dirty: false, unlistedPersonnel: [] }],
])('a mission with a flight in the air stays open here when the office has %s', (_, status, expected) => {
  const localPrimaryDeviceInfo = { ...buildDeviceEntry(), status: 'SYNCED' as const };
  const flight = { id: 10, status: SortieStatus.STARTED, startTime: minute(1) };
  const mission = { status, devices: [buildDeviceEntry()], modificationTime: minute(2) };
  const local = {
    ...{ status: FLYING, localPrimaryDeviceInfo, missionStep: endFlight, unlistedPersonnel: [pilot] },
    sorties: [buildSortie(flight)],
  };
  const merged = merge({ ...mission, sorties: [buildServerSortie(flight)] }, local);
  expect(merged).toMatchObject({ ...expected, missionStep: endFlight });
});

describe('the answers to a form of one planned flight', () => {
  const [step, localId] = [WorkflowStep.WFS_PRE_FLIGHT, 'pre-flight-Mission-1-61'];
  const answer = (value: string, needsSync = false) => ({
    [step]: [buildFormResponse({ step, localId, values: { 1: [value] }, submittedTime: minute(3), needsSync })],
  });
  const planned = { id: 501, status: SortieStatus.NOT_STARTED, startTime: null, endTime: null };
  const flownAt = (time: number) => ({
    ...planned,
    ...{ status: SortieStatus.COMPLETED, startTime: minute(time), endTime: minute(time + 1) },
  });
  const theirs = (flight: Partial<ServerSortie>, time: number) => ({
    status: FLYING,
    modificationTime: minute(time),
    sorties: [buildServerSortie({ ...flight, formResponses: answer('theirs') })],
  });
  const ours = (flight: Partial<Sortie>) => ({
    status: FLYING,
    dirty: true,
    sorties: [buildSortie({ ...flight, dirty: true, formResponses: answer('ours', true) })],
  });
  const listAnswers = ({ sorties }: MissionResult) =>
    sorties.map(({ formResponses }) =>
      formResponses[step]?.map(({ values, overtakenBy }) => [values[1]?.[0], overtakenBy?.[1]?.[0]]),
    );

  test('are those of the crew that has flown it, and one that has only prepared it is not asked', () => {
    expect(listAnswers(merge(theirs(flownAt(4), 6), ours(planned)))).toEqual([[['theirs', undefined]]]);
  });

  test('stay with the flight of each crew once both have flown it, and nobody is asked', () => {
    const apart = [[['theirs', undefined]], [['ours', undefined]]];
    const flown = ours({ ...flownAt(1), takeOff: 'unsent' });
    expect(listAnswers(merge(theirs(flownAt(4), 6), flown))).toEqual(apart);

    // The crew is already asked about two answers when the other crew takes off.
    const asked = merge(theirs(planned, 3), flown);
    expect(listAnswers(asked)).toEqual([
      [
        ['theirs', undefined],
        ['ours', 'theirs'],
      ],
    ]);
    expect(listAnswers(merge(theirs(flownAt(4), 6), asked))).toEqual(apart);
    // If the other crew has skipped the flight instead, the answer from here stays.
    expect(listAnswers(merge({ ...theirs(planned, 6), sorties: [] }, asked))).toEqual([[['ours', undefined]]]);
  });
});

describe('a late answer to an old request tells nothing of', () => {
  const step = WorkflowStep.WFS_POST_FLIGHT;
  const answer = (value: string, fields = {}) => ({
    [step]: [
      buildFormResponse({
        step,
        localId: `${step}-Mission-1-61`,
        values: { 1: [value] },
        submittedTime: minute(5),
        ...fields,
      }),
    ],
  });
  const typedOver = answer('mine', { needsSync: true, seenValues: [{ 1: ['corrected'] }] });

  test.each<[string, Partial<DisplayableMission>, Partial<MissionResult>]>([
    [
      'an answer that others have corrected, and the crew has typed over since',
      { sorties: [{ ...buildServerSortie({ id: 501 }), formResponses: answer('first') }] },
      { sorties: [buildSortie({ id: 501, dirty: true, formResponses: typedOver })] },
    ],
    ['a take-off that others have corrected since', { actualStartTime: minute(1) }, { actualStartTime: minute(3) }],
  ])('%s', (_, mission, local) => {
    const held = buildMissionResult({ status: FLYING, dirty: true, modificationTime: minute(9), ...local });
    const devices = [buildDeviceEntry({ deviceIdentifier: 'other' })];
    const late = buildMission({ status: FLYING, devices, modificationTime: minute(6), ...mission });
    expect(mergeServerMission(late, held, DEVICE_ID)).toEqual({ ...held, discussions: late.discussions });
  });
});
