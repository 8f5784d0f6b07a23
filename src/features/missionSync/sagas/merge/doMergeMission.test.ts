import { getRequestHeaders } from '@/api/headers';
import { updateSortieDetails } from '@/features/missionDetails/actions/flights';
import { retrySyncMission } from '@/features/missions/actions/list';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { toKnownPlan } from '@/features/missions/rules/merge/changes';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { OfflineModeStatus, type WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import { INITIAL_NEW_MISSION_LOCATION, type NewMissionDetails, type PlanField } from '@/features/planMission/types';
import { buildMission, buildMissionResult, buildSortie, minute } from '@/testing/builders';
import { after, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { FLYING, MISSION } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const PLAN = 'PUT /mobileapi/user/missionPlanning/*';

/** Syncs a mission that the device holds as `result` and the list as `listed`. */
const sync = async (listed: DisplayableMission, result: Partial<MissionResult>, served = listed) => {
  const server = startFakeServer({ [MISSION]: served, [FLYING]: refusal(500) });
  const phone = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [listed] },
    MissionResultsReducer: { missionResults: [buildMissionResult(result)] },
    OfflineModeReducer: {
      offlineMissionPlanningDetailsList: [
        {
          organisationId: 5,
          status: OfflineModeStatus.SYNCED,
          organisationBatterySets: [],
          workflowDocumentations: [{} as WorkflowRequiredDocumentation],
          offlineMissionCandidates: [],
          lastDownloadTime: minute(0),
        },
      ],
    },
  });
  await getRequestHeaders();
  jest.useFakeTimers();
  phone.dispatch(retrySyncMission(1));
  return { server, ...phone, held: () => phone.select((state) => getMissionResultById(state, 1)) };
};

afterEach(() => {
  jest.useRealTimers();
});

describe('a draft that the crew has flown', () => {
  const draft = buildMission({ status: MissionStatus.DRAFT, readyTime: null });
  const crew = { personId: 11, missionRoleId: 1 };
  const { draftDetails, draftLocation } = newRemoteMissionToMissionResult(draft, '');
  const flown = {
    status: MissionStatus.FLYING,
    dirty: true,
    knownPlan: toKnownPlan(draft),
    sorties: [buildSortie({ unsavedId: 'a', notes: 'Calm', dirty: true })],
    draftLocation,
    draftDetails: {
      ...draftDetails,
      missionCrew: [crew, { personId: null, missionRoleId: 1 }, crew],
      missionObjective: 'Roof',
    } as NewMissionDetails,
    editedFields: ['missionCrew', 'missionObjective'] satisfies PlanField[],
  };

  test('is made ready on the server, and what the crew does meanwhile stays', async () => {
    const { server, dispatch, held } = await sync(draft, flown);
    server.on(PLAN, draft);
    server.on(`${PLAN}/ready`, after(5000, { ...draft, status: MissionStatus.READY_TO_FLY, readyTime: minute(9) }));
    await pass(2);
    dispatch(updateSortieDetails(1, 1, { notes: 'Windy' }));
    await pass(5);
    expect(server.asked('missionPlanning')).toHaveLength(2);
    expect(server.calls[1]?.body).toMatchObject({ missionCrew: [crew], missionObjective: 'Roof', name: draft.name });
    expect(held()).toMatchObject({ status: MissionStatus.FLYING, syncStatus: 'idle', sorties: [{ notes: 'Windy' }] });
    expect(held()?.forBackup).toBeFalsy();
  });

  test.each([
    ['accepted', { ...draft, status: MissionStatus.READY_TO_FLY }, false],
    ['answered by something else', { portal: true }, true],
  ])('takes the plan that was edited on the device with it: %s', async (_, reply, dirty) => {
    const { server, held } = await sync(draft, {
      ...flown,
      draftDetails: { ...draftDetails, name: 'Weir', craftIds: [null, 22] } as NewMissionDetails,
      draftLocation: { ...INITIAL_NEW_MISSION_LOCATION, name: 'East bank', dirty: true },
      editedFields: ['name', 'craftIds', 'location'],
    });
    server.on(PLAN, draft);
    server.on(`${PLAN}/location`, draft);
    server.on(`${PLAN}/ready`, reply);
    await pass(2);
    expect(server.calls.slice(1, 3)).toMatchObject([
      { body: { name: 'Weir', craftIds: [22] } },
      { body: { name: 'East bank' } },
    ]);
    expect([Boolean(held()?.editedFields), held()?.draftLocation?.dirty]).toEqual([dirty, dirty]);
  });

  const changed = { ...draft, missionWorkflowVersionId: 102 };
  test.each([
    ['for the first time', draft],
    ['after a refresh', changed],
  ])('is left to the office that has changed its workflow, when a sync finds that %s', async (_, listed) => {
    const { server, held } = await sync(listed, flown, changed);
    await pass(2);
    expect(server.asked('missionPlanning')).toEqual([]);
    expect(held()).toMatchObject({ status: MissionStatus.FLYING, forBackup: true, sorties: [{ notes: 'Calm' }] });
  });

  test('does not hold up the sync when no answer comes', async () => {
    const { server, held } = await sync(draft, flown);
    server.on(PLAN, silence);
    await pass(62);
    expect(held()).toMatchObject({ status: MissionStatus.FLYING, syncStatus: 'idle' });
  });
});

test('a draft on both sides is left to the sync of drafts, and offers no retry that would fail again', async () => {
  const { held } = await sync(buildMission({ status: MissionStatus.DRAFT }), { status: MissionStatus.DRAFT });
  await pass(1);
  expect(held()).toMatchObject({ syncStatus: 'idle', syncError: undefined });
});
