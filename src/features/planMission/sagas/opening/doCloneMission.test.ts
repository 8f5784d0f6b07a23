import { compact } from 'es-toolkit';
import { HeightUnit } from '@/core/constants/units';
import { cloneMission } from '@/features/missions/actions/copies';
import { refreshMissionList } from '@/features/missions/actions/list';
import { getMissionList } from '@/features/missions/selectors/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import {
  type ClonedMissionResult,
  type DisplayableMission,
  MissionStatus,
  MissionType,
} from '@/features/missions/types';
import { replaceMissionNotams } from '@/features/notams/actions';
import type { MissionNotam } from '@/features/notams/types';
import { buildMission } from '@/testing/builders';
import { drawArea, writeNotes } from '@/testing/planningPhone';
import {
  DRAFT_ID,
  editByOffice,
  fly,
  leave,
  offline,
  online,
  showScreen,
  startPlanning,
} from '@/testing/startPlanning';
import { toClonedPlan } from '../../rules/clonedPlan';
import { createFlightAreaLocationFeature } from '../../rules/flightArea';
import { getLocationFeatures } from '../../selectors';

const { READY_TO_FLY } = MissionStatus;

test('a clone is opened under its own id and is not sent before it is saved', async () => {
  const { act, plan, results, missions, select } = await startPlanning();
  await act(leave);
  await act(cloneMission(DRAFT_ID));
  await act(refreshMissionList());
  expect(plan()).toMatchObject({ name: 'Dam survey', missionId: expect.any(String) });
  expect(select(getCurrentMissionId)).toBe(plan().missionId);
  expect(results()).toHaveLength(2);
  expect(missions).toHaveLength(1);
});

describe('a clone of a mission that the office has changed since it was made ready', () => {
  const clone = async (change: (mission: DisplayableMission) => Partial<DisplayableMission>) => {
    const phone = await startPlanning();
    await phone.act(fly);
    showScreen('home');
    for (const mission of phone.missions) phone.edit(mission, change(mission));
    await phone.act(refreshMissionList());
    await phone.act(cloneMission(DRAFT_ID));
    return phone;
  };

  test("shows the server's present area and details", async () => {
    const features = compact([createFlightAreaLocationFeature([150, -33], 200)]);
    const { plan, select } = await clone(({ location }) => ({
      maximumHeight: 60,
      location: location && { ...location, features },
    }));
    expect(plan()).toMatchObject({ missionId: expect.any(String), maximumHeight: 60 });
    expect(select(getLocationFeatures)).toEqual(features);
  });

  test('leaves out another pilot in command, whose place the user takes', async () => {
    const { plan } = await clone(({ missionCrewDetails }) => ({
      missionCrewDetails: missionCrewDetails.flatMap(({ role, person }) => [
        { role, person: { ...person, id: 12 } },
        { role: { id: 3 }, person },
        { role: { id: 3 }, person: { ...person, id: 13 } },
      ]),
    }));
    expect(plan().missionCrew.map(({ personId }) => personId)).toEqual([11, 13]);
  });
});

test('a clone of a ready mission keeps the additional authorities of its plan', async () => {
  const { act, edit, missions, plan } = await startPlanning();
  await act(leave);
  showScreen('home');
  const additionalAuthorities = [{ id: 81 }] as DisplayableMission['additionalAuthorities'];
  for (const change of [{ additionalAuthorities }, { status: READY_TO_FLY }]) {
    for (const mission of missions) edit(mission, change);
    await act(refreshMissionList());
  }
  await act(cloneMission(DRAFT_ID));
  expect(plan()).toMatchObject({ missionId: expect.any(String), additionalAuthorityIds: [81] });
});

test('a clone of a clone that was moved and started without a connection has its place', async () => {
  const { act, results, server } = await startPlanning({ isOfflineReady: true });
  await act(leave);
  await act(cloneMission(DRAFT_ID));
  await act(drawArea(70), offline, fly);
  showScreen('home');
  await act(cloneMission(results().at(-1)?.id as string));
  await act(leave, online);
  const body = server.calls.findLast(({ name }) => name === 'POST /mobileapi/user/missionPlanning')?.body;
  expect(body).toMatchObject({ mission: { locationId: null }, location: { features: [expect.anything()] } });
});

test.each([
  { type: MissionType.INSTANT_MISSION },
  { type: MissionType.ORVANE_BACKUP, originalMissionType: MissionType.INSTANT_MISSION },
])('a clone has the height of an instant mission in the unit of its plan: %j', (types) => {
  const source = buildMission({ ...types, maximumHeight: 400 });
  const { newMissionDetails } = toClonedPlan({ id: 'clone' } as ClonedMissionResult, source, HeightUnit.METRE);
  expect(newMissionDetails.maximumHeight).toBe(121);
});

test('a clone includes unsent edits of its source', async () => {
  const { act, plan } = await startPlanning();
  await act(leave);
  await act(offline, writeNotes('Gate code 12'), leave);
  await act(cloneMission(DRAFT_ID));
  expect(plan()).toMatchObject({ missionId: expect.any(String), crewNotes: 'Gate code 12' });
});

test.each(['here', 'elsewhere'])(
  'a saved draft is cloned with the NOTAMs that were added %s, and flown with them',
  async (place) => {
    const phone = await startPlanning({ isOfflineReady: true });
    await phone.act(leave);
    const notam = { id: 'C12/26', location: 'YSSY', fir: 'YMMM' };
    const notams = [{ ...notam, completeMessage: 'CRANE' }] as MissionNotam[];
    if (place === 'elsewhere') editByOffice({ notams })(phone);
    await phone.act(place === 'here' ? replaceMissionNotams(DRAFT_ID, notams) : refreshMissionList());
    await phone.act(cloneMission(DRAFT_ID));
    expect(phone.plan()).toMatchObject({ missionId: expect.any(String), notams: [notam] });

    await phone.act(offline, fly);
    expect(phone.select(getMissionList).at(-1)).toMatchObject({ status: READY_TO_FLY, notams });
  },
);
