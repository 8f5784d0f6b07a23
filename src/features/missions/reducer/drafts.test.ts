import type { UnknownAction } from '@reduxjs/toolkit';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import type { NoticeAcknowledgement } from '@/features/notices/types';
import { updateOfflineMissionResult, updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { saveDraftToMissionResult } from '@/features/planMission/actions/saving';
import { toOpenPlan } from '@/features/planMission/rules/storedPlan';
import type { NewMissionDetails, NewMissionLocation } from '@/features/planMission/types';
import { buildMission, buildMissionResult, DEVICE_ID, minute } from '@/testing/builders';
import { cloneMission, insertMission } from '../actions/copies';
import { updateMissions } from '../actions/list';
import { updateMissionDirty } from '../actions/sync';
import { initialMissionResultsState as initial, type MissionResultsState, MissionStatus } from '../types';
import { missionResultsReducer as reduce } from './results';

const { CANCELLED, COMPLETED, DELETED, DRAFT, READY_TO_FLY } = MissionStatus;

const after = (state: MissionResultsState, ...actions: UnknownAction[]) => actions.reduce(reduce, state);
const only = (state: MissionResultsState, ...actions: UnknownAction[]) => {
  const [result, ...others] = after(state, ...actions).missionResults;
  expect(others).toEqual([]);
  return result;
};

const served = buildMission({ id: 42, status: DRAFT, crewNotes: undefined });
const onServer = after(initial, insertMission(served, DEVICE_ID));
const opened = toOpenPlan(onServer.missionResults[0] ?? {});
const save = (details: Partial<NewMissionDetails> = {}, location: Partial<NewMissionLocation> = {}) =>
  saveDraftToMissionResult(
    { ...opened.newMissionDetails, ...details },
    { ...opened.newMissionLocation, ...location },
    'AUS',
    undefined,
  );
const local = { missionId: null, unsavedMissionId: 'u', name: 'Pier' };
const rename = save({ name: 'Pier' });
const posted = updatePostedOfflineMissionCandidate('u', served, DEVICE_ID);

test.each<[string, boolean, MissionResultsState, UnknownAction[]]>([
  ['a plan that the server does not know', true, initial, [save(local)]],
  ['the plan as it was opened', false, onServer, [save()]],
  ['a change that the form has not flagged', true, onServer, [rename]],
  ['a changed location', true, onServer, [save({}, { name: 'Weir' })]],
  ['the same change twice', true, onServer, [rename, rename]],
  ['the same change after it was sent', false, onServer, [rename, updateMissionDirty(42, false), rename]],
])('saving %s: unsent is %s', (_, dirty, state, actions) => {
  expect(only(state, ...actions)).toMatchObject({ dirty });
});

test('a clone counts as unsent once it is stored for the second time', () => {
  const state = after(initial, cloneMission(42));
  const id = state.clonedMissionResults[0]?.id;
  const store = save({ missionId: id, unsavedMissionId: id });
  expect(only(state, store)).toMatchObject({ id, dirty: false });
  expect(only(state, store, store)).toMatchObject({ dirty: true });
});

test('a plan that was read before its id arrived is saved as a change of that mission', () => {
  expect(only(initial, save(local), posted, save({ ...local, name: 'Weir', locationId: null }))).toMatchObject({
    id: 42,
    dirty: true,
    draftDetails: { name: 'Weir', missionId: 42, unsavedMissionId: null, locationId: served.locationId },
  });
});

test.each<[string, UnknownAction[], boolean]>([
  ["the server's draft", [insertMission(served, DEVICE_ID)], true],
  ['a refresh', [updateMissions([{ ...served, modificationTime: minute(5) }], DEVICE_ID)], true],
  [
    "the server's draft once all was accepted",
    [updateMissionDirty(42, false), insertMission(served, DEVICE_ID)],
    false,
  ],
  ['the mission made ready', [insertMission({ ...served, status: READY_TO_FLY }, DEVICE_ID)], false],
])('an unsent edit meets %s', (_, actions, stays) => {
  expect(only(onServer, rename, ...actions)).toMatchObject({
    dirty: stays,
    draftDetails: { name: stays ? 'Pier' : served.name },
  });
});

test("the office's changes replace all but the edits in a plan; without the server's copy all of the plan stays", () => {
  const refresh = updateMissions([{ ...served, modificationTime: minute(5), crewNotes: 'Gate code 4711' }], DEVICE_ID);
  expect(only(onServer, rename, refresh)).toMatchObject({
    draftDetails: { name: 'Pier', crewNotes: 'Gate code 4711' },
    editedFields: ['name'],
  });
  expect(only(initial, rename, refresh)?.draftDetails).toMatchObject({ name: 'Pier', crewNotes: null });
});

describe('the blank result of another workflow', () => {
  const blank = updateOfflineMissionResult(
    buildMissionResult({ id: 'u', unsavedMissionId: 'u', status: DRAFT, dirty: true }),
  );
  const acknowledge = updateNoticeAcknowledgement({ missionId: 'u', noticeId: 3 } as NoticeAcknowledgement);

  test('keeps the saved plan and the acknowledgements', () => {
    expect(only(initial, acknowledge, save(local), blank)).toMatchObject({
      jurisdiction: 'AUS',
      draftDetails: { name: 'Pier' },
      draftLocation: opened.newMissionLocation,
      noticeAcknowledgementList: [{ noticeId: 3 }],
    });
  });

  test("does not take the server's id away again", () => {
    expect(only(initial, save(local), posted, blank)?.id).toBe(42);
  });
});

test.each([
  [false, undefined],
  [true, 42],
])('a draft planned here that the list lacks: unsent %s, held %s', (dirty, id) => {
  const refresh = updateMissions([], DEVICE_ID);
  expect(only(initial, save(local), posted, updateMissionDirty(42, dirty), refresh)?.id).toBe(id);
});

test.each([DELETED, CANCELLED, COMPLETED])('an edited draft that is %s in the office waits for nothing', (status) => {
  const refresh = updateMissions([{ ...served, status, modificationTime: minute(5) }], DEVICE_ID);
  const result = only(onServer, rename, refresh, refresh);
  expect(result).toMatchObject({ status, dirty: false });
  expect(result?.forBackup).toBeFalsy();
});
