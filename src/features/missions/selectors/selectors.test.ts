import { combineReducers } from '@reduxjs/toolkit';
import { mapValues } from 'es-toolkit';
import { AttachmentDetailsStatus, StoredAttachmentStatus } from '@/features/attachments/types';
import { Permissions, Roles } from '@/features/organisations/types';
import type { BatterySet, Equipment } from '@/features/planMission/types';
import { reducers } from '@/store/reducers';
import type { RootState } from '@/store/rootState';
import {
  buildCraft,
  buildDeviceEntry,
  buildMessage,
  buildMission,
  buildMissionResult,
  buildMissions,
  buildOrganisation,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import {
  type DisplayableMission,
  type LocalPrimaryDeviceInfo,
  MissionMessageType,
  type MissionResult,
  MissionStatus,
  MissionType,
} from '../types';
import * as currentMission from './currentMission';
import * as currentResult from './currentResult';
import * as inProgress from './inProgress';
import * as list from './list';
import { getHasPendingUploads } from './pendingUploads';
import * as results from './results';

const initial = combineReducers(reducers)(undefined, { type: 'start' }) as RootState;

type Changes = { [Slice in keyof RootState]?: Partial<RootState[Slice]> };
const stateWith = (changes: Changes) => {
  const slices = mapValues(changes, (fields, slice) => ({ ...initial[slice], ...fields }));
  return { ...initial, ...slices } as RootState;
};

const stateOf = (missionResults: MissionResult[], missionList: DisplayableMission[] = [], changes: Changes = {}) =>
  stateWith({
    MissionResultsReducer: { missionResults },
    MissionListReducer: { missionList, orgSelected: 5, organisationList: [buildOrganisation()] },
    MissionSelectionReducer: { currentMissionId: 1 },
    ...changes,
  });

const dummy = { id: 2, isDummy: true };
const real = { id: 1, isDummy: false };

test('an action on one mission does not change what is selected from all missions', () => {
  const missions = buildMissions(8);
  const held = missions.map(({ id, status }) => buildMissionResult({ id, status }));
  const before = stateOf(held, missions);
  const after = stateOf(
    held.map((result) => (result.id === 3 ? { ...result, sorties: [buildSortie()] } : result)),
    missions.map((mission) => (mission.id === 1 ? { ...mission, name: 'Renamed' } : mission)),
  );
  expect(inProgress.getFilterInProgressFromCurrentOrg(before).map(({ mission }) => mission.id)).toEqual([3, 7]);
  for (const select of [inProgress.getFilterInProgressFromCurrentOrg, list.getMissionIdList, results.getDirtyMissions])
    expect(select(after)).toBe(select(before));
});

test('a row finds its mission without a search through the list', () => {
  let reads = 0;
  const counted = buildMissions(1000).map((mission) => {
    const { id } = mission;
    return Object.defineProperty(mission, 'id', {
      get: () => {
        reads += 1;
        return id;
      },
    });
  });
  const state = stateOf(counted as unknown as MissionResult[], counted);
  reads = 0;
  for (let id = 1; id <= 1000; id++) {
    expect(list.getMissionById({ ...state }, id)).toBe(counted[id - 1]);
    expect(results.getMissionResultById({ ...state }, id)).toBe(counted[id - 1]);
  }
  expect(reads).toBeLessThan(5000);
  expect(list.getMissionById(state, '7' as string)).toBeUndefined();
});

// ---- the list and the organisations

test.each(['INVALID', null] as const)('with the organisation %s nothing is allowed', (orgSelected) => {
  const state = stateWith({
    MissionListReducer: { orgSelected, organisationList: [buildOrganisation()], missionList: [buildMission()] },
    MissionResultsReducer: { missionResults: [buildMissionResult({ status: MissionStatus.FLYING })] },
  });
  expect(list.getSelectedOrgDetail(state)).toBeNull();
  expect(list.getSelectedOrgName(state)).toBeNull();
  expect(list.getSelectedOrgOwner(state)).toBe(false);
  expect(list.getSelectedOrgAddMissionPermission(state)).toBe(false);
  expect(list.getSelectedOrgIsPilotRole(state)).toBe(false);
  expect(list.getSelectedOrgDateFormats(state).timeFormat).toBe('HH:mm');
  expect(list.getSelectedOrgTimeZone(state)).toBeTruthy();
  expect(list.getOrgUpdatedAt(state, orgSelected)).toBeNull();
  expect(inProgress.getFilterInProgressFromOtherOrgs(state)).toEqual([]);
});

const { MISSION_ADD_OWN, MISSION_SUBMIT, MISSION_INSTANT_MISSION } = Permissions;
test.each<[string, string[], string[], [boolean, boolean, boolean]]>([
  [
    'a planner with instant missions',
    [MISSION_ADD_OWN, MISSION_SUBMIT, MISSION_INSTANT_MISSION],
    [Roles.PILOT_PLANNER],
    [false, true, false],
  ],
  ['a planner without', [MISSION_ADD_OWN, MISSION_SUBMIT], [Roles.PLANNER], [false, false, true]],
  ['a pilot who only flies instant missions', [MISSION_INSTANT_MISSION], [Roles.PILOT], [true, false, false]],
  [
    'a pilot who may do it all',
    [MISSION_ADD_OWN, MISSION_SUBMIT, MISSION_INSTANT_MISSION],
    [Roles.PILOT],
    [false, false, false],
  ],
])('the home of %s', (_, permissions, roles, home) => {
  const state = stateWith({
    MissionListReducer: { orgSelected: 5, organisationList: [buildOrganisation({ permissions, roles })] },
  });
  expect([
    list.getCanSwitchToMissionListAndInstantMission(state),
    list.getCanPlanBothButNotAPilotAndWithInstantMissionPermission(state),
    list.getCanPlanBothButNotAPilotAndNoInstantMissionPermission(state),
  ]).toEqual(home);
  expect(list.getSelectedOrgPilotRolesOnly(state)).toEqual(roles.filter((role) => role !== Roles.PLANNER));
});

test('a refresh that runs hides that the last one failed', () => {
  const failed = stateWith({ MissionListReducer: { failed: true } });
  expect(list.getMissionListStatus(failed)).toBe('FAILED');
  const loading = { ...failed.AsyncStateReducer, missionList: { loading: true } };
  expect(list.getMissionListStatus({ ...failed, AsyncStateReducer: loading })).toBe('LOADING');
});

test.each([
  [true, [1, 2]],
  [false, [1]],
  [undefined, undefined],
])('on a mission whose dummy mark is %s', (isDummy, offered) => {
  const mission = buildMission({
    crafts: [buildCraft(real), buildCraft(dummy)],
    equipment: [real, dummy] as Equipment[],
    isDummy: isDummy as boolean,
  });
  const state = stateWith({
    MissionListReducer: {
      missionList: [mission],
      additionalDataMissionList: [{ id: 1, batterySets: [real, dummy] as BatterySet[] }],
    },
    MissionSelectionReducer: { currentMissionId: 1 },
  });
  const ids = (resources?: { id: number }[]) => resources?.map(({ id }) => id);
  expect(ids(currentMission.getCurrentMissionCrafts(state))).toEqual(offered);
  expect(ids(currentMission.getCurrentMissionEquipment(state))).toEqual(offered);
  expect(ids(currentMission.getCurrentMissionBatterySets(state))).toEqual(offered ?? []);
});

test("the working copy tells what is in progress, not the server's record", () => {
  const missions = [
    buildMission({ id: 1, status: MissionStatus.FLYING }),
    buildMission({ id: 2, status: MissionStatus.READY_TO_FLY }),
    buildMission({ id: 3, status: MissionStatus.FLYING }),
    buildMission({ id: 4, organisationId: 6 }),
  ];
  const state = stateOf(
    [
      buildMissionResult({ id: 1, status: MissionStatus.PREPARED }),
      buildMissionResult({ id: 2, status: MissionStatus.ON_SITE }),
      buildMissionResult({ id: 4, status: MissionStatus.DONE_FLYING }),
    ],
    missions,
  );
  expect(inProgress.getFilterInProgressFromCurrentOrg(state)).toEqual([
    { status: MissionStatus.ON_SITE, mission: missions[1] },
  ]);
  expect(inProgress.getFilterInProgressFromOtherOrgs(state)).toEqual([
    { status: MissionStatus.DONE_FLYING, mission: missions[3] },
  ]);
});

// ---- the open mission's working copy

test('without a working copy', () => {
  const state = stateOf([]);
  expect(currentResult.getCurrentMissionResult(state)).toBeNull();
  expect(currentResult.getCurrentSortie(state)).toMatchObject({ number: null, equipmentIds: [] });
  expect(currentResult.getCurrentSortieStatus(state)).toBeNull();
  expect(currentResult.getCurrentMissionSubStep(state)).toBeNull();
  expect(currentResult.getLocalPrimaryDeviceInfo(state)).toBeNull();
  expect(currentResult.getCurrentMissionResultsRenderKey(state)).toBe('default');
  expect(currentResult.getApprovalConditionsAccepted(state)).toBe(false);
  expect(currentResult.getServiceabilitySignoffDone(state)).toBeUndefined();
  expect(currentResult.getDevicePrimaryRole(state)).toBe(false);
});

test('the current flight is the last of the list, whatever its number', () => {
  const sorties = [3, 1, 2].map((number) => buildSortie({ number }));
  expect(currentResult.getCurrentSortieNumber(stateOf([buildMissionResult({ sorties })]))).toBe(2);
});

test.each<[MissionStatus, Partial<LocalPrimaryDeviceInfo>, boolean]>([
  [MissionStatus.PREPARED, { deviceIdentifier: 'another' }, true],
  [MissionStatus.ON_SITE, { deviceIdentifier: 'another' }, false],
  [MissionStatus.ON_SITE, {}, true],
  [MissionStatus.ON_SITE, { endTime: minute(9) }, false],
  [MissionStatus.ON_SITE, { endTime: undefined }, false],
])('%s with the primary device %j: leads %s', (status, device, leads) => {
  const localPrimaryDeviceInfo: LocalPrimaryDeviceInfo = { ...buildDeviceEntry(), status: 'SYNCED', ...device };
  const state = stateOf([buildMissionResult({ status, localPrimaryDeviceInfo })], [], {
    NativeCapabilitiesReducer: {
      deviceInfo: { ...initial.NativeCapabilitiesReducer.deviceInfo, uniqueId: DEVICE_ID },
    },
  });
  expect(currentResult.getDevicePrimaryRole(state)).toBe(leads);
});

test('every RPA that was flown needs a sign-off, and every condition an acceptance', () => {
  const signoff = { serviceability: null, unserviceablePresetIssuesIndex: [] };
  const condition = { isApprovalConditionsViewOnly: false, acceptApproval: { missionApprovalId: 1 } };
  const result = buildMissionResult({
    sorties: [buildSortie({ craftId: 7 }), buildSortie({ craftId: null, unlistedRpaId: 'x' })],
    serviceabilitySignoff: [{ ...signoff, rpaId: 7, unlistedRpaId: null }],
    approvalConditions: [true, false].map((approvalConditionsAccepted, id) => ({
      ...condition,
      id,
      approvalConditionsAccepted,
    })),
  });
  expect(currentResult.getServiceabilitySignoffDone(stateOf([result]))).toBe(false);
  expect(currentResult.getApprovalConditionsAccepted(stateOf([result]))).toBe(false);
  const done = buildMissionResult({
    ...result,
    serviceabilitySignoff: [...(result.serviceabilitySignoff ?? []), { ...signoff, rpaId: null, unlistedRpaId: 'x' }],
    approvalConditions: result.approvalConditions?.slice(0, 1),
  });
  expect(currentResult.getServiceabilitySignoffDone(stateOf([done]))).toBe(true);
  expect(currentResult.getApprovalConditionsAccepted(stateOf([done]))).toBe(true);
});

test('messages stand newest first, by the time at which the server took them', () => {
  const discussions = [
    buildMessage({ body: 'first', issuedAt: minute(10), updatedAt: minute(30) }),
    buildMessage({ body: 'second', issuedAt: minute(20), status: MissionMessageType.REQUIRES_UPLOADING }),
    buildMessage({ body: 'third', issuedAt: minute(25), status: MissionMessageType.UPLOADING }),
  ];
  const state = stateOf([buildMissionResult({ discussions })]);
  const bodies = (messages = currentResult.getCurrentMissionResultDiscussions(state)) =>
    messages?.map(({ body }) => body);
  expect(bodies(currentResult.getCurrentMissionResultDiscussionsByDate(state))).toEqual(['first', 'third', 'second']);
  expect(bodies(currentResult.getCurrentMissionResultSyncedDiscussions(state))).toEqual(['first']);
  expect(bodies(currentResult.getCurrentMissionResultPendingDiscussions(state))).toEqual(['second']);
  expect(bodies()).toEqual(['first', 'second', 'third']);
});

// ---- what waits to be sent

const { DRAFT, COMPLETED, FLYING, DONE_FLYING, ON_SITE, AWAITING_SYNC } = MissionStatus;

test('an ended mission that has got the server’s id is posted like any other', () => {
  const ended = { dirty: true, status: COMPLETED };
  const state = stateOf([
    buildMissionResult({ ...ended, id: 1, unsavedMissionId: 'a' }),
    buildMissionResult({ ...ended, id: 2 }),
    buildMissionResult({ ...ended, id: 'b', unsavedMissionId: 'b' }),
  ]);
  const ids = (missions: MissionResult[]) => missions.map(({ id }) => id);
  expect(ids(results.getDirtyDoneMissionResults(state))).toEqual([1, 2]);
  expect(ids(results.getDirtyUnsavedMissionResults(state))).toEqual(['b']);
  expect(ids(results.getDirtyServerMissions(state))).toEqual([1, 2]);
});

const candidatesOf = (missionId: number | string, organisationId = 5): Changes => ({
  OfflineModeReducer: {
    offlineMissionPlanningDetailsList: [
      { organisationId, offlineMissionCandidates: [{ missionId }] },
    ] as RootState['OfflineModeReducer']['offlineMissionPlanningDetailsList'],
  },
});
const attachmentOf = (fields: object): Changes => ({
  AttachmentReducer: {
    attachmentList: [
      { entityType: 'Mission', status: StoredAttachmentStatus.REQUIRES_UPLOADING, ...fields },
    ] as RootState['AttachmentReducer']['attachmentList'],
  },
});
const flightPhoto = attachmentOf({ entityType: 'Sortie', missionId: 1, entityId: null, entityUnsavedId: 'f' });
const detailsOf = (missionId: number | string): Changes => ({
  AttachmentReducer: {
    attachmentDetailsList: [
      { missionId, attachmentId: 1, description: null, name: 'a', status: AttachmentDetailsStatus.REQUIRES_UPDATE },
    ],
  },
});
const instant = buildMission({ id: 'a', type: MissionType.INSTANT_MISSION, status: FLYING });
const draftDetails = initial.PlanMissionReducer.newMissionDetails;
const offlineCandidateDetails = { missionId: 1 } as MissionResult['offlineCandidateDetails'];
const unsent = [buildMessage({ status: MissionMessageType.REQUIRES_UPLOADING })];
const unsentClaim = { ...buildDeviceEntry(), status: 'REQUIRE_UPDATE' as const };
type Log = RootState['FlightLoggingReducer']['flightLogList'][number];
type Activity = RootState['InFieldMaintenanceReducer']['inFieldMaintenanceActivities'][number];

test.each<[string, boolean, Partial<MissionResult>, DisplayableMission[], Changes?]>([
  ['nothing', false, {}, [buildMission()]],
  ['a changed draft', true, { dirty: true, status: DRAFT }, []],
  ['a new draft', true, { id: 'a', dirty: true, status: DRAFT, draftDetails }, []],
  ['a new draft without details', false, { id: 'a', dirty: true, status: DRAFT }, []],
  ['a mission planned offline', true, {}, [], candidatesOf('a')],
  [
    'one of another organisation',
    true,
    { id: 'a', offlineCandidateDetails },
    [buildMission({ id: 'a' })],
    candidatesOf('a', 6),
  ],
  ['a posted one with its working copy', true, {}, [], candidatesOf(1)],
  ['a posted one without', false, {}, [], candidatesOf(2)],
  ['a working copy that has just been posted', true, { offlineCandidateDetails }, []],
  ['a draft submitted elsewhere', false, { dirty: true, status: DRAFT, submittedElsewhere: 'told' }, []],
  ['a flown mission', true, { dirty: true, status: FLYING }, []],
  ['a flown mission not posted yet', false, { id: 'a', dirty: true, status: FLYING }, []],
  ['one that waits for a backup', false, { dirty: true, status: FLYING, forBackup: true }, []],
  ['a draft that waits for a backup', true, { dirty: true, status: DRAFT, forBackup: true }, []],
  ['a photo of a listed mission', true, {}, [buildMission()], attachmentOf({ entityId: 1 })],
  ['a photo of a mission that is no longer listed', true, {}, [], attachmentOf({ entityId: 1 })],
  ['a photo of a mission not posted yet', false, {}, [instant], attachmentOf({ entityId: 'a' })],
  [
    'a photo of a flight without an id',
    false,
    { sorties: [buildSortie({ unsavedId: 'f' })] },
    [buildMission()],
    flightPhoto,
  ],
  [
    'a photo of a flight that has one now',
    true,
    { sorties: [buildSortie({ id: 9, unsavedId: 'f' })] },
    [buildMission()],
    flightPhoto,
  ],
  ['a photo of a flight that is gone', true, {}, [buildMission()], flightPhoto],
  ['a photo of a flight whose mission is no longer listed', true, {}, [], flightPhoto],
  ['a new name for a file', true, {}, [], detailsOf(1)],
  ['a new name in a mission not posted yet', false, {}, [], detailsOf('a')],
  [
    'maintenance done in the field',
    true,
    {},
    [],
    { InFieldMaintenanceReducer: { inFieldMaintenanceActivities: [{ dirty: true } as Activity] } },
  ],
  ['an instant mission that has moved on', true, { id: 'a', status: DONE_FLYING }, [instant]],
  ['an instant mission as it is listed', true, { id: 'a', status: FLYING }, [instant]],
  ['an instant mission that has fallen behind', false, { id: 'a', status: ON_SITE }, [instant]],
  [
    'an instant mission that is listed as ended',
    false,
    { id: 'a', status: COMPLETED },
    [{ ...instant, status: COMPLETED }],
  ],
  ['an instant mission that the server knows', false, { status: DONE_FLYING }, [{ ...instant, id: 1 }]],
  ['an instant mission that has lost its working copy', false, {}, [{ ...instant, status: AWAITING_SYNC }]],
  [
    'a flight log',
    true,
    {},
    [],
    { FlightLoggingReducer: { flightLogList: [{ status: StoredAttachmentStatus.REQUIRES_UPLOADING } as Log] } },
  ],
  ['a takeover', true, { status: FLYING, localPrimaryDeviceInfo: unsentClaim }, []],
  ['a claim of a mission that has ended', false, { status: COMPLETED, localPrimaryDeviceInfo: unsentClaim }, []],
  ['a message', true, { discussions: unsent }, []],
  ['a message that has arrived', false, { discussions: [buildMessage()] }, []],
  ['a message of a mission not posted yet', false, { id: 'a', discussions: unsent }, []],
])('%s: waits %s', (_, waits, result, missions, ...[changes]) => {
  expect(getHasPendingUploads(stateOf([buildMissionResult(result)], missions, changes))).toBe(waits);
});
