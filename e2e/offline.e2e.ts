import { endSortie, newSortie, startSortie, updateFlightIssues } from '@/features/missionDetails/actions/flights';
import * as run from '@/features/missions/actions/run';
import { toTheSecond } from '@/features/missions/rules/instants';
import { type DisplayableMission, MissionOutcome, MissionStatus, type Sortie } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { FlightIssueStatus, SortieStatus } from '@/features/sortie/types';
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
  const begin = await page.evaluate(() => Math.floor(Date.now() / 1000) * 1000);
  const [landing, end] = [toTheSecond(begin + 600_000), toTheSecond(begin + 900_000)];
  // The flight as a screen hands it back, with nothing changed.
  const flight = {} as Sortie;
  await work(
    page,
    run.activateMission(1001, true),
    run.startMission(1001),
    newSortie(1001, 7, 41, 61, 'phone'),
    startSortie(1001, flight, []),
    endSortie(1001, flight, landing),
    updateFlightIssues(1001, { flightIssueStatus: FlightIssueStatus.NO_ISSUES, notes: 'Calm' }),
    run.onPostMissionDocumentation(1001),
    run.completeMission(1001, COMPLETED, MissionOutcome.COMPLETED, WorkflowStep.WFS_POST_MISSION, [], end),
  );
  const again = await restart(page);
  await expect(mission(again, 'Dam survey')).toBeVisible();

  await context.setOffline(false);
  await press(again, 'Menu');
  await expect(again.getByText('You have no unsynced data on this device')).toBeVisible();
  const { mission: logbook } = (await server.control('GET', 'missions/1001')) as { mission: DisplayableMission };
  expect(logbook).toMatchObject({
    status: COMPLETED,
    outcome: MissionOutcome.COMPLETED,
    sorties: [
      {
        ...{ number: 1, status: SortieStatus.COMPLETED, pilotId: 7, craftId: 41, batterySetId: 61 },
        ...{ flightIssueStatus: FlightIssueStatus.NO_ISSUES, notes: 'Calm' },
      },
    ],
  });
  const secondsTo = (time?: string | null) => (Date.parse(time ?? '') - begin) / 1000;
  expect([logbook.sorties[0]?.endTime, logbook.actualEndTime].map(secondsTo)).toEqual([600, 900]);
  for (const start of [logbook.actualStartTime, logbook.sorties[0]?.startTime])
    expect(Math.abs(secondsTo(start))).toBeLessThan(30);
  expect(await server.requests(/complete \d+$/)).toHaveLength(1);
});
