import { newSortie, updateFlightIssues } from '@/features/missionDetails/actions/flights';
import * as run from '@/features/missions/actions/run';
import { MissionOutcome, MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { FlightIssueStatus } from '@/features/sortie/types';
import { expect, mission, openMissions, press, restart, test, work } from './test';

test('a start without a connection shows the stored missions, a connection the newest', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await context.setOffline(true);
  await server.control('PATCH', 'missions/1001', { set: { name: 'Weir survey' } });
  const again = await restart(page);
  const offline = again.getByText("You're offline — showing your last synced data.");
  await expect(offline).toBeVisible();
  await expect(mission(again, 'Dam survey')).toBeVisible();

  await context.setOffline(false);
  await expect(offline).toBeHidden();
  await press(again, 'Try again');
  await expect(mission(again, 'Weir survey')).toBeVisible();
  await expect(again.getByText('Failed to refresh mission list')).toBeHidden();
});

test('a mission flown without a connection reaches the server after the app has ended', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await context.setOffline(true);
  const { COMPLETED } = MissionStatus;
  await work(
    page,
    run.activateMission(1001, true),
    run.startMission(1001),
    newSortie(1001, 7, 41, 61, 'phone'),
    updateFlightIssues(1001, { flightIssueStatus: FlightIssueStatus.NO_ISSUES, notes: 'Calm' }),
    run.onPostMissionDocumentation(1001),
    run.completeMission(1001, COMPLETED, MissionOutcome.COMPLETED, WorkflowStep.WFS_POST_MISSION, []),
  );
  const again = await restart(page);
  await expect(mission(again, 'Dam survey')).toBeVisible();

  await context.setOffline(false);
  await press(again, 'Menu');
  await expect(again.getByText('You have no unsynced data on this device')).toBeVisible();
  expect(await server.control('GET', 'missions/1001')).toMatchObject({
    mission: { status: COMPLETED, sorties: [{ pilotId: 7, craftId: 41, notes: 'Calm' }] },
  });
  expect(await server.requests(/complete \d+$/)).toHaveLength(1);
});
