import { app } from '@/core/app';
import { getUnsyncedData } from '@/features/home/selectors/unsyncedData';
import { refreshMissionList, selectMission } from '@/features/missions/actions/list';
import { toPlanId } from '@/features/missions/rules/moves';
import { getHasMissingMission } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { goBack } from '@/navigation/service/navigation';
import { stateFiles } from '@/platform/stateFiles';
import { buildApproval } from '@/testing/builders';
import { after } from '@/testing/fakeServer';
import { noteMaintenance } from '@/testing/maintenance';
import { takeAndLose } from '@/testing/missionRoutes';
import { fillNewPlan, PLANNING_WATCHERS, savePlanningForm, writeNotes } from '@/testing/planningPhone';
import { CREATE, DELETE } from '@/testing/replay/planningServer';
import { endApp, startApp } from '@/testing/startApp';
import {
  alert,
  DRAFT_ID,
  editByOffice,
  leave,
  offline,
  openSavedDraft,
  showScreen,
  startPlanning,
} from '@/testing/startPlanning';
import { removeDraftMission } from '../../actions/saving';
import { getNewMissionDetails } from '../../selectors';
import { ApprovalStatus } from '../../types';

const { READY_TO_FLY, FLYING } = MissionStatus;

describe('deleting', () => {
  test('is finished by the next start if the app was closed while it stored the deletion', async () => {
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

  test('counts only if the server replies 204', async () => {
    const { act, server, results } = await startPlanning();
    await act(leave);
    server.on(DELETE, {});
    await act(removeDraftMission(true, DRAFT_ID, null));
    expect(alert.mock.calls[0]?.[0]).toBe('Unable to Delete the Draft');
    expect(results()).toHaveLength(1);
  });

  test('may be tried again when its reply was lost', async () => {
    const { act, server, routes, results } = await startPlanning();
    await act(leave);
    server.on(DELETE, takeAndLose(routes[DELETE]), 1);
    for (const _again of [1, 2]) await act(removeDraftMission(true, DRAFT_ID, null));
    expect(alert.mock.calls.map(([shown]) => shown)).toEqual(['Unable to Delete the Draft', 'Draft Deleted']);
    expect(results()).toEqual([]);
  });

  test.each([
    ['a plan', 'planMission', fillNewPlan('Weir'), { name: 'Weir', selectedId: null }],
    ['a mission', 'missionDetail', [selectMission(7)], { name: null, selectedId: 7 }],
  ])('does not close what the user has opened in the meantime: %s', async (_, screen, opening, expected) => {
    const { act, server, routes, results, plan, select } = await startPlanning();
    await act(leave);
    server.on(DELETE, after(6000, routes[DELETE]));
    await act(removeDraftMission(true, DRAFT_ID, null));
    showScreen(screen);
    await act(...opening);
    expect(results()).toEqual([]);
    expect({ name: plan().name, selectedId: select(getCurrentMissionId) }).toEqual(expected);
    expect(goBack).not.toHaveBeenCalled();
  });

  test('asks nothing about the missing plan, even if a refresh comes before the alert is closed', async () => {
    const { act, select } = await openSavedDraft();
    let read = (_: string) => {};
    alert.mockReturnValue(new Promise((resolve) => (read = resolve)));
    await act(removeDraftMission(true, DRAFT_ID, null));
    await act(refreshMissionList());
    expect(select(getHasMissingMission)).toBe(true);
    read('OK');
    await act();
    expect(select(getHasMissingMission)).toBe(false);
  });

  const CANCEL = 'PUT /mobileapi/user/missions/*/cancel';
  const submitted = { latestApproval: buildApproval({ status: ApprovalStatus.PENDING }) };
  test.each<[string, boolean, Partial<DisplayableMission>, string, number]>([
    ['that is unchanged is cancelled', false, {}, 'Mission Cancelled', 1],
    ['that is ready by now is cancelled', false, { status: READY_TO_FLY }, 'Mission Cancelled', 1],
    ['that another crew flies by now is not cancelled', false, { status: FLYING }, 'The Mission Has Changed', 0],
    ['that another crew has made ready is not deleted', true, { status: READY_TO_FLY }, 'The Mission Has Changed', 0],
    ['that others have submitted is not deleted', true, submitted, 'The Mission Has Changed', 0],
  ])('a draft %s', async (_, isDelete, change, title, sent) => {
    const phone = await openSavedDraft();
    phone.server.on(CANCEL, { id: DRAFT_ID, sorties: [] });
    editByOffice(change)(phone);
    await phone.act(removeDraftMission(isDelete, DRAFT_ID, null));
    expect(alert.mock.calls.map(([shown]) => shown)).toEqual([title]);
    expect(phone.server.asked().filter((name) => /^DELETE|cancel$/.test(name))).toHaveLength(sent);
  });

  test('an open plan with unsent edits is kept when the office deletes it', async () => {
    const { act, missions, edit, select, plan, planId } = await startPlanning();
    await act(leave);
    await act(writeNotes('Mine'), savePlanningForm(planId(), 'yes'));
    for (const mission of missions) edit(mission, { status: MissionStatus.DELETED });
    await act(refreshMissionList());
    expect(select(getHasMissingMission)).toBe(true);
    expect(plan().crewNotes).toBe('Mine');
  });
});
