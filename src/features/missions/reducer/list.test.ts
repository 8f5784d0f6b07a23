import type { UnknownAction } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { replaceMissionNotams } from '@/features/notams/actions';
import { updateOfflineMission, updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import {
  setMissionPlanningOrgStatus,
  setMissionPlanningOrgStatuses,
} from '@/features/planMission/actions/organisation';
import { deleteDraftByUnsavedMissionId } from '@/features/planMission/actions/saving';
import { buildMission, buildMissions, DEVICE_ID, minute } from '@/testing/builders';
import { clearMissingMission, insertMission, preserveMissingMission, setHasMissingMission } from '../actions/copies';
import * as actions from '../actions/list';
import { initialMissionListState as initial, type MissionId, type MissionListState } from '../types';
import { missionListReducer as reduce } from './list';

const after = (state: MissionListState, ...given: UnknownAction[]) => given.reduce(reduce, state);
const withMissions = (...ids: MissionId[]): MissionListState => ({
  ...initial,
  missionList: ids.map((id) => buildMission({ id })),
  additionalDataMissionList: ids.map((id) => ({ id })),
});
const ids = (list: { id: MissionId }[]) => list.map(({ id }) => id);
const refresh = (...missions: number[]) =>
  actions.updateMissions(
    missions.map((id) => buildMission({ id })),
    DEVICE_ID,
  );

test('a refresh keeps missions that only the device has, and what was fetched for those that stay', () => {
  const batterySets = actions.updateAdditionalDataMissionBatterySets(3, []);
  const state = after({ ...withMissions(1, 'local', 3), failed: true }, batterySets, refresh(3, 4));
  expect(ids(state.missionList)).toEqual(['local', 3, 4]);
  expect(state.additionalDataMissionList).toEqual([{ id: 'local' }, { id: 3, batterySets: [] }, { id: 4 }]);
  expect(state.failed).toBe(false);
});

test('a reply without news does not change the state, and one changed mission does not change the others', () => {
  const missions = buildMissions(4);
  const state = after(initial, actions.updateMissions(missions, DEVICE_ID));
  expect(reduce(state, actions.updateMissions(structuredClone(missions), DEVICE_ID))).toBe(state);
  const renamed = structuredClone(missions).map((mission) =>
    mission.id === 2 ? { ...mission, name: 'New' } : mission,
  );
  const { missionList } = reduce(state, actions.updateMissions(renamed, DEVICE_ID));
  expect(missionList.map((mission, i) => mission === state.missionList[i])).toEqual([true, false, true, true]);
});

test.each<[string, MissionId[], UnknownAction, MissionId[]]>([
  ['an update moves it to the end', [1, 2], actions.updateSingleMission(buildMission({ id: 1 })), [2, 1]],
  ['an insertion replaces it in its place', [1, 2], insertMission(buildMission({ id: 1 }), DEVICE_ID), [1, 2]],
  ['an insertion appends a new one', [1], insertMission(buildMission({ id: 2 }), DEVICE_ID), [1, 2]],
  ['it may get another id', [1, 2], actions.updateMissionByMissionId(1, buildMission({ id: 3 })), [2, 3]],
  ['it is deleted', [1, 2], actions.deleteMissionByMissionId(1), [2]],
  ['without an unsaved id no draft goes', [1, 2], deleteDraftByUnsavedMissionId(''), [1, 2]],
  [
    'planned offline, it stands under its unsaved id',
    [1],
    updateOfflineMission({ ...buildMission({ id: 9 }), unsavedMissionId: 'u' }),
    [1, 'u'],
  ],
  [
    'once posted it takes the place of the copy that a refresh has brought',
    ['u', 7],
    updatePostedOfflineMissionCandidate('u', buildMission({ id: 7 }), DEVICE_ID),
    [7],
  ],
])('a single mission: %s', (_, before, action, expected) => {
  expect(ids(reduce(withMissions(...before), action).missionList)).toEqual(expected);
});

test('data fetched for a mission goes to its entry, but only battery sets make a new one', () => {
  const state = after(
    withMissions(1),
    actions.updateAdditionalDataMissionNotams(2, []),
    actions.addAdditionalDataMissionException(2, 'No such place', minute(1)),
    actions.addAdditionalDataMissionException(1, 'No such place', minute(1)),
    actions.updateAdditionalDataMissionBatterySets(3, []),
    replaceMissionNotams(1, [{ id: 'A1' } as never]),
  );
  expect(state.additionalDataMissionList).toEqual([
    { id: 1, exceptions: [{ error: 'No such place', timestamp: minute(1) }] },
    { id: 3, batterySets: [] },
  ]);
  expect(state.missionList[0]?.notams).toEqual([{ id: 'A1' }]);
});

test('a mission gone from the server is set aside until the user has decided', () => {
  const gone = buildMission({ id: 1 });
  const state = after(withMissions(1, 2), setHasMissingMission(true, undefined, gone));
  expect(state).toMatchObject({ missionList: [{ id: 2 }], temporaryMission: gone });
  expect(after(state, clearMissingMission()).temporaryMission).toBeUndefined();
  const kept = after(state, preserveMissingMission({} as never, buildMission({ id: 'u' })));
  expect(ids(kept.missionList)).toEqual([2, 'u']);
  expect(kept.temporaryMission).toBeUndefined();
});

test('a failure is noted until the next refresh that is not optional', () => {
  const failed = after(initial, actions.missionsUpdateFailed(), actions.refreshMissionList(true));
  expect(failed.failed).toBe(true);
  expect(after(failed, actions.refreshMissionList()).failed).toBe(false);
  expect(after(failed, actions.refreshMissions()).failed).toBe(false);
});

test('the selected organisation has a fallback only while it is invalid', () => {
  const invalid = after(initial, actions.invalidOrganisation(6, 5));
  expect(invalid).toMatchObject({ orgSelected: 'INVALID', fallbackOrganisationId: 6 });
  const chosen = after(invalid, actions.pilotChangesOrganisation(6, 'INVALID'));
  expect(chosen).toMatchObject({ orgSelected: 6, fallbackOrganisationId: undefined });
  expect(after(chosen, actions.clearUpOrganisationList()).orgSelected).toBeNull();
});

test('only a successful sync with its time counts for an organisation', () => {
  const success = (orgId: number, time: string | null) =>
    setMissionPlanningOrgStatus(orgId, 'success', null, null, time);
  expect(reduce(initial, success(5, null))).toBe(initial);
  const failure = setMissionPlanningOrgStatus(6, 'error', null, null, minute(1));
  const statuses = setMissionPlanningOrgStatuses([success(5, minute(1)), failure, success(5, minute(2))]);
  expect(reduce(initial, statuses).orgUpdatedAt).toEqual({ 5: minute(2) });
});

test.each([logoutUser(), userChanged()])('$type leaves nothing of the person before', (action) => {
  expect(reduce({ ...withMissions(1), orgSelected: 5 }, action)).toBe(initial);
});
