import { point } from '@turf/helpers';
import { compact } from 'es-toolkit';
import { LocationFeatureType, type MapFeature } from '@/features/map/types';
import { refreshMissionList } from '@/features/missions/actions/list';
import { MissionStatus } from '@/features/missions/types';
import { after, refusal } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { savePlanningForm, writeNotes } from '@/testing/planningPhone';
import { LOCATION, UPDATE } from '@/testing/replay/planningServer';
import { DRAFT_ID, leave, offline, startPlanning } from '@/testing/startPlanning';
import {
  updateBackendExistingLocation,
  updateMissionLocation,
  updateSubmittedDraftMissionLockStatus,
} from '../../actions/draft';
import { createFlightAreaLocationFeature, initCircle } from '../../rules/flightArea';
import { getNewMissionLocation } from '../../selectors';

describe('an area that is saved on the map', () => {
  const marker: MapFeature = { ...point([151, -34]), properties: { type: LocationFeatureType.POINT_OF_INTEREST } };
  const saveArea = updateMissionLocation(null, 80, [initCircle([151, -34], 80), marker], DRAFT_ID, true);

  test('is sent at once, and the rest of the location with the next save', async () => {
    const { act, missions, status } = await startPlanning();
    await act(leave);
    await act(saveArea);
    expect(missions[0]?.location?.features).toMatchObject([{ properties: { radiusMetres: 80 } }]);
    expect(status().syncing).toBe(false);
    await act(leave);
    expect(missions[0]?.location?.features).toHaveLength(2);
  });

  test('is replaced by a saved place that is chosen while the draft is being sent', async () => {
    const { act, server, routes, plan, select } = await startPlanning();
    await act(leave);
    server.on(UPDATE, after(6000, routes[UPDATE]), 1);
    await act(writeNotes('Windy'), leave);
    await act(updateBackendExistingLocation('Depot', { longitude: 150, latitude: -33 }, null, 9));
    await pass(4);
    expect(plan().crewNotes).toBe('Windy');
    expect(select(getNewMissionLocation)).toMatchObject({ name: 'Depot', derivedFromId: 9 });
  });

  test('is replaced by one that the office draws later', async () => {
    const { act, missions, edit } = await startPlanning();
    await act(leave);
    await act(updateMissionLocation(null, 80, [initCircle([150, -33], 80)], DRAFT_ID, true));
    const features = compact([createFlightAreaLocationFeature([149, -35], 50)]);
    for (const mission of missions) edit(mission, { location: mission.location && { ...mission.location, features } });
    await act(refreshMissionList());
    await act(leave);
    expect(missions[0]?.location?.features).toMatchObject([{ properties: { radiusMetres: 50 } }]);
  });

  test('is resized by the next save, even back to the previous radius', async () => {
    const { act, missions } = await startPlanning();
    const resize = (radius: number, isSentAtOnce: boolean) =>
      updateMissionLocation(null, radius, [initCircle([151, -34], radius)], DRAFT_ID, isSentAtOnce);
    await act(resize(50, false), leave);
    await act(resize(80, true));
    await act(resize(50, false), leave);
    expect(missions[0]?.location?.features).toMatchObject([{ properties: { radiusMetres: 50 } }]);
  });

  test('is kept if sending it fails, and the form can be used again', async () => {
    const { act, server, missions, status } = await startPlanning();
    await act(leave);
    server.on(LOCATION, refusal(500), 1);
    await act(saveArea);
    expect(status().syncing).toBe(false);
    await act(leave);
    expect(missions[0]?.location?.features).toHaveLength(2);
  });

  test('replaces one that could not be sent, and keeps the other features', async () => {
    const { act, server, missions } = await startPlanning();
    await act(leave);
    server.on(LOCATION, refusal(500), 1);
    await act(updateMissionLocation(null, 70, [initCircle([151, -34], 70), marker]), leave);
    await act(saveArea);
    await act(refreshMissionList());
    expect(missions[0]?.location?.features).toMatchObject([{ properties: { radiusMetres: 80 } }, marker.properties]);
  });

  test.each([
    ['offline', offline],
    ['while the draft is locked', updateSubmittedDraftMissionLockStatus(true)],
  ])('is not sent %s', async (_, obstacle) => {
    const { act, writes } = await startPlanning();
    await act(leave);
    await act(obstacle, saveArea);
    expect(writes()).toEqual(['POST ']);
  });
});

test('an area that is saved on the map is not sent if another crew already flies the mission', async () => {
  const { act, missions, edit, writes } = await startPlanning();
  await act(leave);
  for (const mission of missions) edit(mission, { status: MissionStatus.FLYING });
  await act(updateMissionLocation(null, 80, [initCircle([151, -34], 80)], DRAFT_ID, true));
  expect(writes()).toEqual(['POST ']);
});

test('an answer that was sent at once does not later overwrite one from another phone', async () => {
  const { act, answers } = await startPlanning();
  await act(leave);
  await act(savePlanningForm(DRAFT_ID, 'yes', true));
  expect(answers.get(DRAFT_ID)).toBe('yes');
  answers.set(DRAFT_ID, 'no');
  await act(leave);
  expect(answers.get(DRAFT_ID)).toBe('no');
});
