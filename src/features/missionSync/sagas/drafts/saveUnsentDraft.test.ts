import type { UnknownAction } from '@reduxjs/toolkit';
import type { LocationFeature } from '@/features/map/types';
import { refreshMissionList, refreshMissions, switchToInstantMission } from '@/features/missions/actions/list';
import { type DisplayableMission, type MissionLocation, MissionStatus } from '@/features/missions/types';
import { CoreRole } from '@/features/organisations/types';
import {
  byForm,
  startLoadingDraftForPlanning,
  updateAdditionalRpas,
  updateCrewMember,
  updateEquipmentList,
  updateGeneralMissionDetails,
} from '@/features/planMission/actions/draft';
import { changeFlightRadius } from '@/features/planMission/components/fields/location/locationEdits';
import { openForm } from '@/features/planMission/components/form/openForm';
import { createFlightAreaLocationFeature } from '@/features/planMission/rules/flightArea';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { PlanMissionTitles } from '@/features/planMission/types';
import { buildMission, buildOrganisation } from '@/testing/builders';
import { after } from '@/testing/fakeServer';
import { takeAndLose } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { drawArea, PLANNING_WATCHERS, writeName, writeNotes } from '@/testing/planningPhone';
import { UPDATE } from '@/testing/replay/planningServer';
import { endApp, startApp } from '@/testing/startApp';
import {
  alert,
  DRAFT_ID,
  editByOffice,
  flySaved,
  leave,
  offline,
  online,
  openSavedDraft,
  startPlanning,
} from '@/testing/startPlanning';

const { DRAFT, READY_TO_FLY } = MissionStatus;

describe('a saved draft on which the office works too', () => {
  const byOffice = editByOffice({ crewNotes: 'Gate code 4711', craftIds: [22] });
  const refreshed = refreshMissionList();

  test.each<[string, UnknownAction[]]>([
    ['at once', []],
    ['after a refresh', [refreshed]],
    ['after a lost connection', [offline, online]],
  ])('stays as the office has made it when it is only looked at, and left %s', async (_, actions) => {
    const phone = await openSavedDraft();
    byOffice(phone);
    await phone.act(...actions, leave);
    expect(phone.writes()).toEqual([]);
    expect(phone.missions).toMatchObject([{ crewNotes: 'Gate code 4711', craftIds: [22] }]);
    expect(phone.results()).toMatchObject([{ dirty: false }]);
  });

  test('stays as the office has made it when the crew has undone its edits before a refresh', async () => {
    const phone = await openSavedDraft();
    const { name, crewNotes } = phone.plan();
    expect(crewNotes).toBeNull();
    await phone.act(writeName('Wrong'), writeNotes('Wrong'), writeName(name ?? ''), writeNotes(''));
    editByOffice({ name: 'Weir', crewNotes: 'Gate code 4711' })(phone);
    await phone.act(refreshed);
    await phone.act(leave);
    expect(phone.writes()).toEqual([]);
    expect(phone.missions).toMatchObject([{ name: 'Weir', crewNotes: 'Gate code 4711' }]);
  });

  test('stays as the office has made it when the app ends with the form open and starts again', async () => {
    const phone = await openSavedDraft();
    byOffice(phone);
    jest.useRealTimers();
    await endApp();
    const again = await startApp(PLANNING_WATCHERS);
    jest.useFakeTimers();
    openForm(again.store, false);
    for (const action of [online, refreshed, leave]) {
      again.dispatch(action);
      await pass(4);
    }
    expect(again.select(getNewMissionDetails)).toMatchObject({ crewNotes: 'Gate code 4711', craftIds: [22] });
    expect(phone.writes()).toEqual([]);
  });

  test.each<[string, UnknownAction[], UnknownAction[]]>([
    ['left', [leave], []],
    ['left without a connection, and synced', [offline, leave], [online, refreshed]],
    ['flown, once the crew has seen them', [flySaved], [flySaved]],
  ])('takes the edits of the crew beside those of the office when it is %s', async (_, before, after) => {
    const phone = await openSavedDraft();
    await phone.act(writeName('Weir'), ...before.slice(0, -1));
    byOffice(phone);
    for (const action of [...before.slice(-1), ...after]) await phone.act(action);
    expect(phone.missions).toMatchObject([{ name: 'Weir', crewNotes: 'Gate code 4711', craftIds: [22] }]);
    expect(phone.results()).toMatchObject([{ dirty: false, draftDetails: { name: 'Weir', craftIds: [22] } }]);
  });

  const inCrew = (personId: number, missionRoleId: number) => ({ personId, missionRoleId });
  test.each<[string, UnknownAction, unknown, object]>([
    [
      'member of the crew',
      updateCrewMember([inCrew(13, 3)], 11),
      { missionCrewDetails: [{ role: { id: 1 }, person: { id: 12 } }] },
      { missionCrew: [inCrew(12, 1), inCrew(13, 3)] },
    ],
    ['RPA', updateAdditionalRpas([23]), { craftIds: [22] }, { craftIds: [22, 23] }],
    ['piece of equipment', updateEquipmentList([8]), { equipment: [{ id: 7 }] }, { equipmentIds: [7, 8] }],
  ])('gets one more %s beside another that the office has changed', async (_, add, change, expected) => {
    const phone = await openSavedDraft();
    await phone.act(add);
    editByOffice(change as Partial<DisplayableMission>)(phone);
    await phone.act(leave);
    expect(phone.server.calls.find(({ name }) => name.startsWith('PUT'))?.body).toMatchObject(expected);
  });

  const chooseRpa = updateGeneralMissionDetails(PlanMissionTitles.TITLE_RPA, 23);
  test.each<[string, UnknownAction[], UnknownAction[]]>([
    ['left at once', [], [leave]],
    ['refreshed in the open form', [], [refreshed, leave]],
    ['left without a connection, and synced', [offline, leave], [online, refreshed]],
  ])("has only the crew's RPA if the office has replaced the same one, %s", async (_, before, after) => {
    const phone = await openSavedDraft();
    await phone.act(chooseRpa, ...before);
    byOffice(phone);
    for (const action of after) await phone.act(action);
    expect(phone.missions).toMatchObject([{ crewNotes: 'Gate code 4711', craftIds: [23] }]);
    expect(phone.results()).toMatchObject([{ dirty: false, draftDetails: { craftIds: [23] } }]);
  });

  test("has the crew's RPA as well as one that the office has added", async () => {
    const phone = await openSavedDraft();
    await phone.act(chooseRpa);
    editByOffice({ craftIds: [22, 21] })(phone);
    await phone.act(leave);
    expect(phone.missions).toMatchObject([{ craftIds: [23, 22] }]);
  });

  const crewOf = (...crew: [number, number, CoreRole?][]) =>
    ({
      missionCrewDetails: crew.map(([person, id, coreRole]) => ({ role: { id, coreRole }, person: { id: person } })),
    }) as Partial<DisplayableMission>;
  test.each([
    ['replaced', [], []],
    ['replaced, beside an observer whom it has added', [[14, 3]], [inCrew(14, 3)]],
  ] as [string, [number, number][], object[]][])(
    "has the crew's pilot in command, and no other, if the office has %s",
    async (_, added, stays) => {
      const phone = await startPlanning();
      const { PILOT_IN_COMMAND } = CoreRole;
      await phone.act(leave);
      editByOffice(crewOf([12, 1, PILOT_IN_COMMAND]))(phone);
      await phone.act(refreshed, startLoadingDraftForPlanning(DRAFT_ID));
      const command = updateGeneralMissionDetails(PlanMissionTitles.TITLE_RPIC, inCrew(11, 1));
      await phone.act(updateCrewMember([], 11), command);
      editByOffice(crewOf([13, 1, PILOT_IN_COMMAND], ...added))(phone);
      await phone.act(leave);
      const sent = phone.server.calls.findLast(({ name }) => name.startsWith('PUT'))?.body;
      expect(sent).toMatchObject({ missionCrew: [...stays, inCrew(11, 1)] });
    },
  );

  test("keeps the edits of both when the reply to the crew's is slower than a refresh", async () => {
    const phone = await openSavedDraft();
    phone.server.on(UPDATE, (call) => after(6000, phone.routes[UPDATE](call) as object)(call), 1);
    phone.dispatch(writeName('Weir'));
    phone.dispatch(leave);
    await pass(1);
    byOffice(phone);
    await phone.act(refreshed);
    await pass(8);
    expect(phone.results()).toMatchObject([{ dirty: false, draftDetails: { crewNotes: 'Gate code 4711' } }]);
    editByOffice({ crewNotes: 'Gate code 1234' })(phone);
    await phone.act(refreshed);
    expect(phone.writes()).toEqual(['PUT /1001']);
    expect(phone.missions).toMatchObject([{ name: 'Weir', crewNotes: 'Gate code 1234', craftIds: [22] }]);
    expect(phone.results()).toMatchObject([{ dirty: false, draftDetails: { crewNotes: 'Gate code 1234' } }]);
  });

  test.each([
    ['flown as it is then', {}, READY_TO_FLY],
    ['not flown at a height that the crew has not seen', { maximumHeight: 60 }, DRAFT],
  ])('changed while an earlier save is on its way, is %s', async (_, change, status) => {
    const phone = await openSavedDraft();
    phone.server.on(UPDATE, (call) => after(6000, phone.routes[UPDATE](call) as object)(call), 1);
    phone.dispatch(writeName('Weir'));
    phone.dispatch(leave);
    await pass(1);
    phone.dispatch(flySaved);
    await pass(2);
    editByOffice({ crewNotes: 'Gate code 4711', ...change })(phone);
    await pass(10);
    expect(phone.missions).toMatchObject([{ status, crewNotes: 'Gate code 4711' }]);
  });

  test('gets a wider area, and keeps the time zone that the office has chosen', async () => {
    const phone = await openSavedDraft();
    editByOffice({ timeZone: 'Australia/Perth' })(phone);
    await phone.act(drawArea(70), leave);
    const [wider] = drawArea(70).payload.featureCollection ?? [];
    expect(phone.missions).toMatchObject([
      { timeZone: 'Australia/Perth', location: { features: [{ geometry: wider?.geometry }] } },
    ]);
  });

  test.each([
    ['at once', []],
    ['after a refresh', [refreshed]],
  ])("gets the crew's radius at the place to which the office has moved it, left %s", async (_, actions) => {
    const phone = await openSavedDraft();
    changeFlightRadius(phone.store, 200);
    const circle = (radius: number) =>
      createFlightAreaLocationFeature([151.2, -34.1], radius, 'Weir') as LocationFeature;
    editByOffice({ location: { ...buildMission().location, features: [circle(50)] } as MissionLocation })(phone);
    await phone.act(...actions, leave);
    expect(phone.missions[0]?.location?.features).toMatchObject([{ geometry: circle(200).geometry }]);
  });

  test('lets the crew undo an edit whose reply was lost', async () => {
    const phone = await openSavedDraft();
    phone.server.on(UPDATE, takeAndLose(phone.routes[UPDATE]), 1);
    await phone.act(writeNotes('Wrong'), leave);
    await phone.act(writeNotes(''), leave);
    expect(phone.missions).toMatchObject([{ crewNotes: '' }]);
  });

  test('gets what the form has filled in only when Fly is pressed', async () => {
    const phone = await startPlanning();
    await phone.act(leave);
    editByOffice({ missionCrewDetails: [], missionType: null, maximumHeight: null })(phone);
    await phone.act(refreshed, startLoadingDraftForPlanning(DRAFT_ID));
    openForm(phone.store, false);
    expect(phone.plan().missionCrew).toHaveLength(1);
    phone.server.calls.length = 0;
    await phone.act(leave);
    expect(phone.writes()).toEqual([]);
    await phone.act(flySaved);
    expect(phone.server.calls.find(({ name }) => name.startsWith('PUT'))?.body).toMatchObject({
      missionCrew: [{ personId: 11 }],
    });
    expect(phone.missions).toMatchObject([{ status: READY_TO_FLY }]);
  });

  test('is flown with what the office has entered since the form filled it in', async () => {
    const phone = await startPlanning();
    await phone.act(leave);
    editByOffice({ location: null })(phone);
    await phone.act(refreshed, startLoadingDraftForPlanning(DRAFT_ID));
    phone.dispatch(byForm(drawArea(70)));
    await phone.act(leave);
    expect(phone.writes()).toEqual(['POST ']);
    const location = buildMission().location;
    editByOffice({ location })(phone);
    await phone.act(flySaved);
    expect([phone.missions[0]?.status, alert.mock.lastCall?.[0]]).toEqual([DRAFT, 'The Mission Has Changed']);
    await phone.act(flySaved);
    expect(phone.missions).toMatchObject([{ status: READY_TO_FLY, location }]);
  });

  test('keeps its edits when the crew turns to an instant mission', async () => {
    const phone = await openSavedDraft();
    await phone.act(writeNotes('Mine'), switchToInstantMission());
    expect(phone.missions).toMatchObject([{ crewNotes: 'Mine' }]);
  });

  test('keeps its edits when the user loses the organisation while the form is open', async () => {
    const phone = await openSavedDraft();
    phone.server.on('GET /mobileapi/user/organisations', [buildOrganisation({ id: 6 })]);
    await phone.act(writeNotes('Mine'), refreshMissions());
    expect(phone.plan().missionId).toBeNull();
    expect(phone.results()).toMatchObject([{ draftDetails: { crewNotes: 'Mine' } }]);
  });
});
