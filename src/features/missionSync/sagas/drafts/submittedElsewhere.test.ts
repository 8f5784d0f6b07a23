import type { UnknownAction } from '@reduxjs/toolkit';
import { refreshMissionList, selectMission, switchToInstantMission } from '@/features/missions/actions/list';
import { completePlanningDocumentation } from '@/features/missions/actions/run';
import { MissionStatus } from '@/features/missions/types';
import {
  startLoadingDraftForPlanning,
  updateMissionLocation,
  updateSubmittedDraftMissionLockStatus,
} from '@/features/planMission/actions/draft';
import { saveDraftToMissionResult, updateDraftMissionWorkflow } from '@/features/planMission/actions/saving';
import { openForm } from '@/features/planMission/components/form/openForm';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { PRE_SUBMIT } from '@/features/planMission/rules/presubmit';
import { getCurrentDraftLockStatus, getNewMissionLocation } from '@/features/planMission/selectors';
import { ApprovalStatus } from '@/features/planMission/types';
import { buildApproval, buildFormResponse } from '@/testing/builders';
import { after } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { APPROVED_WORKFLOW, writeNotes } from '@/testing/planningPhone';
import { UPDATE } from '@/testing/replay/planningServer';
import {
  alert,
  DRAFT_ID,
  editByOffice,
  flySaved,
  leave,
  offline,
  online,
  openSavedDraft,
  type PlanningPhone,
} from '@/testing/startPlanning';

const { DRAFT } = MissionStatus;
const refreshed = refreshMissionList();

describe('a saved draft that another phone submits', () => {
  const decide = (phone: PlanningPhone, status: ApprovalStatus) =>
    editByOffice({ latestApproval: buildApproval({ status }) })(phone);
  const submit = (phone: PlanningPhone) => decide(phone, ApprovalStatus.PENDING);
  const answer = buildFormResponse({ step: PRE_SUBMIT, needsSync: true });
  const saveForm = completePlanningDocumentation(DRAFT_ID, DRAFT, null, PRE_SUBMIT, [answer], true);
  const moveArea = updateMissionLocation(null, 80, [initCircle([151, -34], 80)], DRAFT_ID, true);
  const saveInPlace = ({ plan, select }: PlanningPhone) =>
    saveDraftToMissionResult(plan(), select(getNewMissionLocation), undefined, undefined, false, true);
  const reopen = async ({ act, store, select }: PlanningPhone) => {
    await act(selectMission(DRAFT_ID), startLoadingDraftForPlanning(DRAFT_ID));
    openForm(store, false);
    return select(getCurrentDraftLockStatus);
  };

  test.each([
    ['left', [], leave, 'Changes Not Sent'],
    ['left without a connection', [offline, leave], online, 'Changes Not Sent'],
    ['submitted here too', [], flySaved, 'The Mission Has Changed'],
    ['given a planning form', [], saveForm, 'Changes Not Sent'],
    ['moved on the map', [], moveArea, 'Changes Not Sent'],
  ])(
    'gets no edits until the user has saved them knowing of the submission, when it is %s',
    async (_, before, next, title) => {
      const phone = await openSavedDraft();
      await phone.act(writeNotes('Mine'), ...before);
      submit(phone);
      await phone.act(next);
      for (const _again of [1, 2]) await phone.act(refreshed);
      expect(phone.writes()).toEqual([]);
      expect(alert.mock.calls).toEqual([[title, expect.any(String)]]);
      await phone.act(leave);
      expect(phone.missions).toMatchObject([{ crewNotes: 'Mine' }]);
    },
  );

  test('opens unlocked with the edits that wait, and locked once they are sent', async () => {
    const phone = await openSavedDraft();
    await phone.act(writeNotes('Mine'));
    submit(phone);
    await phone.act(leave);
    expect([await reopen(phone), phone.plan().crewNotes]).toEqual([false, 'Mine']);
    await phone.act(leave);
    expect([await reopen(phone), phone.missions[0]?.crewNotes]).toEqual([true, 'Mine']);
  });

  test('shows what the approvers see while it is reviewed, and the edits again after a rejection', async () => {
    const phone = await openSavedDraft();
    await phone.act(writeNotes('Mine'));
    submit(phone);
    await phone.act(leave);
    decide(phone, ApprovalStatus.BEING_REVIEWED);
    await phone.act(refreshed);
    expect([await reopen(phone), phone.plan().crewNotes]).toEqual([true, null]);
    await phone.act(refreshed, leave);
    expect(phone.plan().crewNotes).toBeNull();
    decide(phone, ApprovalStatus.REJECTED);
    await phone.act(refreshed);
    expect([await reopen(phone), phone.plan().crewNotes]).toEqual([false, 'Mine']);
    // A user who has only looked at the edits sends nothing.
    await phone.act(switchToInstantMission());
    expect(phone.writes()).toEqual([]);
  });

  test.each<[string, UnknownAction | typeof saveInPlace]>([
    ['left', leave],
    ['submitted here too', flySaved],
    ['given another workflow', updateDraftMissionWorkflow(false, DRAFT_ID, APPROVED_WORKFLOW)],
    ['given a planning form', saveForm],
    ['moved on the map', moveArea],
    ['saved in place', saveInPlace],
  ])('gets no edits while the open plan is known to be under review, when it is %s', async (_, next) => {
    const phone = await openSavedDraft();
    await phone.act(writeNotes('Mine'));
    decide(phone, ApprovalStatus.BEING_REVIEWED);
    await phone.act(refreshed);
    await phone.act(typeof next === 'function' ? next(phone) : next);
    await phone.act(refreshed);
    expect(phone.writes()).toEqual([]);
    expect(alert.mock.calls).toEqual([['Changes Not Sent', expect.stringContaining('after the review')]]);
    decide(phone, ApprovalStatus.REJECTED);
    await phone.act(refreshed);
    await phone.act(leave);
    expect(phone.missions).toMatchObject([{ crewNotes: 'Mine' }]);
  });

  test('gets the edits of a user who has unlocked it, also when they were saved without a connection', async () => {
    const phone = await openSavedDraft();
    submit(phone);
    await phone.act(refreshed);
    expect(await reopen(phone)).toBe(true);
    const unlock = updateSubmittedDraftMissionLockStatus(false);
    await phone.act(offline, unlock, writeNotes('Mine'), leave);
    await phone.act(online, refreshed);
    expect(phone.missions).toMatchObject([{ crewNotes: 'Mine' }]);
    expect(alert).not.toHaveBeenCalled();
  });

  test('keeps the edits of a user who has unlocked it and turns to an instant mission, and does not send them', async () => {
    const phone = await openSavedDraft();
    submit(phone);
    await phone.act(refreshed);
    await reopen(phone);
    await phone.act(updateSubmittedDraftMissionLockStatus(false), writeNotes('Mine'), switchToInstantMission());
    await phone.act(refreshed);
    expect(phone.writes()).toEqual([]);
    expect([await reopen(phone), phone.plan().crewNotes]).toEqual([false, 'Mine']);
  });

  test('gets no edits of a user who has unlocked it and does not know yet that it is being reviewed', async () => {
    const phone = await openSavedDraft();
    submit(phone);
    await phone.act(refreshed, updateSubmittedDraftMissionLockStatus(false), writeNotes('Mine'));
    decide(phone, ApprovalStatus.BEING_REVIEWED);
    await phone.act(leave);
    expect(phone.writes()).toEqual([]);
    expect(alert.mock.calls).toEqual([['Changes Not Sent', expect.stringContaining('after the review')]]);
  });

  test.each([
    ['left', leave],
    ['submitted here too', flySaved],
  ])('while edits are on their way gets no later ones, when it is %s', async (_, next) => {
    const phone = await openSavedDraft();
    phone.server.on(UPDATE, after(6000, phone.routes[UPDATE]), 1);
    phone.dispatch(writeNotes('First'));
    phone.dispatch(leave);
    await pass(1);
    await phone.act(writeNotes('Second'), next);
    submit(phone);
    await pass(8);
    await phone.act(refreshed);
    expect(phone.missions).toMatchObject([{ crewNotes: 'First' }]);
    expect(phone.results()).toMatchObject([{ dirty: true, draftDetails: { crewNotes: 'Second' } }]);
  });
});
