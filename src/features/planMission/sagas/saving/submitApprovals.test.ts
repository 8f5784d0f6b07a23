import type { UnknownAction } from '@reduxjs/toolkit';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { getCurrentMissionDocumentationProgress } from '@/features/documentation/selectors';
import type { FormResponse } from '@/features/documentation/types';
import { refreshMissionList, selectMission } from '@/features/missions/actions/list';
import type { Approval, DisplayableMission } from '@/features/missions/types';
import * as navigation from '@/navigation/service/navigation';
import { buildFormResponse, minute } from '@/testing/builders';
import { buildControl, buildRequiredForm, buildSection, buildServerDocumentation } from '@/testing/buildForms';
import { refusal, type ServerCall, silence } from '@/testing/fakeServer';
import { takeAndLose } from '@/testing/missionRoutes';
import { APPROVED_WORKFLOW, PLANNING_WATCHERS, savePlanningForm } from '@/testing/planningPhone';
import { DOCUMENTATION, SUBMIT } from '@/testing/replay/planningServer';
import { startApp } from '@/testing/startApp';
import { alert, DRAFT_ID, FREE, fly, flySaved, leave, showScreen, startPlanning } from '@/testing/startPlanning';
import { initiateMissionApprovalsResubmit } from '../../actions/saving';
import { isOpenApproval, PRE_SUBMIT } from '../../rules/presubmit';
import { getMissionApprovalsRequireResubmit } from '../../selectors';
import { ApprovalStatus } from '../../types';

test('"Submit" sends the answers with the approvals, and "Resubmit" repeats only what has not arrived', async () => {
  const { act, server, routes, select, planId, status } = await startPlanning({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  server.on(SUBMIT, refusal(500), 1).on(SUBMIT, takeAndLose(routes[SUBMIT]), 1);
  await act(savePlanningForm(planId(), 'yes'), flySaved);
  const submits = (): ServerCall[] => server.calls.filter(({ name }) => name.endsWith('submit'));
  const [first, second] = submits().map(({ parts }) => Number(parts[0]));
  expect(submits()[0]?.body).toMatchObject({
    formResponses: [{ requiringEntityId: first, localId: `pre-submit-MissionApproval-${first}-61` }],
  });
  expect(select(getMissionApprovalsRequireResubmit)).toMatchObject({ [DRAFT_ID]: { resubmit: [first, second] } });
  expect(status()).toMatchObject(FREE);
  await act(initiateMissionApprovalsResubmit());
  expect(submits().slice(2)).toMatchObject([{ parts: [String(second)] }]);
  expect(select(getMissionApprovalsRequireResubmit)).toBeNull();
  expect(navigation.backToMissionList).toHaveBeenCalledTimes(1);
});

test.each<[string, (approval: Approval) => void]>([
  ['replaced', (approval) => (approval.id += 100)],
  ['cancelled', (approval) => (approval.status = ApprovalStatus.CANCELLED)],
])('"Resubmit" does not count as done if the office has %s the approvals in the meantime', async (_, change) => {
  const { act, server, missions, planId, select } = await startPlanning({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  server.on(SUBMIT, refusal(500));
  await act(savePlanningForm(planId(), 'yes'), flySaved);
  missions[0]?.approvals.forEach(change);
  await act(initiateMissionApprovalsResubmit());
  expect(select(getMissionApprovalsRequireResubmit)).toBeNull();
  expect(alert.mock.lastCall?.[0]).toBe('The Mission Has Changed');
  expect(navigation.backToMissionList).not.toHaveBeenCalled();
});

test('a submission that ends while the user is on another screen does not lead back home', async () => {
  const { act, server, routes, select, planId } = await startPlanning({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  server.on(SUBMIT, (request) => {
    showScreen('missionDetail');
    return routes[SUBMIT](request);
  });
  await act(savePlanningForm(planId(), 'yes'), flySaved);
  expect(select(getMissionApprovalsRequireResubmit)).toBeNull();
  expect(navigation.backToMissionList).not.toHaveBeenCalled();
});

describe('a form that an approval requires', () => {
  const startNew = async () => {
    const phone = await startPlanning({ workflow: APPROVED_WORKFLOW });
    const form = buildRequiredForm(61, []);
    form.entity.formVersionId = buildFormResponse().formVersionId;
    phone.server.on(DOCUMENTATION, () => {
      const id = phone.missions[0]?.approvals[0]?.id ?? 0;
      const required = { ...form, requiringEntityType: 'MissionApproval', requiringEntityId: id };
      const steps = { [PRE_SUBMIT]: { forms: [required], attachments: [] } };
      return buildServerDocumentation({ missionId: DRAFT_ID, missionApprovalRequiredDocumentation: { [id]: steps } });
    });
    return phone;
  };
  const statuses = ([mission]: DisplayableMission[]) => mission?.approvals.map(({ status }) => status);

  test('keeps a new plan from being submitted until it has been shown and filled in', async () => {
    const { act, missions, status, plan, server } = await startNew();
    await act(fly);
    expect([statuses(missions), server.asked('/documentation')]).toEqual([['DRAFT', 'DRAFT'], [expect.anything()]]);
    expect(alert).toHaveBeenCalledWith('We need a few more details', expect.stringContaining('documentation'));
    expect([plan().missionId, status()]).toMatchObject([DRAFT_ID, { ...FREE, error: null }]);
    expect(navigation.backToMissionList).not.toHaveBeenCalled();
    await act(savePlanningForm(DRAFT_ID, 'yes'), flySaved);
    expect(statuses(missions)).toEqual(['PENDING', 'PENDING']);
  });

  test('keeps it from being submitted also while the forms cannot be fetched, and the user is told', async () => {
    const { act, server, missions, status } = await startNew();
    server.on(DOCUMENTATION, refusal(500));
    await act(fly);
    expect(statuses(missions)).toEqual(['DRAFT', 'DRAFT']);
    expect(status()).toMatchObject({ ...FREE, error: expect.any(String) });
  });
});

test('"Submit" asks again for an approval that was cancelled while another one is still open', async () => {
  const { act, missions } = await startPlanning({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  Object.assign(missions[0]?.approvals[0] ?? {}, { status: ApprovalStatus.CANCELLED });
  await act(flySaved);
  expect(missions[0]?.approvals.map(({ status }) => status)).toEqual(['CANCELLED', 'PENDING', 'PENDING']);
});

test('after a rejection "Submit" asks for new approvals and sends them the latest answers', async () => {
  const { act, server, missions } = await startPlanning({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  await act(savePlanningForm(DRAFT_ID, 'first'), flySaved);
  for (const approval of missions[0]?.approvals ?? []) approval.status = ApprovalStatus.REJECTED;
  await act(refreshMissionList());
  await act(savePlanningForm(DRAFT_ID, 'second'), flySaved);
  expect(server.calls.findLast(({ name }) => name.endsWith('submit'))?.body).toMatchObject({
    formResponses: [{ requiringEntityId: missions[0]?.approvals[2]?.id, values: { 1: ['second'] } }],
  });
});

test.each<[ApprovalStatus, string, UnknownAction[]]>([
  [ApprovalStatus.REVISION_REQUIRED, 'known', [refreshMissionList()]],
  [ApprovalStatus.REJECTED, 'known', [refreshMissionList()]],
  [ApprovalStatus.REJECTED, 'not known', []],
])(
  "after %s, which is %s here, the form opens with the crew's answers, and they are submitted again",
  async (status, _, refresh) => {
    const { act, select, server, missions } = await startPlanning({ workflow: APPROVED_WORKFLOW });
    await act(leave);
    await act(savePlanningForm(DRAFT_ID, 'terns'), flySaved);
    const [first] = missions[0]?.approvals ?? [];
    for (const approval of missions[0]?.approvals ?? []) approval.status = status;

    const authority = { requiringEntityType: 'AuthorityWorkflowVersion', requiringEntityId: 82, name: 'Harbour' };
    const sections = [buildSection([buildControl(1, 'text', { required: true })])];
    const form = buildRequiredForm(61, sections, authority);
    form.entity.formVersionId = buildFormResponse().formVersionId;
    const given = {
      requiringEntityType: 'MissionApproval',
      requiringEntityId: first?.id,
      submittedTime: minute(1),
      sections,
    };
    server.on(DOCUMENTATION, () =>
      buildServerDocumentation({
        missionId: DRAFT_ID,
        missionRequiringEntities: missions[0]?.approvals.some(isOpenApproval) ? [] : [authority],
        missionRequiredDocumentation: { [PRE_SUBMIT]: { forms: [form], attachments: [] } },
        missionDocumentation: {
          formResponses: {
            [PRE_SUBMIT]: [buildFormResponse({ ...given, needsSync: undefined, values: { 1: ['terns'] } })],
          },
        },
      }),
    );
    await act(...refresh, selectMission(DRAFT_ID), fetchServerDocumentation(DRAFT_ID));
    const planning = select(getCurrentMissionDocumentationProgress)?.preSubmitDocumentation;
    const [entry] = planning?.documentation ?? [];
    const [asked] = entry?.forms ?? [];
    const isOfForm = ({ localId }: FormResponse) => localId === asked?.entity.localId;
    expect([asked?.completed, entry?.formResponses?.[61]?.find(isOfForm)?.values]).toEqual([true, { 1: ['terns'] }]);

    await act(flySaved);
    expect(server.calls.findLast(({ name }) => name.endsWith('submit'))?.body).toMatchObject({
      formResponses: [{ requiringEntityId: missions[0]?.approvals[2]?.id, values: { 1: ['terns'] } }],
    });
  },
);

test('approvals whose submission was interrupted by the end of the app are offered again', async () => {
  const { act, server } = await startPlanning({ workflow: APPROVED_WORKFLOW });
  server.on(SUBMIT, silence).on(SUBMIT, refusal(500), 1);
  await act(fly);
  jest.useRealTimers();
  const again = await startApp(PLANNING_WATCHERS);
  expect(again.select(getMissionApprovalsRequireResubmit)?.[DRAFT_ID]?.resubmit).toHaveLength(2);
  expect(again.select(getPlanMissionStatus)).toMatchObject(FREE);
});
