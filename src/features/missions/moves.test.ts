import { combineReducers, type UnknownAction } from '@reduxjs/toolkit';
import { runSaga } from 'redux-saga';
import { updateSetupInstantMission } from '@/features/instantMission/actions';
import type { InstantMissionResult } from '@/features/instantMission/types';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import { updateMissionStepsAnalytics } from '@/features/missionDetails/actions/screen';
import { moveToServerId } from '@/features/missionSync/sagas/offline/moveToServerId';
import { MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import type { NoticeAcknowledgement } from '@/features/notices/types';
import * as offline from '@/features/offlineMode/actions';
import { type OfflineMissionCandidate, OfflineModeStatus } from '@/features/offlineMode/types';
import { loadDraftData } from '@/features/planMission/actions/draft';
import { deleteDraftByMissionId, deleteDraftByUnsavedMissionId } from '@/features/planMission/actions/saving';
import { INITIAL_NEW_MISSION_DETAILS } from '@/features/planMission/types';
import { reducers } from '@/store/reducers';
import type { RootState } from '@/store/rootState';
import { buildFormResponse, buildMessage, buildMission, buildMissionResult, DEVICE_ID } from '@/testing/builders';
import { deleteUnableToSyncMission, insertMission, updateMissionResultForBackup } from './actions/copies';
import * as list from './actions/list';
import { startDummyFlightLogging } from './actions/run';
import { updateMissionDirty } from './actions/sync';
import { getMissionHasBeenChanged } from './rules/merge/changes';
import { findMovedMissions } from './rules/merge/interruptedMoves';
import { getAdditionalDataMissionListByMissionId, getMissionById, getMissionList } from './selectors/list';
import { getMissionResultById, getMissionResultList, getPresentMissionId } from './selectors/results';
import { type MissionId, MissionMessageType, MissionStatus } from './types';

const U = 'made-here';
const S = buildMission({ id: 7007, status: MissionStatus.DRAFT, locationId: 111 });
const move = offline.updatePostedOfflineMissionCandidate(U, S, DEVICE_ID);

const reduce = combineReducers(reducers);
const after = (state: RootState, ...actions: UnknownAction[]): RootState => actions.reduce(reduce, state);
const empty = after(reduce(undefined, { type: 'start' }), offline.updateOfflineModeStatus(5, OfflineModeStatus.SYNCED));

const answers = { [WorkflowStep.WFS_PRE_SUBMIT]: [buildFormResponse({ needsSync: true })] };

/** Makes the actions that put the id into every field that can hold one. */
const make = (id: string, status = MissionStatus.DRAFT): UnknownAction[] => {
  const noticeAcknowledgementList = [
    {
      orgId: 5,
      missionId: id,
      noticeId: 3,
      personId: 11,
      acknowledged: true,
      acknowledgementTime: '',
      forPlanMission: true,
    },
  ];
  const plan = { ...INITIAL_NEW_MISSION_DETAILS, missionId: id, unsavedMissionId: id, noticeAcknowledgementList };
  const candidate: OfflineMissionCandidate = { ...plan, readyTime: '' };
  const copy = buildMissionResult({
    id,
    unsavedMissionId: id,
    status,
    dirty: true,
    formResponses: answers,
    missionWorkflowVersion: undefined,
    modificationTime: undefined,
    draftDetails: plan,
    offlineCandidateDetails: candidate,
    noticeAcknowledgementList,
    discussions: [buildMessage({ missionId: id, status: MissionMessageType.UPLOADING })],
    airspaceAuthorisationApproval: {
      acceptAirspaceAuthorisation: { acceptTime: '', airspaceAuthorisationId: 1, missionId: id },
    },
  });
  const result = { ...copy, previousCopy: copy };
  const running: InstantMissionResult = { ...result, step: 'flying', nextStep: 'flying' };
  return [
    offline.updateOfflineMission({ ...buildMission({ readyTime: undefined }), unsavedMissionId: id }),
    offline.updateOfflineMissionResult(result),
    offline.updateOfflineMissionDraft(5, candidate),
    updateSetupInstantMission(running),
    loadDraftData(result),
    list.updateAdditionalDataMissionBatterySets(id, []),
    startDummyFlightLogging(id, 'flight', 'log.txt'),
    updateMissionStepsAnalytics(id, MissionSubStep.END_FLIGHT, ''),
  ];
};
const before = after(empty, ...make(U));
const moved = after(before, move);

/** The paths of all fields that hold the id. */
const placesOf = (id: MissionId, value: unknown, path = ''): string[] =>
  value && typeof value === 'object'
    ? Object.entries(value).flatMap(([name, inner]) => placesOf(id, inner, `${path}/${name}`))
    : value === id
      ? [path]
      : [];
const asId = (path: string) => !path.endsWith('/unsavedMissionId');
const resultIds = (state: RootState) => getMissionResultList(state).map(({ id }) => id);

describe('when the id arrives', () => {
  test('it replaces the unsaved one in every slice', () => {
    expect(placesOf(U, moved).filter(asId)).toEqual([]);
    expect(placesOf(S.id, moved).sort()).toEqual(
      [...placesOf(U, before).filter(asId), '/MissionDetailsReducer/dummyFlightLogging/missionId'].sort(),
    );
    const plan = { missionId: S.id, unsavedMissionId: null, locationId: 111 };
    expect(moved.PlanMissionReducer.newMissionDetails).toMatchObject(plan);
    expect(getMissionResultById(moved, S.id)).toMatchObject({
      unsavedMissionId: U,
      dirty: true,
      draftDetails: plan,
      discussions: [{ status: MissionMessageType.REQUIRES_UPLOADING }],
    });
    expect(moved.MissionDetailsReducer.dummyFlightLogging).not.toHaveProperty('unsavedMissionId');
  });

  test('the next refresh keeps the answers, and takes the mission for unchanged', () => {
    const ready = MissionStatus.READY_TO_FLY;
    const refreshed = after(empty, ...make(U, ready), move, list.updateMissions([{ ...S, status: ready }], DEVICE_ID));
    expect(getMissionResultById(refreshed, S.id)?.formResponses).toEqual(answers);
    expect(refreshed.MissionResultsReducer.instantMissionResult?.formResponses).toEqual(answers);
    expect(getMissionHasBeenChanged(S, getMissionResultById(moved, S.id) ?? {})).toBe(false);
  });

  test('another mission that is open stays as it is', () => {
    const both = after(before, ...make('other'));
    expect(placesOf('other', after(both, move))).toEqual(placesOf('other', both));
  });

  test.each<[string, RootState, boolean]>([
    ['there was no working copy', empty, false],
    ['a refresh has brought the only one', after(empty, insertMission(S, DEVICE_ID)), false],
    ['a refresh has brought a second one', after(before, insertMission(S, DEVICE_ID)), true],
  ])('one working copy has both ids when %s', (_, state, dirty) => {
    expect(getMissionResultList(after(state, move))).toMatchObject([{ id: S.id, unsavedMissionId: U, dirty }]);
  });

  test.each([
    ['counts', false, [S.id]],
    ['is lost once the crew has worked on the copy of a refresh', true, [U, S.id]],
  ])('the reply %s', async (_, isWorkedOn, ids) => {
    const overtaken = after(before, insertMission(S, DEVICE_ID), updateMissionDirty(S.id, isWorkedOn));
    let state = overtaken;
    const dispatch = (action: UnknownAction) => {
      state = after(state, action);
    };
    expect(await runSaga({ dispatch, getState: () => state }, moveToServerId, U, S).toPromise()).toBe(!isWorkedOn);
    expect(resultIds(state)).toEqual(ids);
    expect(state === overtaken).toBe(isWorkedOn);
    expect(getMissionById(state, S.id)).toEqual(S);
    expect(resultIds(after(overtaken, move))).toEqual(ids);
  });

  test.each([
    [U, S.id],
    ['other', 'other'],
    [S.id, S.id],
    [null, null],
  ])('who kept %s finds %s', (kept, present) => {
    expect(getPresentMissionId(after(moved, ...make('other')), kept)).toBe(present);
  });
});

describe('a start', () => {
  const start = (state: RootState) =>
    after(
      state,
      ...[...findMovedMissions(getMissionResultList(state), getMissionList(state))].map(([unsavedId, mission]) =>
        offline.updatePostedOfflineMissionCandidate(unsavedId, mission, DEVICE_ID),
      ),
    );

  test('finishes a move of which only the results were written', () => {
    expect(start({ ...before, MissionResultsReducer: moved.MissionResultsReducer })).toEqual(moved);
  });

  test('does not let what was stored late under the unsaved id replace the mission', () => {
    const state = after(moved, updateNoticeAcknowledgement({ missionId: U, noticeId: 4 } as NoticeAcknowledgement));
    expect(getMissionResultById(start(state), S.id)).toBe(getMissionResultById(moved, S.id));
  });

  test('changes nothing after a whole move', () => {
    const state = after(moved, list.updateSingleMission(S));
    expect(start(state)).toBe(state);
  });
});

describe('deleting', () => {
  test.each<[string, RootState, UnknownAction, MissionId]>([
    ['a draft by its unsaved id', before, deleteDraftByUnsavedMissionId(U), U],
    ['a mission by its unsaved id', before, list.deleteMissionByMissionId(U), U],
    ["a draft by the server's id", moved, deleteDraftByMissionId(S.id), S.id],
  ])('%s leaves nothing of it, and all of another', (_, state, deletion, id) => {
    // An unsaved id stays noted, so that a start can finish a deletion that was cut off.
    expect(placesOf(id, after(state, deletion))).toEqual(id === U ? ['/MissionResultsReducer/lastDeletedId'] : []);
    const other = after(empty, ...make('other'));
    expect(after(other, deletion)).toBe(other);
  });

  test("by the unsaved id spares a mission that has got the server's id since", () => {
    expect(after(moved, deleteDraftByUnsavedMissionId(U))).toBe(moved);
  });

  test('a copy that cannot be synced takes its candidate along, and leaves the mission listed', () => {
    const state = after(moved, updateMissionResultForBackup(7007, true), deleteUnableToSyncMission(7007));
    expect(resultIds(state)).toEqual([]);
    expect(placesOf(S.id, state.OfflineModeReducer)).toEqual([]);
    expect(state.MissionListReducer).toBe(moved.MissionListReducer);
  });

  test('does not happen in a refresh to a mission that the server does not know', () => {
    const refreshed = after(before, list.updateMissions([], DEVICE_ID));
    expect(placesOf(U, refreshed)).toEqual(placesOf(U, before));
    expect(getAdditionalDataMissionListByMissionId(refreshed, U)?.batterySets).toEqual([]);
  });
});
