import type { UnknownAction } from '@reduxjs/toolkit';
import { getMissionResultsIsDraftSyncing } from '@/features/asyncState/selectors';
import { storeAttachment } from '@/features/attachments/actions';
import { type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import { logoutUser } from '@/features/login/actions';
import { selectMission, switchToInstantMission } from '@/features/missions/actions/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { setRouteBasedOnPermissions } from '@/features/organisations/actions';
import { fileTransfer } from '@/platform/fileTransfer';
import { after, silence } from '@/testing/fakeServer';
import { writeNotes } from '@/testing/planningPhone';
import { CREATE } from '@/testing/replay/planningServer';
import { DRAFT_ID, leave, offline, showScreen, startPlanning } from '@/testing/startPlanning';
import { updateSubmittedDraftMissionLockStatus } from '../../actions/draft';
import { updateRpaRegisterStatuses } from '../../actions/registers';
import { getRpaRegisterStatuses } from '../../selectors';
import { RegisterStatus } from '../../types';

describe('leaving', () => {
  test('edits saved while the draft is being created are sent too, and another open mission stays open', async () => {
    const { act, server, routes, missions, results, select } = await startPlanning();
    server.on(CREATE, after(6000, routes[CREATE]));
    await act(leave);
    showScreen('missionDetail');
    await act(writeNotes('Second'), leave, selectMission(7));
    expect(missions).toMatchObject([{ crewNotes: 'Second' }]);
    expect(results()).toMatchObject([{ id: DRAFT_ID, dirty: false }]);
    expect(select(getCurrentMissionId)).toBe(7);
  });

  test('the plan is saved before its photos have arrived', async () => {
    const { act, missions, planId, select } = await startPlanning();
    const upload = jest.spyOn(fileTransfer, 'upload').mockImplementation(silence);
    const status = StoredAttachmentStatus.REQUIRES_UPLOADING;
    const photo = { entityType: 'Mission', entityId: planId(), name: 'Roof', path: '/roof.jpg', status };
    await act(storeAttachment([photo as StoredAttachment]), leave);
    expect([missions.length, upload.mock.calls.length, select(getMissionResultsIsDraftSyncing)]).toEqual([1, 1, false]);
    upload.mockRestore();
  });

  test('a reply after the logout stores nothing', async () => {
    const { act, server, routes, results } = await startPlanning();
    server.on(CREATE, after(6000, routes[CREATE]));
    await act(leave);
    await act(logoutUser());
    expect(results()).toEqual([]);
  });

  test('a locked draft is neither changed nor sent', async () => {
    const { act, writes, plan } = await startPlanning();
    await act(leave);
    await act(updateSubmittedDraftMissionLockStatus(true), writeNotes('No'), leave);
    expect(plan().crewNotes).toBeNull();
    expect(writes()).toEqual(['POST ']);
  });

  test('a routing decision keeps the registers of an open plan', async () => {
    const { act, select } = await startPlanning();
    await act(
      updateRpaRegisterStatuses([{ entityId: 21, registerStatus: RegisterStatus.SUSPENDED }], 5),
      setRouteBasedOnPermissions(),
    );
    expect(select(getRpaRegisterStatuses)).toHaveLength(1);
  });

  test.each<[string, number, UnknownAction[]]>([
    ['that is new', 1, []],
    ['that is new, without a connection', 0, [offline]],
    ['that was saved before', 1, [leave]],
  ])('switching to the instant mission keeps a plan %s', async (_, sent, actions) => {
    const { act, results, missions, plan } = await startPlanning();
    await act(...actions, switchToInstantMission());
    expect(results()).toMatchObject([{ draftDetails: { name: 'Dam survey' } }]);
    expect([missions.length, plan().name]).toEqual([sent, null]);
  });
});
