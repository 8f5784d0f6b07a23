import { MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { DeviceLogType, SortieStatus } from '@/features/sortie/types';
import {
  buildApproval,
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import {
  type DisplayableMission,
  type MissionLocation,
  MissionOutcome,
  type MissionResult,
  MissionStatus,
  type ServerSortie,
  type Sortie,
} from '../../types';
import { newRemoteMissionToMissionResult } from '../conversion';
import { isTimerRunning } from '../flights/currentFlight';
import { mergeServerMission } from './mergeMissionResult';

const { DRAFT, READY_TO_FLY, ON_SITE, FLYING, DONE_FLYING, COMPLETED, CANCELLED, FINALISED } = MissionStatus;
const merge = (mission: Partial<DisplayableMission>, local: Partial<MissionResult>) =>
  mergeServerMission(buildMission(mission), buildMissionResult(local), DEVICE_ID);

const unsent = buildFormResponse({ formId: 1, needsSync: true });
const known = buildFormResponse({ formId: 2 });
const formResponses = { [WorkflowStep.WFS_PRE_MISSION]: [unsent, known] };
const pilot = { id: 'p1', firstName: 'Bo', lastName: 'Ek' };
const takeover = {
  missionMainStep: MissionMainStep.PRE_MISSION,
  missionSubStep: MissionSubStep.TAKEOVER_PRIMARY_ROLE,
};

test('a clean copy that the server has not changed stays the same record', () => {
  const mission = buildMission({ status: FLYING, sorties: [buildServerSortie()], discussions: [] });
  const local = buildMissionResult({ status: FLYING, sorties: [] });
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
    { status: FLYING },
    { status: DONE_FLYING, formResponses: {} },
  ],
  [
    'the server is ahead of unsent work',
    { status: DONE_FLYING, modificationTime: minute(1) },
    { status: FLYING, dirty: true, unlistedPersonnel: [pilot] },
    { status: DONE_FLYING, formResponses, unlistedPersonnel: [pilot], dirty: true },
  ],
  [
    'an office edit leaves an unsent end',
    { status: FLYING, modificationTime: minute(1) },
    { status: COMPLETED, dirty: true, actualEndTime: minute(9), unlistedPersonnel: [pilot] },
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
    { status: DONE_FLYING, unlistedPersonnel: [pilot] },
    { status: FLYING, formResponses: {}, unlistedPersonnel: [], modificationTime: minute(1) },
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
    { status: FINALISED, modificationTime: minute(1) },
    { status: ON_SITE, forBackup: true, dirty: true },
    { status: ON_SITE, originalMissionId: 1, formResponses, modificationTime: minute(0) },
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

describe('drafts', () => {
  const server = buildMission({ status: DRAFT, name: 'From the office' });
  const held = newRemoteMissionToMissionResult({ ...server, name: 'Old' }, DEVICE_ID);

  test('take what the office changed', () => {
    const merged = mergeServerMission(server, { ...held, formResponses }, DEVICE_ID);
    expect(merged.draftDetails).toMatchObject({ name: 'From the office', isLegal: true, craftIds: [21] });
    expect(merged.formResponses).toEqual(formResponses);
    expect(merged.draftLocation).toBe(held.draftLocation);
  });

  test("take another place of the office's whole, and another name alone", () => {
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
    const draftDetails = held.draftDetails && { ...held.draftDetails, name: 'Mine', dirty: true };
    const once = mergeServerMission(server, { ...held, draftDetails, dirty: true, formResponses }, DEVICE_ID);
    const twice = mergeServerMission(server, once, DEVICE_ID);
    expect(twice).toMatchObject({ draftDetails: { name: 'Mine' }, formResponses, dirty: true });
  });

  test('started without a connection, a draft keeps the answers to the workflow that the office has given it', () => {
    const served = (status: MissionStatus, time: number) => ({
      ...{ id: 7, status, modificationTime: minute(time) },
      missionWorkflowVersion: { id: 1, workflowId: 2, workflowName: '', expired: false },
    });
    const draft = merge(served(DRAFT, 1), { id: 7, status: DRAFT });
    const started = { ...draft, formResponses, status: READY_TO_FLY, dirty: true };
    expect(merge(served(READY_TO_FLY, 2), started)).toMatchObject({ formResponses });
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

test('an acceptance outlives the refresh until the server knows it', () => {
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
  expect(after({ status: READY_TO_FLY, modificationTime: minute(1), approvals: [buildApproval()] })).toEqual(
    approvalConditions,
  );
});

test.each<[string, Parameters<typeof buildApproval>[0], boolean]>([
  ['other conditions', { conditions: ['Stay clear of the road', 'Call the tower'] }, false],
  ['another height', { maximumHeight: 200 }, false],
  ['another message', { messageFromApprover: 'Good luck' }, true],
])('an acceptance counts for what was read: %s', (_, edit, counts) => {
  const acceptApproval = { acceptTime: minute(5), missionApprovalId: 71 };
  const approvalConditions = [
    { id: 71, approvalConditionsAccepted: true, isApprovalConditionsViewOnly: false, acceptApproval },
  ];
  const local = { status: ON_SITE, dirty: true, approvals: [buildApproval()], approvalConditions };
  for (const modificationTime of [minute(0), minute(6)])
    expect(
      merge({ status: ON_SITE, modificationTime, approvals: [buildApproval(edit)] }, local).approvalConditions,
    ).toMatchObject([{ approvalConditionsAccepted: counts }]);
});

test('a sign-off waits for the end of the mission, whatever the office edits', () => {
  const signoff = { rpaId: 21, unlistedRpaId: null, serviceability: null, unserviceablePresetIssuesIndex: [] };
  const after = (status: MissionStatus) =>
    merge({ status, modificationTime: minute(1) }, { status: DONE_FLYING, serviceabilitySignoff: [signoff] });
  expect(after(DONE_FLYING).serviceabilitySignoff).toEqual([signoff]);
  expect(after(FLYING).serviceabilitySignoff).toEqual([signoff]);
  // A defect can be declared before the mission is begun.
  const ready = { status: READY_TO_FLY, serviceabilitySignoff: [signoff] };
  expect(merge({ status: READY_TO_FLY, modificationTime: minute(1) }, ready).serviceabilitySignoff).toEqual([signoff]);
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
});

test.each<[string, Partial<ServerSortie>, MissionSubStep]>([
  ['only this device knows', { status: SortieStatus.NOT_STARTED, startTime: null }, MissionSubStep.END_FLIGHT],
  ['another device can land', { startTime: minute(1) }, MissionSubStep.TAKEOVER_PRIMARY_ROLE],
])('whoever has taken the mission over, a flight that %s keeps its place', (_, server, expected) => {
  const flight = { id: 10, status: SortieStatus.STARTED, startTime: minute(1) };
  const missionStep = { missionMainStep: MissionMainStep.IN_FLIGHT, missionSubStep: MissionSubStep.END_FLIGHT };
  const merged = merge(
    {
      status: FLYING,
      devices: [buildDeviceEntry({ deviceIdentifier: 'other' })],
      sorties: [buildServerSortie({ ...flight, ...server })],
    },
    { status: FLYING, dirty: true, missionStep, sorties: [buildSortie({ ...flight, takeOff: 'unsent', dirty: true })] },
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

test.each([
  ['does not count when that has flown since', minute(7), FLYING],
  ['stands when that has not', minute(3), CANCELLED],
])('an end that was given here while another crew has the mission %s', (_, startTime, expected) => {
  const mission = {
    ...{ status: FLYING, devices: [buildDeviceEntry({ deviceIdentifier: 'other' })], modificationTime: minute(8) },
    sorties: [buildServerSortie({ startTime, endTime: minute(8) })],
  };
  const merged = merge(mission, { status: CANCELLED, actualEndTime: minute(5), dirty: true });
  expect(merged).toMatchObject({ status: expected, dirty: true });
});

test('a mission that another device has completed ends with the last landing here, and asks for no takeover', () => {
  const flown = buildSortie({ unsavedId: 'a', startTime: minute(1), endTime: minute(9), dirty: true });
  const prepared = buildSortie({ unsavedId: 'b', number: 2, status: SortieStatus.NOT_STARTED, dirty: true });
  const mission = {
    ...{ status: COMPLETED, actualEndTime: minute(8), modificationTime: minute(8) },
    devices: [buildDeviceEntry({ deviceIdentifier: 'other' })],
  };
  const localPrimaryDeviceInfo = { ...buildDeviceEntry(), status: 'SYNCED' as const };
  const once = merge(mission, { status: FLYING, dirty: true, localPrimaryDeviceInfo, sorties: [flown, prepared] });
  expect(once).toMatchObject({
    status: COMPLETED,
    actualEndTime: minute(9),
    sorties: [{ unsavedId: 'a' }],
    dirty: true,
  });
  const again = merge({ ...mission, modificationTime: minute(9) }, { ...once, localPrimaryDeviceInfo });
  expect(again.missionStep).toBeUndefined();
});

describe('flights', () => {
  const numbers = (mission: Partial<DisplayableMission>, local: Partial<MissionResult>) =>
    merge({ status: FLYING, ...mission }, { status: FLYING, dirty: true, ...local }).sorties.map(
      ({ id, unsavedId, number, notes }) => [id ?? unsavedId, number, notes],
    );
  const onServer = [buildServerSortie({ id: 10 }), buildServerSortie({ id: 11, number: 2 })];

  test('the crew keeps its own, and those that only the device knows come last', () => {
    const sorties = [
      buildSortie({ id: 10, notes: 'mine', dirty: true }),
      buildSortie({ unsavedId: 'u2', number: 2, notes: 'new' }),
    ];
    expect(numbers({ sorties: onServer }, { sorties })).toEqual([
      [10, 1, 'mine'],
      [11, 2, undefined],
      ['u2', 3, 'new'],
    ]);
  });

  test('none gets the number of another', () => {
    const [first, second] = onServer as [ServerSortie, ServerSortie];
    const sorties = [buildSortie({ unsavedId: 'u1', notes: 'mine' })];
    expect(numbers({ sorties: [first, { ...second, unsavedId: 'u1' }] }, { sorties })).toEqual([
      [10, 1, undefined],
      [11, 2, 'mine'],
    ]);
  });

  test('one whose reply was lost is found by its local id', () => {
    const sorties = [buildSortie({ unsavedId: 'u1', notes: 'mine' })];
    expect(numbers({ sorties: [buildServerSortie({ id: 10, unsavedId: 'u1' })] }, { sorties })).toEqual([
      [10, 1, 'mine'],
    ]);
  });

  test.each([
    ['stays away', SortieStatus.NOT_STARTED, false, 0],
    ['comes back when another device has flown it', SortieStatus.COMPLETED, false, 1],
    ['stays away when it had been flown here', SortieStatus.COMPLETED, true, 0],
  ])('a skipped one %s', (_, status, hadTakenOff, count) => {
    const sorties = [buildServerSortie({ id: 11, unsavedId: 'u2', status })];
    const skippedSorties = [{ unsavedId: 'u2', hadTakenOff }];
    expect(numbers({ sorties }, { sorties: [], skippedSorties })).toHaveLength(count);
  });

  test('an edit made elsewhere counts for each flight without unsent work, whatever else waits', () => {
    const corrected = [10, 11].map((id) => buildServerSortie({ id, notes: 'office', modificationTime: minute(2) }));
    const held = { notes: 'mine', modificationTime: minute(0), formResponses };
    const sorties = [buildSortie({ ...held, id: 10 }), buildSortie({ ...held, id: 11, dirty: true })];
    const mission = { status: FLYING, sorties: corrected, modificationTime: minute(2) };
    expect(merge(mission, { status: FLYING, sorties, dirty: true }).sorties).toMatchObject([
      { notes: 'office', formResponses },
      { notes: 'mine' },
    ]);
  });

  test.each([
    [true, 1, 3],
    [false, 1, 3],
    [false, 3, 1],
  ])('one has its whole track (unsent work: %s; %i positions here, %i there)', (dirty, here, there) => {
    const place = { latitude: 0, longitude: 0, accuracy: 5, altitude: null, altitudeAccuracy: null, heading: null };
    const track = (length: number) => [
      {
        ...{ deviceIdentifier: DEVICE_ID, deviceLogType: DeviceLogType.ORVANE },
        sortieUserTimePlaces: Array.from({ length }, (_, i) => ({ ...place, speed: null, time: minute(i) })),
      },
    ];
    const later = { modificationTime: minute(2) };
    const sorties = [buildServerSortie({ id: 10, metaData: track(there), ...later })];
    const held = { status: FLYING, sorties: [buildSortie({ id: 10, dirty, metaData: track(here) })] };
    expect(merge({ status: FLYING, sorties, ...later }, held).sorties).toMatchObject([{ metaData: track(3) }]);
  });
});

describe('a flight of which two devices know', () => {
  const { NOT_STARTED, STARTED, COMPLETED: LANDED } = SortieStatus;
  const startTime = minute(1);
  const landed = (count: number) => ({ status: LANDED, startTime, endTime: minute(count) });
  const mergeFlights = (
    own: Partial<Sortie>,
    server: Partial<ServerSortie>,
    local: Partial<MissionResult> = {},
    fields: Partial<DisplayableMission> = {},
  ) => {
    const sorties = [buildServerSortie({ id: 10, pilotId: 12, modificationTime: minute(2), ...server })];
    const held = buildSortie({ id: 10, dirty: true, modificationTime: minute(0), ...own });
    const mission = { status: FLYING, sorties, modificationTime: minute(2), ...fields };
    return merge(mission, { status: FLYING, dirty: true, sorties: [held], ...local });
  };

  test.each<[string, Partial<Sortie>, Partial<ServerSortie>, Partial<Sortie>]>([
    ['has landed when one of them says so', { status: STARTED, startTime }, landed(5), { ...landed(5), pilotId: 11 }],
    ['ends with the earlier landing of the other', landed(9), landed(5), landed(5)],
    ['ends with the earlier landing here', landed(5), landed(9), landed(5)],
    [
      'does not end before its take-off',
      { ...landed(9), startTime: minute(7) },
      landed(5),
      { ...landed(9), startTime: minute(7) },
    ],
    [
      'is flown by the one that took off',
      { status: NOT_STARTED },
      { status: STARTED },
      { status: STARTED, pilotId: 12 },
    ],
  ])('%s', (_, own, server, expected) => {
    expect(mergeFlights(own, server).sorties).toMatchObject([expected]);
  });

  test('is not prepared any more once another device has flown it', () => {
    const missionStep = { missionMainStep: MissionMainStep.PRE_FLIGHT, missionSubStep: MissionSubStep.START_FLIGHT };
    const step = (server: Partial<ServerSortie>) =>
      mergeFlights({ status: NOT_STARTED }, server, { missionStep }).missionStep;
    expect([step({ status: NOT_STARTED }), step(landed(5))]).toEqual([missionStep, undefined]);
  });

  const later = { startTime: minute(3) };
  const end = { endTime: minute(5) };
  test.each<[string, Partial<Sortie>, Partial<ServerSortie>, string, boolean]>([
    ['has become two when both took off with it', {}, { pilotId: 11, ...later }, 'other', true],
    ['has become two when two pilots took off in one minute', {}, { startTime: '2026-12-01T00:01:20Z' }, 'other', true],
    ['has become two when a late post put another in its place', { takeOff: 'sent' }, later, 'other', true],
    ['stays one when the server rounds it', {}, { pilotId: 11, startTime: '2026-12-01T00:00:30Z' }, 'other', false],
    ['stays one when the office corrects its time', { takeOff: 'sent' }, { pilotId: 11, ...later }, 'other', false],
    [
      'stays one when the office corrects its time and pilot',
      { takeOff: 'sent' },
      { ...later, ...end },
      'other',
      false,
    ],
    ['stays one when no other device has flown', { takeOff: 'sent' }, later, DEVICE_ID, false],
  ])('%s', (_, own, server, deviceIdentifier, isTwo) => {
    const held = { ...landed(5), unsavedId: 'a', takeOff: 'unsent' as const, ...own };
    const devices = [buildDeviceEntry({ deviceIdentifier, endTime: minute(2) })];
    const { sorties } = mergeFlights(held, { ...landed(9), ...server }, {}, { devices });
    const other = { id: 10, startTime: server.startTime, endTime: minute(9) };
    const mine = { pilotId: 11, ...landed(5), dirty: true, takeOff: isTwo ? 'unsent' : 'sent' };
    expect(sorties).toMatchObject(isTwo ? [other, { ...mine, id: undefined }] : [{ ...mine, id: 10 }]);
    expect(sorties.at(-1)?.unsavedId === 'a').toBe(!isTwo);
  });

  const flown = { ...landed(5), takeOff: 'sent' as const, dirty: false };
  const lacking = { id: 11 };
  const again = [lacking, { id: undefined, unsavedId: 'a', dirty: true }];
  const ended = { status: COMPLETED, actualEndTime: minute(8) };
  test.each<[string, Partial<ServerSortie>, Partial<MissionResult>, Partial<DisplayableMission>, Partial<Sortie>[]]>([
    ['lacks it', lacking, {}, {}, again],
    ['has it in the air again', { status: STARTED, startTime }, {}, {}, [{ id: 10, ...landed(5), dirty: true }]],
    ['has it land later', landed(9), {}, {}, [{ id: 10, ...landed(5), dirty: true }]],
    ['lacks it at its unsent end', lacking, { ...ended, dirty: true }, {}, again],
    ['lacks it since another device ended it', lacking, ended, { ...ended, actualEndTime: minute(9) }, again],
  ])('is sent again when a late post is why the server %s', (_, server, local, mission, expected) => {
    const own = { ...flown, unsavedId: 'a' };
    const devices = [buildDeviceEntry({ deviceIdentifier: 'other', endTime: minute(7) }), buildDeviceEntry()];
    const merged = mergeFlights(own, server, { dirty: false, ...local }, { devices, ...mission });
    expect(merged).toMatchObject({ dirty: true, sorties: expected });
  });

  test.each([
    ['nobody else has flown', DEVICE_ID, minute(8)],
    ['no post can have been on its way any more', 'other', minute(12)],
  ])('lands later by the office’s correction when %s', (_, deviceIdentifier, modificationTime) => {
    const own = { ...landed(5), dirty: false, modificationTime: minute(6) };
    const devices = [buildDeviceEntry({ deviceIdentifier })];
    const merged = mergeFlights(own, { ...landed(9), modificationTime }, { dirty: false }, { devices });
    expect(merged).toMatchObject({ dirty: false, sorties: [landed(9)] });
  });

  test('is known to the other devices when it has been sent again, and its files follow', () => {
    const [, sent] = mergeFlights(flown, lacking, { dirty: false }).sorties;
    const again = { id: 12, unsavedId: sent?.unsavedId, ...landed(5) };
    const there = mergeFlights({ ...landed(5), dirty: false }, again, { dirty: false });
    expect(there).toMatchObject({ dirty: false, sorties: [{ id: 12, movedFrom: { id: 10 } }] });
  });

  test.each<[string, Partial<Sortie>, Partial<MissionResult>, boolean]>([
    ['was flown elsewhere', landed(5), {}, false],
    ['was flown elsewhere, with an unsent answer', { ...landed(5), formResponses }, {}, true],
    ['is being prepared here', { status: NOT_STARTED }, {}, true],
    ['was prepared here before a takeover', { status: NOT_STARTED, dirty: true }, { missionStep: takeover }, false],
  ])('that others have removed, and that %s', (_, own, local, stays) => {
    const { sorties } = mergeFlights({ dirty: false, ...own }, lacking, { dirty: false, ...local });
    expect(sorties).toHaveLength(stays ? 2 : 1);
  });

  test.each([
    ['yes, when a post that crossed it has taken it back', minute(8), 'other', true],
    ['no, when the office removes it', minute(2), 'other', false],
    ['no, when the office removes it at once and nobody else has flown', minute(8), DEVICE_ID, false],
  ])('after the end, whether it is sent again: %s', (_, modificationTime, deviceIdentifier, expected) => {
    const own = { ...flown, modificationTime };
    const mission = {
      ...ended,
      modificationTime: minute(9),
      devices: [buildDeviceEntry({ deviceIdentifier })],
    };
    expect(mergeFlights(own, lacking, { ...ended, dirty: false }, mission).dirty).toBe(expected);
  });

  test.each<[string, Partial<Sortie>, string, true | undefined]>([
    ['both flew without a connection', { takeOff: 'unsent' }, 'other', true],
    ['this device has sent its flight', {}, 'other', undefined],
    ['the office has added one', { takeOff: 'unsent' }, DEVICE_ID, undefined],
  ])('is told of when %s', (_, own, deviceIdentifier, expected) => {
    const held = { ...landed(5), ...own, id: undefined, unsavedId: 'a' };
    const devices = [buildDeviceEntry({ deviceIdentifier })];
    expect(mergeFlights(held, landed(9), {}, { devices }).isFlownElsewhere).toBe(expected);
  });
});

test('a flight that another device was to land comes back when that has completed the mission without landing it', () => {
  const flight = { id: 10, status: SortieStatus.STARTED, startTime: minute(1) };
  const devices = [buildDeviceEntry({ endTime: minute(3) }), buildDeviceEntry({ deviceIdentifier: 'other' })];
  const after = (own: Partial<Sortie>) =>
    merge(
      { status: COMPLETED, devices, sorties: [buildServerSortie(flight)], modificationTime: minute(4) },
      { status: FLYING, missionStep: takeover, sorties: [buildSortie({ ...flight, ...own })] },
    );
  const merged = after({ takeOff: 'sent' });
  expect(merged).toMatchObject({ status: FLYING, dirty: true, localPrimaryDeviceInfo: { status: 'REQUIRE_UPDATE' } });
  expect(merged.missionStep).toBeUndefined();
  // Who has only looked on lands nothing.
  expect(after({})).toMatchObject({ status: COMPLETED, dirty: false });
});

test.each([
  ['completed it', COMPLETED, { status: FLYING, dirty: true }],
  ['ended its flying', DONE_FLYING, { status: FLYING, dirty: true }],
  ['cancelled it', CANCELLED, { status: FLYING, forBackup: true }],
])('a mission with a flight in the air stays open here when the office has %s', (_, status, expected) => {
  const localPrimaryDeviceInfo = { ...buildDeviceEntry(), status: 'SYNCED' as const };
  const flight = { id: 10, status: SortieStatus.STARTED, startTime: minute(1) };
  const mission = { status, devices: [buildDeviceEntry()], modificationTime: minute(2) };
  const local = { status: FLYING, localPrimaryDeviceInfo, sorties: [buildSortie(flight)] };
  expect(merge({ ...mission, sorties: [buildServerSortie(flight)] }, local)).toMatchObject(expected);
});
