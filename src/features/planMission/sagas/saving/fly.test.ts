import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import { changeOrganisation, refreshMissionList } from '@/features/missions/actions/list';
import { postMissionData } from '@/features/missions/actions/sync';
import { getMissionById } from '@/features/missions/selectors/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { replaceMissionNotams } from '@/features/notams/actions';
import * as navigation from '@/navigation/service/navigation';
import { buildCraft, buildMission, buildPerson, minute } from '@/testing/builders';
import { after, lostReply, proxyRefusal, refusal, silence } from '@/testing/fakeServer';
import { LIST, MISSION, takeAndLose } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { APPROVED_WORKFLOW, drawArea, PLAIN_WORKFLOW, savePlanningForm, writeNotes } from '@/testing/planningPhone';
import { ANSWERS, CREATE, DOCUMENTATION, READY, UPDATE } from '@/testing/replay/planningServer';
import {
  alert,
  DRAFT_ID,
  FREE,
  fly,
  flySaved,
  leave,
  offline,
  online,
  showScreen,
  startPlanning,
} from '@/testing/startPlanning';
import { updateGeneralMissionDetails } from '../../actions/draft';
import { createNewMission } from '../../actions/saving';
import { createFlightAreaLocationFeature } from '../../rules/flightArea';
import { type Equipment, PlanMissionTitles, type RpaType } from '../../types';

const { DRAFT, READY_TO_FLY } = MissionStatus;
const MOVED = {
  location: { ...buildMission().location, features: [createFlightAreaLocationFeature([149, -35], 50)] },
} as DisplayableMission;

describe('Fly', () => {
  test('a draft saved with its workflow is updated, made ready and opened, also without its documentation', async () => {
    const { act, server, writes, missions, plan, status, results } = await startPlanning();
    await act(createNewMission(false, PLAIN_WORKFLOW));
    expect(plan()).toMatchObject({ missionId: DRAFT_ID, unsavedMissionId: null });
    server.on(DOCUMENTATION, refusal(500));
    const acknowledgement = {
      orgId: 5,
      missionId: DRAFT_ID,
      noticeId: 7,
      personId: 11,
      acknowledged: true,
      acknowledgementTime: minute(1),
      forPlanMission: true,
    };
    await act(
      writeNotes('Windy'),
      drawArea(80),
      { type: updateNoticeAcknowledgement.type, payload: acknowledgement },
      flySaved,
    );
    expect(writes()).toEqual(['POST ', 'PUT /1001', 'PUT /1001/location', 'POST /1001/notices', 'PUT /1001/ready']);
    expect(missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Windy' }]);
    expect(results()).toMatchObject([{ id: DRAFT_ID, status: READY_TO_FLY }]);
    expect(plan().missionId).toBeNull();
    expect(status()).toMatchObject({ ...FREE, error: null });
    expect(navigation.navigate).toHaveBeenCalledWith('missionDetail', { missionId: DRAFT_ID });
  });

  test.each([PLAIN_WORKFLOW, APPROVED_WORKFLOW])(
    'choosing workflow %d neither starts nor submits',
    async (workflow) => {
      const { act, missions, planId, writes, answers } = await startPlanning({ workflow });
      await act(offline, leave, savePlanningForm(planId(), 'yes'));
      await act(online, createNewMission(false, workflow, false));
      expect(missions).toMatchObject([{ status: DRAFT }]);
      expect(answers.get(DRAFT_ID)).toBe('yes');
      expect(writes().join()).not.toMatch(/submit|ready/);
    },
  );

  test('waits for a running save, and creates no second mission', async () => {
    const { act, server, routes, missions } = await startPlanning();
    server.on(CREATE, after(6000, routes[CREATE]));
    await act(leave);
    await act(writeNotes('Later'), fly);
    expect(missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Later' }]);
  });

  test.each([
    ['a bare 502', CREATE, () => refusal(502, '', { status: undefined }), 0],
    ["a portal's record", CREATE, () => ({ login: 'required' }), 0],
    ['no reply', CREATE, silence, 0],
    ['a failure after the id has come', READY, () => refusal(503), 1],
  ])('%s is reported, and the plan stays a draft', async (_, route, answer, count) => {
    const { act, server, status, plan, planId, results, missions } = await startPlanning({ isOfflineReady: true });
    server.on(route, answer);
    await act(offline, leave, savePlanningForm(planId(), 'yes'));
    await act(online, fly);
    if (answer === silence) await pass(125);
    expect(status()).toMatchObject({ ...FREE, error: expect.stringContaining('message') });
    expect(plan().name).toBe('Dam survey');
    expect(results()).toMatchObject([{ status: DRAFT }]);
    expect(missions).toHaveLength(count);
  });

  test('if the server fails to create the draft, it is sent as an offline mission', async () => {
    const { act, server, writes, results } = await startPlanning({ isOfflineReady: true });
    server.on(CREATE, refusal(503));
    await act(fly);
    expect(writes()).toEqual(['POST ', 'POST /offline']);
    expect(results()).toMatchObject([{ id: DRAFT_ID, status: READY_TO_FLY }]);
  });

  test('without a connection and without offline planning the user is told', async () => {
    const { act, status, writes } = await startPlanning();
    await act(offline, fly);
    expect(alert).toHaveBeenCalledWith('No Internet Connection', expect.any(String));
    expect(status()).toMatchObject(FREE);
    expect(writes()).toEqual([]);
  });

  test.each([
    ['new', false, 5],
    ["former organisation's", false, 6],
    ['saved', true, 5],
  ])('a %s draft started offline reaches the server once, with its edits', async (_, isSaved, selectedId) => {
    const { act, missions, results, answers, planId } = await startPlanning({ isOfflineReady: true });
    if (!isSaved) await act(offline);
    await act(leave);
    await act(offline, writeNotes('Offline'), savePlanningForm(planId(), 'yes'), isSaved ? flySaved : fly);
    expect(results()).toMatchObject([{ status: READY_TO_FLY, dirty: true }]);
    showScreen('home');
    await act(changeOrganisation(selectedId, 5), online);
    await act(refreshMissionList());
    expect(missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Offline' }]);
    expect(answers.get(DRAFT_ID)).toBe('yes');
    expect(results()).toMatchObject([{ id: DRAFT_ID, dirty: false }]);
  });

  test.each<[string, Partial<DisplayableMission>, boolean]>([
    ['height', { maximumHeight: 200 }, true],
    ['day', { missionDate: minute(24 * 60) }, true],
    ['contacts', { emergencyContacts: 'Site office' }, false],
    ['place', MOVED, true],
    // The crew has chosen its own duration.
    ['duration', { missionEstimatedTime: 7200 }, false],
  ])('a saved draft started offline whose %s the office has changed', async (_, change, isAsked) => {
    const { act, missions, edit, results, plan } = await startPlanning({ isOfflineReady: true });
    await act(leave);
    await act(offline, updateGeneralMissionDetails(PlanMissionTitles.TITLE_ESTIMATED_TIME, 1800));
    const { maximumHeight, missionDate } = plan();
    await act(flySaved);
    const place = results()[0]?.draftLocation?.features;
    for (const mission of missions) edit(mission, change);
    showScreen('home');
    await act(online);
    await act(refreshMissionList());
    expect(missions).toMatchObject([{ status: isAsked ? DRAFT : READY_TO_FLY }]);
    const draftDetails = { maximumHeight, missionDate, missionEstimatedTime: 1800 };
    expect(results()).toMatchObject([{ status: READY_TO_FLY, draftDetails, draftLocation: { features: place } }]);
    expect(Boolean(results()[0]?.forBackup)).toBe(isAsked);
  });

  test('a saved draft started offline keeps the RPA, the equipment and the people that the phone did not know yet', async () => {
    const { act, missions, edit, select } = await startPlanning({ isOfflineReady: true });
    await act(leave);
    const planned = {
      craftIds: [29],
      crafts: [buildCraft({ id: 29, nickname: 'Delta', rpaTypeId: 39 })],
      rpaTypes: { 39: { id: 39, make: 'Skyworks' } as RpaType },
      equipment: [{ id: 59, name: 'Mast', isDummy: false } as Equipment],
      missionCrewDetails: [
        ...buildMission().missionCrewDetails,
        { person: buildPerson({ id: 19, firstName: 'New' }), role: { id: 1 } },
      ],
    };
    for (const mission of missions) edit(mission, planned);
    await act(refreshMissionList());
    await act(offline, flySaved);
    expect(select((state) => getMissionById(state, DRAFT_ID))).toMatchObject({ status: READY_TO_FLY, ...planned });
  });

  test('a draft started offline is not made ready if the office has changed it', async () => {
    const { act, server, routes, missions, edit, results } = await startPlanning({ isOfflineReady: true });
    await act(leave);
    await act(offline, flySaved);
    for (const mission of missions) edit(mission, { maximumHeight: 200 });
    server.on(MISSION, refusal(500)).on(LIST, refusal(500));
    await act(online);
    server.on(MISSION, routes[MISSION]);
    await act(postMissionData(DRAFT_ID));
    expect(missions).toMatchObject([{ status: DRAFT }]);
    expect(results()).toMatchObject([{ forBackup: true }]);
  });

  test('a saved draft started offline stays started when its first sync fails and a refresh comes', async () => {
    const { act, server, missions, results } = await startPlanning({ isOfflineReady: true });
    await act(leave);
    await act(offline, flySaved);
    server.on(UPDATE, refusal(500), 1);
    await act(refreshMissionList(), online);
    expect(results()).toMatchObject([{ status: READY_TO_FLY }]);
    await act(refreshMissionList());
    expect(missions).toMatchObject([{ status: READY_TO_FLY }]);
  });

  test.each([
    ['at once', lostReply, []],
    ['at once, after a gateway gave up waiting', proxyRefusal(504), []],
    ['after a refresh', lostReply, [refreshMissionList()]],
  ])(
    'a start whose reply was lost is not taken for the work of others, and later edits are sent: %s',
    async (_, heard, before) => {
      const { act, server, routes, missions, results } = await startPlanning();
      await act(leave);
      server.on(READY, takeAndLose(routes[READY], heard), 1);
      await act(flySaved);
      await act(...before);
      await act(writeNotes('Later'), flySaved);
      expect(alert).not.toHaveBeenCalled();
      expect(navigation.navigate).toHaveBeenCalledWith('missionDetail', { missionId: DRAFT_ID });
      showScreen('home');
      await act(refreshMissionList());
      expect(missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Later' }]);
      expect(results()).toMatchObject([{ status: READY_TO_FLY, dirty: false }]);
    },
  );

  test('after a lost reply to the start, a mission that the office has changed needs another "Fly"', async () => {
    const { act, server, routes, missions, edit, plan } = await startPlanning();
    await act(leave);
    server.on(READY, takeAndLose(routes[READY]), 1);
    await act(flySaved);
    for (const mission of missions) edit(mission, { maximumHeight: 200 });
    await act(flySaved);
    expect(alert.mock.calls.map(([title]) => title)).toEqual(['The Mission Has Changed']);
    expect(navigation.navigate).not.toHaveBeenCalled();
    expect(plan().maximumHeight).toBe(200);
    await act(flySaved);
    expect(navigation.navigate).toHaveBeenCalledWith('missionDetail', { missionId: DRAFT_ID });
  });

  test('the progress of a draft started offline is not sent while a gateway refuses its plan', async () => {
    const { act, server } = await startPlanning({ isOfflineReady: true });
    await act(leave);
    await act(offline, writeNotes('Offline'), flySaved);
    server.on(UPDATE, proxyRefusal(502));
    showScreen('home');
    await act(online);
    expect(server.asked('/flying')).toEqual([]);
  });

  test('answers that could not be sent are sent with the next sync', async () => {
    const { act, server, answers, planId } = await startPlanning();
    await act(leave);
    server.on(ANSWERS, refusal(500));
    await act(savePlanningForm(planId(), 'yes'), flySaved);
    await act(refreshMissionList());
    expect(answers.get(DRAFT_ID)).toBe('yes');
  });

  test("reports if the server's copy cannot be fetched", async () => {
    const { act, server, status } = await startPlanning();
    await act(leave);
    server.on(MISSION, refusal(500));
    await act(flySaved);
    expect(status()).toMatchObject({ ...FREE, error: expect.stringContaining('500') });
  });

  test('a draft that is flown elsewhere can be continued as a clone with its own area', async () => {
    const { act, missions, server, select } = await startPlanning();
    await act(leave);
    const notam = { id: 'C12/26', location: 'YSSY', fir: 'YMMM' };
    const notams = [{ ...notam, completeMessage: 'CRANE' }];
    await act(replaceMissionNotams(DRAFT_ID, notams));
    Object.assign(missions[0] ?? {}, { status: MissionStatus.FLYING, notams });
    alert.mockResolvedValue('Clone');
    await act(flySaved);
    expect(alert.mock.calls[0]?.[0]).toBe('Mission Status Changed');
    expect(select(getCurrentMissionId)).toBeNull();
    await act(fly);
    expect(server.calls.findLast(({ name }) => name === CREATE)?.body).toMatchObject({
      mission: { locationId: null, notams: [notam] },
      location: { features: [{}] },
    });
  });
});

test('a draft that the office has given to another pilot can go on as a clone with the user as its pilot', async () => {
  const { act, missions, edit, plan } = await startPlanning();
  await act(leave);
  for (const mission of missions) {
    const [pilot] = mission.missionCrewDetails.map((entry) => ({ ...entry, person: { ...entry.person, id: 12 } }));
    const spotter = { role: { id: 3 }, person: { id: 13 } };
    edit(mission, { missionCrewDetails: [pilot, spotter] as DisplayableMission['missionCrewDetails'] });
  }
  await act(refreshMissionList());
  alert.mockResolvedValue('Clone');
  await act(flySaved);
  expect(plan().missionCrew).toEqual([
    { personId: 13, missionRoleId: 3 },
    { personId: 11, missionRoleId: 1 },
  ]);
});
