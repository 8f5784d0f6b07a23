import type { UnknownAction } from '@reduxjs/toolkit';
import { updateMultipleServerDocumentation } from '@/features/documentation/actions';
import type { ServerDocumentation } from '@/features/documentation/types';
import {
  finishFlyingInstantMission,
  flyInstantMission,
  resetInstantMission,
  updateSetupInstantMission,
} from '@/features/instantMission/actions';
import type { InstantMissionResult } from '@/features/instantMission/types';
import { logoutUser, userChanged } from '@/features/login/actions';
import { Serviceability } from '@/features/maintenance/types';
import * as flights from '@/features/missionDetails/actions/flights';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import { MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import {
  updateOfflineMission,
  updateOfflineMissionResult,
  updatePostedOfflineMissionCandidate,
} from '@/features/offlineMode/actions';
import { deleteDraftByUnsavedMissionId, saveDraftToMissionResult } from '@/features/planMission/actions/saving';
import { PRE_SUBMIT } from '@/features/planMission/rules/presubmit';
import { INITIAL_NEW_MISSION_DETAILS, INITIAL_NEW_MISSION_LOCATION } from '@/features/planMission/types';
import { DurationSource, SortieStatus } from '@/features/sortie/types';
import {
  buildDeviceEntry,
  buildFormResponse,
  buildMessage,
  buildMission,
  buildMissionResult,
  buildMissions,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import * as approvals from '../actions/approvals';
import * as copies from '../actions/copies';
import { updateMissions } from '../actions/list';
import * as run from '../actions/run';
import * as sync from '../actions/sync';
import {
  initialMissionResultsState as initial,
  MissionMessageType,
  type MissionResult,
  type MissionResultsState,
  MissionStatus,
} from '../types';
import { missionResultsReducer as reduce } from './results';

const { COMPLETED, DONE_FLYING, DRAFT, FLYING, ON_SITE, READY_TO_FLY } = MissionStatus;

const withResults = (...missionResults: MissionResult[]): MissionResultsState => ({ ...initial, missionResults });
const after = (state: MissionResultsState, ...actions: UnknownAction[]) => actions.reduce(reduce, state);
/** The working copy after these actions. */
const changed = (fields: Partial<MissionResult>, ...actions: UnknownAction[]) => {
  const [result] = after(withResults(buildMissionResult(fields)), ...actions).missionResults;
  if (!result) throw new Error('no result');
  return result;
};
const ids = ({ missionResults }: MissionResultsState) => missionResults.map(({ id }) => id);

describe('whole copies', () => {
  test('a refresh keeps what is only on the device, merges in order and appends what is new', () => {
    const state = withResults(
      buildMissionResult({ id: 3 }),
      buildMissionResult({ id: 'local' }),
      buildMissionResult({ id: 1 }),
      buildMissionResult({ id: 10 }),
      buildMissionResult({ id: 11, unsavedMissionId: 'posted' }),
      buildMissionResult({ id: 12, dirty: true }),
      buildMissionResult({ id: 13, forBackup: true }),
      buildMissionResult({ id: 14, discussions: [buildMessage({ status: MissionMessageType.UPLOADING })] }),
    );
    const missions = [4, 1, 3, 2].map((id) => buildMission({ id }));
    expect(ids(after(state, updateMissions(missions, DEVICE_ID)))).toEqual(['local', 11, 12, 13, 14, 3, 1, 4, 2]);
  });

  test('a reply that says nothing new leaves the state the same', () => {
    const reply = () => updateMissions(buildMissions(8), DEVICE_ID);
    const state = after(initial, reply(), reply());
    expect(reduce(state, reply())).toBe(state);
  });

  test.each([
    { server: COMPLETED, local: FLYING, forDelete: true },
    { server: DONE_FLYING, local: FLYING, forDelete: false },
    { server: FLYING, local: COMPLETED, forDelete: false },
  ])('the running instant mission, $local here and $server there: over is $forDelete', (row) => {
    const running = { ...buildMissionResult({ status: row.local, dirty: true }), step: 'flying', nextStep: 'flying' };
    const state = { ...initial, instantMissionResult: running as InstantMissionResult };
    const mission = buildMission({ status: row.server, modificationTime: minute(5) });
    expect(after(state, updateMissions([mission], DEVICE_ID)).instantMissionResult?.forDelete).toBe(row.forDelete);
    expect(after(state, updateMissions([], DEVICE_ID)).instantMissionResult).toBe(running);
  });

  test('the running instant mission is marked for backup as its working copy is', () => {
    const copy = buildMissionResult({ status: FLYING });
    const running = { ...copy, step: 'flying', forDelete: true } as InstantMissionResult;
    const state = { ...withResults(copy), instantMissionResult: running };
    const marked = after(state, copies.updateMissionResultForBackup(1, true, 'Gone'));
    expect(marked.instantMissionResult).toMatchObject({ forBackup: true, forBackupMessage: 'Gone', forDelete: true });
    const { instantMissionResult } = after(marked, copies.updateMissionResult(copy));
    expect(instantMissionResult).toEqual({ ...running, forDelete: false });
  });

  test('an inserted mission replaces the copy, except for what the server does not have', () => {
    const waiting = buildMessage({ status: MissionMessageType.REQUIRES_UPLOADING, body: 'Late' });
    const answers = { [WorkflowStep.WFS_PRE_SUBMIT]: [buildFormResponse()] };
    const result = changed(
      {
        unsavedMissionId: 'u',
        dirty: true,
        syncing: true,
        formResponses: answers,
        noticeAcknowledgementList: undefined,
        discussions: [waiting],
      },
      copies.insertMission(buildMission({ discussions: [buildMessage()] }), DEVICE_ID),
    );
    expect(result).toMatchObject({ unsavedMissionId: 'u', dirty: false, syncing: false, formResponses: answers });
    expect(result.noticeAcknowledgementList).toBeUndefined();
    expect(result.discussions).toEqual([buildMessage(), waiting]);
  });

  test('a mission made offline takes the id of the server, and the place of a copy that a refresh has brought', () => {
    const state = withResults(
      buildMissionResult({
        id: 'u',
        unsavedMissionId: 'u',
        dirty: true,
        discussions: [buildMessage({ status: MissionMessageType.UPLOADING })],
      }),
      buildMissionResult({ id: 7 }),
    );
    const { missionResults } = after(
      state,
      updatePostedOfflineMissionCandidate('u', buildMission({ id: 7 }), DEVICE_ID),
    );
    expect(missionResults).toEqual([expect.objectContaining({ id: 7, unsavedMissionId: 'u', dirty: true })]);
    expect(missionResults[0]?.discussions?.[0]?.status).toBe(MissionMessageType.REQUIRES_UPLOADING);
  });

  test('a copy for backup is marked and removed by the id of its original', () => {
    const state = after(
      withResults(buildMissionResult({ id: 42 }), buildMissionResult({ id: 43, forBackupMessage: 'old' })),
      copies.updateMissionResultForBackup(42, true, 'Gone'),
      copies.updateMissionResultForBackup(43, true),
    );
    expect(state.missionResults).toMatchObject([
      { originalMissionId: 42, forBackup: true, forBackupMessage: 'Gone' },
      { originalMissionId: 43, forBackupMessage: undefined },
    ]);
    expect(ids(after(state, copies.deleteUnableToSyncMission(42)))).toEqual([43]);
    const unmarked = withResults(buildMissionResult({ id: 42 }));
    expect(reduce(unmarked, copies.deleteUnableToSyncMission(42))).toBe(unmarked);
  });

  test('the mission open in planning that is gone from the server is set aside, then kept or forgotten', () => {
    const gone = buildMissionResult({ id: 5 });
    const state = after(withResults(gone), copies.setHasMissingMission(true, gone, buildMission({ id: 5 })));
    expect(state).toMatchObject({ missionResults: [], hasMissingMission: true, temporaryMission: gone });
    const copy = { ...gone, id: 'u', unsavedMissionId: 'u' };
    expect(after(state, copies.preserveMissingMission(copy, buildMission({ id: 'u' })))).toEqual(withResults(copy));
    expect(after(state, copies.clearMissingMission())).toEqual(initial);
  });

  test('a mission planned offline is added once and ready when its planning is done', () => {
    const offline = buildMissionResult({ id: 'u', status: DRAFT });
    const added = after(initial, updateOfflineMissionResult(offline));
    expect(added.missionResults).toEqual([offline]);
    const mission = { ...buildMission({ id: 'u', status: READY_TO_FLY }), unsavedMissionId: 'u' };
    expect(reduce(added, updateOfflineMission(mission, false))).toBe(added);
    expect(reduce(added, updateOfflineMission(mission, true)).missionResults[0]?.status).toBe(READY_TO_FLY);
    const replaced = after(added, updateOfflineMissionResult({ ...offline, ruleset: 'AUS' }));
    expect(replaced.missionResults).toEqual([{ ...offline, ruleset: 'AUS' }]);
  });

  test.each([logoutUser(), userChanged()])('$type leaves nothing of the person before', (action) => {
    expect(after({ ...withResults(buildMissionResult()), lastSyncDateTime: minute(0) }, action)).toBe(initial);
  });
});

describe('the exchange with the server', () => {
  test('an upload clears the errors of its mission, of which the last thirty are kept', () => {
    const failures = Array.from({ length: 31 }, (_, i) => sync.postMissionDataFailed(1 + (i % 2), `${i}`));
    const failed = after(withResults(buildMissionResult({ dirty: true })), ...failures);
    expect(failed.missionErrors.map(({ lastError }) => lastError)).toEqual(failures.slice(1).map((_, i) => `${i + 1}`));
    expect(failed.lastSyncDateTime).toBe(failed.missionErrors.at(-1)?.timestamp);
    const { missionErrors, missionResults } = after(failed, sync.uploadMissionDone(buildMission()));
    expect(missionErrors.every(({ id, isCleared }) => Boolean(isCleared) === (id === 1))).toBe(true);
    expect(missionResults[0]?.dirty).toBe(false);
  });

  test('the retry count outlives a new try and ends with a success', () => {
    const failed = [1, 'failed', 'no reply', minute(1), 2] as const;
    const retried = changed({}, sync.updateMissionSyncStatus(...failed), sync.updateMissionSyncStatus(1, 'syncing'));
    expect(retried).toMatchObject({ syncStatus: 'syncing', syncRetryCount: 2, syncError: undefined });
    expect(changed(retried, sync.updateMissionSyncStatus(1, 'idle')).syncRetryCount).toBe(0);
  });

  test('answers of the mission and of its flights are marked', () => {
    const formResponses = { [WorkflowStep.WFS_PRE_FLIGHT]: [buildFormResponse({ needsSync: true })] };
    const result = changed(
      { formResponses, sorties: [buildSortie({ formResponses })] },
      sync.updateFormResponsesNeedsSync(1, false),
    );
    expect(JSON.stringify(result)).not.toContain('"needsSync":true');
  });

  test('messages of a mission that the server does not know are left alone', () => {
    const sender = buildMessage().sender;
    const state = after(
      withResults(buildMissionResult({ id: 'u', discussions: undefined })),
      sync.sendMissionMessage('u', 'Hello', minute(1), MissionMessageType.UPLOADING, sender),
    );
    expect(state.missionResults[0]?.discussions).toHaveLength(1);
    expect(reduce(state, sync.storeRemoteMissionDiscussions('u', []))).toBe(state);
    const mark = sync.updateMissionDiscussionsUploadingStatus('u', MissionMessageType.UPLOADED, 'Hello');
    expect(reduce(state, mark)).toBe(state);
  });

  test('accepting conditions changes that approval alone and asks for no upload', () => {
    const condition = (id: number) => ({
      id,
      approvalConditionsAccepted: false,
      isApprovalConditionsViewOnly: false,
      acceptApproval: { missionApprovalId: id },
    });
    const accepted = changed(
      { approvalConditions: [condition(1), condition(2)] },
      approvals.acceptApprovalConditions(1, 2, minute(3)),
      approvals.updateAirspaceAuthorisationApproval(1, true),
      approvals.acceptAirspaceAuthorisationApproval(1, 8, minute(4)),
    );
    expect(accepted).toMatchObject({
      dirty: false,
      approvalConditions: [
        condition(1),
        { approvalConditionsAccepted: true, acceptApproval: { acceptTime: minute(3), missionApprovalId: 2 } },
      ],
      airspaceAuthorisationApproval: {
        isApprovalViewOnly: true,
        airspaceAuthorisationAccepted: true,
        acceptAirspaceAuthorisation: { acceptTime: minute(4), airspaceAuthorisationId: 8, missionId: 1 },
      },
    });
  });

  test('another device that takes over leaves no claim here', () => {
    expect(changed({}, sync.forceTakeoverMissionPrimaryDevice(1))).toMatchObject({
      localPrimaryDeviceInfo: null,
      missionStep: {
        missionMainStep: MissionMainStep.PRE_MISSION,
        missionSubStep: MissionSubStep.TAKEOVER_PRIMARY_ROLE,
      },
    });
  });
});

describe('a mission being run', () => {
  beforeEach(() => jest.useFakeTimers({ now: Date.parse('2026-12-01T10:00:00.500Z') }));
  afterEach(() => jest.useRealTimers());
  const NOW = '2026-12-01T10:00:00Z';

  test('its status, its start and what is still to send follow the steps', () => {
    const onSite = changed({ actualStartTime: minute(0) }, run.activateMission(1));
    expect(onSite).toMatchObject({ status: ON_SITE, actualStartTime: NOW, dirty: true });
    jest.setSystemTime(Date.parse(minute(5000)));
    const flying = changed({ ...onSite, sorties: [buildSortie()] }, run.startMission(1));
    expect(flying).toMatchObject({ status: FLYING, actualStartTime: NOW, sorties: [] });
    const back = changed(flying, run.onPostMissionDocumentation(1), run.backToFly(1));
    expect(back).toMatchObject({ status: FLYING, backToFly: true });
    expect(changed(back, run.onPostMissionDocumentation(1)).backToFly).toBeUndefined();
    const step = run.updateNextStep(1, MissionMainStep.PRE_FLIGHT, MissionSubStep.PRE_FLIGHT);
    expect(changed({}, step).dirty).toBe(false);
  });

  test('a new flight takes the number after the highest', () => {
    const add = flights.newSortie(1, 11, 21, 41, DEVICE_ID);
    const result = changed({ sorties: [buildSortie({ id: 1, number: 1 }), buildSortie({ id: 3, number: 3 })] }, add);
    expect(result).toMatchObject({ dirty: true, sorties: [{}, {}, { number: 4, pilotId: 11, craftId: 21 }] });
    const last = result.sorties.at(-1);
    if (!last) throw new Error('no flight');
    const skipped = changed(result, flights.skipSortie(1, last));
    expect(skipped.sorties).toHaveLength(2);
    expect(skipped.skippedSorties).toMatchObject([{ unsavedId: last.unsavedId }]);
    expect(changed(skipped, add).sorties.at(-1)?.number).toBe(4);
  });

  test.each([
    ['another crew’s flight leaves none that was being prepared beside it', null, [1, 2], 3],
    ['its own flight leaves alone what the crew that has the mission prepares', minute(1), [1, 3, 2], 4],
  ])('who lands %s', (_, endTime, left, next) => {
    const prepared = buildSortie({ id: 3, number: 3, status: SortieStatus.NOT_STARTED });
    const inTheAir = buildSortie({ id: 2, number: 2, status: SortieStatus.STARTED });
    const localPrimaryDeviceInfo = { ...buildDeviceEntry({ endTime }), status: 'SYNCED' as const };
    const sorties = [buildSortie({ id: 1 }), prepared, inTheAir];
    const landed = changed({ localPrimaryDeviceInfo, sorties }, flights.endSortie(1, inTheAir, minute(9)));
    expect(landed.sorties.map(({ number }) => number)).toEqual(left);
    const flownOn = changed(landed, flights.newSortie(1, 11, 21, null, DEVICE_ID));
    expect(flownOn.sorties.at(-1)?.number).toBe(next);
  });

  test('a missing flight keeps the equipment that was chosen for it', () => {
    const tripod = { id: 'e', name: 'Tripod' };
    const pilot = { id: 'p', firstName: 'Bo', lastName: 'Lind' };
    const details = { duration: 90, equipmentIds: [5], unlistedEquipmentIds: ['e'], unlistedEquipment: tripod };
    const add = flights.addMissingSortie(1, 2, DEVICE_ID, { ...details, unlistedPilot: pilot });
    const held = { id: 'd', name: 'Lamp' };
    const result = changed({ status: DONE_FLYING, unlistedEquipment: [held], sorties: [buildSortie()] }, add, add);
    expect(result).toMatchObject({
      status: DONE_FLYING,
      unlistedEquipment: [held, tripod],
      unlistedPersonnel: [pilot],
      sorties: [
        { number: 1 },
        {
          number: 2,
          status: SortieStatus.COMPLETED,
          manualDuration: 90,
          durationSource: DurationSource.MANUAL,
          equipmentIds: [5],
          unlistedEquipmentIds: ['e'],
          unlistedPilotId: 'p',
          unlistedRpaId: null,
        },
        { number: 3 },
      ],
    });
  });

  test('the checklist decides what follows the configuration of a flight', () => {
    const prepared = buildSortie({ status: SortieStatus.NOT_STARTED });
    const configure = (quantity?: number) =>
      changed({ sorties: [prepared] }, flights.updateSortieBasicConfiguration(1, quantity));
    expect(configure(0).missionStep?.missionSubStep).toBe(MissionSubStep.START_FLIGHT);
    expect(configure(3)).toMatchObject({
      missionStep: { missionSubStep: MissionSubStep.PRE_FLIGHT },
      sorties: [{ dirty: true }],
    });
    expect(changed({}, flights.clearSortieResponses(1))).toMatchObject({ dirty: true, sorties: [] });
  });

  test("the server's copy of a flight brings back no answers that were cleared for another RPA", () => {
    const answers = { [WorkflowStep.WFS_PRE_FLIGHT]: [buildFormResponse()] };
    const prepared = { id: 10, status: SortieStatus.NOT_STARTED, formResponses: answers };
    const edited = buildMission({
      modificationTime: minute(5),
      sorties: [buildServerSortie({ ...prepared, modificationTime: minute(5) })],
    });
    const { sorties } = changed(
      { sorties: [buildSortie(prepared)] },
      flights.clearSortieResponses(1),
      updateMissions([edited], DEVICE_ID),
    );
    expect(sorties.map(({ number, formResponses }) => [number, formResponses])).toEqual([[1, {}]]);
  });

  test('there is one sign-off for each RPA; none given drops all but defects, null leaves all', () => {
    const signoff = (rpaId: number | null, unlistedRpaId: string | null, reason: string) => ({
      ...{ rpaId, unlistedRpaId, reason },
      serviceability: Serviceability.SERVICEABLE,
      unserviceablePresetIssuesIndex: [],
    });
    const [first, other, again] = [signoff(1, null, 'a'), signoff(null, 'x', 'b'), signoff(1, null, 'c')];
    const sign = run.updateRpaServiceabilitySignoff;
    const signed = changed({ serviceabilitySignoff: undefined }, sign(1, first), sign(1, other), sign(1, again));
    expect(signed.serviceabilitySignoff).toEqual([again, other]);
    expect(changed(signed, sign(1, null)).serviceabilitySignoff).toEqual([again, other]);
    const defect = { ...other, serviceability: Serviceability.UNSERVICEABLE };
    expect(changed(signed, sign(1, defect), sign(1)).serviceabilitySignoff).toEqual([defect]);
  });

  test('answers of a step reach the running instant mission too, those of its completion do not', () => {
    const running = { ...buildMissionResult(), step: 'flying', nextStep: 'flying' } as InstantMissionResult;
    const state = { ...withResults(buildMissionResult({ actualEndTime: minute(1) })), instantMissionResult: running };
    const answers = [buildFormResponse()];
    const stored = after(state, run.storeMission(1, FLYING, undefined, WorkflowStep.WFS_PRE_MISSION, answers));
    expect(stored).toMatchObject({ missionResults: [{ status: FLYING }], instantMissionResult: { status: FLYING } });
    expect(stored.missionResults[0]?.actualEndTime).toBeUndefined();
    const end = run.storeCompletedMission(1, COMPLETED, undefined, WorkflowStep.WFS_POST_MISSION, answers, minute(2));
    expect(after(state, end)).toMatchObject({ missionResults: [{ status: COMPLETED }], instantMissionResult: running });
  });

  test('an instant mission can be taken back by one step', () => {
    const running = { ...buildMissionResult(), step: 'pre_mission', nextStep: 'flying' } as InstantMissionResult;
    const sorties = [buildSortie()];
    const state = { ...withResults(buildMissionResult({ status: ON_SITE, sorties })), instantMissionResult: running };
    const flying = after(state, flyInstantMission(1));
    expect(flying.missionResults[0]).toMatchObject({
      status: FLYING,
      sorties: [],
      actualStartTime: NOW,
      previousCopy: { status: ON_SITE, sorties, step: 'pre_mission', nextStep: 'flying', dirty: true },
    });
    expect(after(flying, finishFlyingInstantMission(1)).missionResults[0]?.previousCopy?.status).toBe(FLYING);
    const ended = after(flying, resetInstantMission(1));
    expect(ended.instantMissionResult).toBeUndefined();
    expect(ended.missionResults[0]?.previousCopy).toBeNull();
    expect(after(ended, updateSetupInstantMission(running)).instantMissionResult).toBe(running);
  });
});

describe('drafts and clones', () => {
  const details = { ...INITIAL_NEW_MISSION_DETAILS, unsavedMissionId: 'u' };
  const save = (fields: Partial<typeof details> = {}) =>
    saveDraftToMissionResult({ ...details, ...fields }, INITIAL_NEW_MISSION_LOCATION, 'AUS', undefined);

  test('a plan is saved into one draft, which an edit marks as unsent and a later save does not clear', () => {
    const saved = after(initial, save());
    expect(saved.missionResults).toMatchObject([{ id: 'u', unsavedMissionId: 'u', status: DRAFT, dirty: true }]);
    const edited = after(saved, save({ name: 'Pier' }), save({ name: 'North pier' }));
    expect(edited.missionResults).toMatchObject([{ dirty: true, draftDetails: { name: 'North pier' } }]);
    expect(after(edited, deleteDraftByUnsavedMissionId('u')).missionResults).toEqual([]);
    const onServer = withResults(
      buildMissionResult({ id: 42, status: MissionStatus.DRAFT }),
      buildMissionResult({ id: 43 }),
    );
    const update = save({ missionId: 42, name: 'Pier' });
    expect(after(onServer, update).missionResults).toMatchObject([
      { id: 42, dirty: true },
      { id: 43, dirty: false },
    ]);
  });

  test('the answers of the server fill drafts, beside those that are still to be sent', () => {
    const server = { [PRE_SUBMIT]: [buildFormResponse({ formId: 1 })] };
    const unsent = buildFormResponse({ formId: 2, needsSync: true });
    const own = { [PRE_SUBMIT]: [unsent, buildFormResponse({ formId: 1, values: {} })] };
    const documentation = { missionDocumentation: { formResponses: server } } as ServerDocumentation;
    const fill = (fields: Partial<MissionResult>) =>
      changed({ status: DRAFT, formResponses: own, ...fields }, updateMultipleServerDocumentation({ 1: documentation }))
        .formResponses;
    expect(fill({})).toEqual(server);
    expect(fill({ dirty: true, formResponses: {} })).toEqual(server);
    expect(fill({ dirty: true })).toEqual({ [PRE_SUBMIT]: [unsent, ...server[PRE_SUBMIT]] });
    expect(fill({ status: READY_TO_FLY })).toMatchObject(own);
    expect(fill({ id: '1' })).toEqual(own);
  });

  test('a notice acknowledged in planning is kept in the draft that is saved later', () => {
    const acknowledgement = {
      ...{ orgId: 5, missionId: 'u', noticeId: 9, personId: 11 },
      ...{ acknowledged: true, acknowledgementTime: minute(1), forPlanMission: true },
    };
    const later = { ...acknowledgement, acknowledgementTime: minute(2) };
    const state = after(
      initial,
      updateNoticeAcknowledgement(acknowledgement),
      updateNoticeAcknowledgement(later),
      save(),
    );
    expect(state.missionResults).toMatchObject([{ status: DRAFT, dirty: true, noticeAcknowledgementList: [later] }]);
    expect(reduce(initial, updateNoticeAcknowledgement({ ...acknowledgement, missionId: 42 }))).toBe(initial);
  });

  test('a clone succeeds or fails under its own id, and can be removed by either id', () => {
    const state = after(withResults(buildMissionResult({ id: 42, dirty: true })), copies.cloneMission(42));
    const [clone] = state.clonedMissionResults;
    expect(clone).toMatchObject({ clonedFromMissionId: 42, isCloningMission: true, error: '', dirty: true });
    const failed = after(state, copies.cloneMissionFailed(clone?.id ?? '', 'No'), copies.cloneMission(43));
    expect(failed.clonedMissionResults).toMatchObject([{ isCloningMission: false, error: 'No' }, {}]);
    expect(after(failed, copies.clearClonedMissions([42])).clonedMissionResults).toHaveLength(1);
    expect(after(failed, copies.clearClonedMissions()).clonedMissionResults).toEqual([]);
  });
});
