import { app } from '@/core/app';
import { getUnsyncedData } from '@/features/home/selectors/unsyncedData';
import { refreshMissionList } from '@/features/missions/actions/list';
import { toPlanId } from '@/features/missions/rules/moves';
import { getHasMissingMission } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { stateFiles } from '@/platform/stateFiles';
import { after } from '@/testing/fakeServer';
import { noteMaintenance } from '@/testing/maintenance';
import { PLANNING_WATCHERS, savePlanningForm, writeNotes } from '@/testing/planningPhone';
import { CREATE, DELETE } from '@/testing/replay/planningServer';
import { endApp, startApp } from '@/testing/startApp';
import { alert, DRAFT_ID, leave, offline, startPlanning } from '@/testing/startPlanning';
import { removeDraftMission } from '../../actions/saving';
import { getNewMissionDetails } from '../../selectors';

describe('deleting', () => {
  test('is finished by the next start when the app ended between two files', async () => {
    const { act, plan, planId } = await startPlanning();
    await act(offline, leave, ...noteMaintenance(planId(), 'worn'));
    const deletedId = planId();
    await app.flush();
    const { write } = stateFiles;
    const writes = jest
      .spyOn(stateFiles, 'write')
      .mockImplementation(async (name, text) => (name === 'MissionResultsReducer' ? write(name, text) : undefined));
    await act(removeDraftMission(true, null, plan().unsavedMissionId));
    await endApp();
    writes.mockRestore();
    const { select } = await startApp(PLANNING_WATCHERS);
    expect(toPlanId(select(getNewMissionDetails))).not.toBe(deletedId);
    expect(select(getUnsyncedData)).toBeFalsy();
  });

  test('a draft whose creation is under way is deleted on the server too', async () => {
    const { act, server, routes, missions, results, plan } = await startPlanning();
    server.on(CREATE, after(6000, routes[CREATE]));
    await act(leave);
    await act(removeDraftMission(true, null, plan().unsavedMissionId));
    expect(missions).toMatchObject([{ status: MissionStatus.DELETED }]);
    expect(results()).toEqual([]);
  });

  test('only a 204 counts', async () => {
    const { act, server, results } = await startPlanning();
    await act(leave);
    server.on(DELETE, {});
    await act(removeDraftMission(true, DRAFT_ID, null));
    expect(alert.mock.calls[0]?.[0]).toBe('Unable to Delete the Draft');
    expect(results()).toHaveLength(1);
  });

  test('an open plan with unsent edits outlives its deletion by the office', async () => {
    const { act, missions, edit, select, plan, planId } = await startPlanning();
    await act(leave);
    await act(writeNotes('Mine'), savePlanningForm(planId(), 'yes'));
    for (const mission of missions) edit(mission, { status: MissionStatus.DELETED });
    await act(refreshMissionList());
    expect(select(getHasMissingMission)).toBe(true);
    expect(plan().crewNotes).toBe('Mine');
  });
});
