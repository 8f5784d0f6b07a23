import { updateMissionResponses, updateMultipleServerDocumentation } from '@/features/documentation/actions';
import { toLocalId } from '@/features/documentation/rules/unsentAnswers';
import type {
  DocumentationResponse,
  FormResponse,
  FormResponsesByStep,
  ServerDocumentation,
} from '@/features/documentation/types';
import { getUnsyncedData } from '@/features/home/selectors/unsyncedData';
import { refreshMissionList } from '@/features/missions/actions/list';
import { completePlanningDocumentation } from '@/features/missions/actions/run';
import { type Approval, MissionStatus } from '@/features/missions/types';
import { updateWorkflowDocumentations } from '@/features/offlineMode/actions';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import { startLoadingDraftForPlanning, updateGeneralMissionDetails } from '@/features/planMission/actions/draft';
import { PRE_SUBMIT, splitByWorkflow } from '@/features/planMission/rules/presubmit';
import { ApprovalStatus, PlanMissionTitles } from '@/features/planMission/types';
import { buildApproval, buildFormResponse, minute } from '@/testing/builders';
import { buildRequiredForm, buildServerDocumentation } from '@/testing/buildForms';
import { APPROVED_WORKFLOW, PLAIN_WORKFLOW, savePlanningForm, writeNotes } from '@/testing/planningPhone';
import { DOCUMENTATION } from '@/testing/replay/planningServer';
import { DRAFT_ID, fly, flySaved, leave, offline, online, startPlanning } from '@/testing/startPlanning';

const { DRAFT } = MissionStatus;

describe('an answer to the form of a workflow that the plan does not have', () => {
  const workflows = [APPROVED_WORKFLOW, PLAIN_WORKFLOW];
  const keyOf = (workflow: number) => ({ requiringEntityType: 'Mission', requiringEntityId: workflow });
  const localIdOf = (workflow: number) => toLocalId(PRE_SUBMIT, keyOf(workflow), 61);
  const download = (workflowVersionId: number, key = keyOf(workflowVersionId)) => {
    const form = buildRequiredForm(61, [], key);
    form.entity.localId = toLocalId(PRE_SUBMIT, key, 61);
    const missionRequiredDocumentation = { [PRE_SUBMIT]: { forms: [form], attachments: [] } };
    const workflow = { workflowId: workflowVersionId - 1, workflowVersionId, missionRequiredDocumentation };
    return workflow as object as WorkflowRequiredDocumentation;
  };

  /** A new plan with an answer for each workflow. */
  const answerBoth = async () => {
    const phone = await startPlanning({ isOfflineReady: true });
    const documentation = buildServerDocumentation({
      missionId: DRAFT_ID,
      missionDocumentation: { formResponses: {} },
    });
    phone.server.on(DOCUMENTATION, documentation);
    await phone.act(
      offline,
      updateWorkflowDocumentations(
        5,
        workflows.map((one) => download(one)),
      ),
      leave,
    );
    for (const workflow of workflows) {
      const key = { ...keyOf(workflow), step: PRE_SUBMIT, localId: localIdOf(workflow) };
      const response = buildFormResponse({ ...key, needsSync: true });
      await phone.act(completePlanningDocumentation(phone.planId(), DRAFT, null, PRE_SUBMIT, [response], false));
    }
    const sent = () =>
      phone.server.calls
        .flatMap(({ body }) => (body as { formResponses?: FormResponsesByStep })?.formResponses?.[PRE_SUBMIT] ?? [])
        .map(({ requiringEntityId }) => requiringEntityId);
    return { ...phone, sent, waits: () => phone.select(getUnsyncedData) };
  };

  test('is neither sent nor lost, and is sent once that workflow is chosen', async () => {
    const { act, sent, waits } = await answerBoth();
    await act(online, leave);
    expect([sent(), waits()]).toEqual([[PLAIN_WORKFLOW], '']);
    await act(startLoadingDraftForPlanning(DRAFT_ID));
    await act(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, APPROVED_WORKFLOW), leave);
    expect([sent(), waits()]).toEqual([[PLAIN_WORKFLOW, APPROVED_WORKFLOW], '']);
  });

  test('is sent all the same if the authority has been asked for its approval', () => {
    const key = { requiringEntityType: 'AuthorityWorkflowVersion', requiringEntityId: 82 };
    const downloaded = [download(APPROVED_WORKFLOW, key), download(PLAIN_WORKFLOW)];
    const answer = buildFormResponse({ ...key, localId: toLocalId(PRE_SUBMIT, key, 61), needsSync: true });
    const split = (approvals: Approval[]) => splitByWorkflow([answer], PLAIN_WORKFLOW, downloaded, approvals).asked;
    const sentBack = buildApproval({ authorityWorkflowVersionId: 82, status: ApprovalStatus.REVISION_REQUIRED });
    expect([split([]), split([sentBack])]).toEqual([[], [answer]]);
  });

  test('is not sent with a mission that was started without a connection', async () => {
    const { act, sent, waits } = await answerBoth();
    await act(fly, online);
    await act(refreshMissionList());
    expect([sent(), waits()]).toEqual([[PLAIN_WORKFLOW], '']);
  });
});

test('an answer that is changed under its authority after the request for approval replaces the one under the approval', async () => {
  const { act, answers } = await startPlanning({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  for (const value of ['first', 'second']) await act(savePlanningForm(DRAFT_ID, value), leave);
  expect(answers.get(DRAFT_ID)).toBe('second');
});

test('the last of two unsent answers is sent, even if the clock was set back between them', async () => {
  const { act, answers } = await startPlanning({ workflow: APPROVED_WORKFLOW });
  await act(leave);
  await act(offline, savePlanningForm(DRAFT_ID, 'first'));
  jest.setSystemTime(Date.now() - 3600000);
  await act(savePlanningForm(DRAFT_ID, 'second'), online, leave);
  expect(answers.get(DRAFT_ID)).toBe('second');
});

describe('a planning form that the server has accepted', () => {
  const half = buildFormResponse({
    ...{ step: PRE_SUBMIT, requiringEntityType: 'AuthorityWorkflowVersion', requiringEntityId: 82 },
    ...{ completed: false, values: { 1: [''] } },
  });
  const save = (response: FormResponse) =>
    completePlanningDocumentation(DRAFT_ID, DRAFT, null, PRE_SUBMIT, [{ ...response, needsSync: true }], false);

  /** The form is half filled here and then finished on another device, whose clock is ahead. */
  const finishElsewhere = async () => {
    const phone = await startPlanning({ workflow: APPROVED_WORKFLOW });
    const opened = { step: PRE_SUBMIT, formResponses: [half] } as unknown as DocumentationResponse;
    await phone.act(leave, updateMissionResponses(DRAFT_ID, DRAFT, opened), save(half), leave);
    const requiringEntityId = phone.missions[0]?.approvals[0]?.id ?? 0;
    const key = { requiringEntityType: 'MissionApproval', requiringEntityId } as const;
    const finished: FormResponse = {
      ...{ ...half, ...key, localId: toLocalId(PRE_SUBMIT, key, half.formId) },
      ...{ completed: true, values: { 1: ['Done'] }, submittedTime: '2099-01-01T00:00:00Z' },
    };
    const documentation = { missionDocumentation: { formResponses: { [PRE_SUBMIT]: [finished] } } };
    await phone.act(updateMultipleServerDocumentation({ [DRAFT_ID]: documentation as unknown as ServerDocumentation }));
    phone.server.calls.length = 0;
    return { ...phone, finished };
  };

  test('is not sent again with other edits, and is submitted as it was finished elsewhere', async () => {
    const { act, server, writes } = await finishElsewhere();
    await act(writeNotes('Mine'), leave);
    expect(writes()).toEqual(['PUT /1001']);
    await act(flySaved);
    const submit = server.calls.find(({ name }) => name.endsWith('submit'));
    expect(submit?.body).toMatchObject({ formResponses: [{ values: { 1: ['Done'] } }] });
  });

  test('stays as it is when documentation arrives that was requested earlier, even if the clock is ahead', async () => {
    const { act, server, finished } = await finishElsewhere();
    await act(save({ ...finished, values: { 1: ['Better'] }, submittedTime: minute(1) }), leave);
    const late = { missionDocumentation: { formResponses: { [PRE_SUBMIT]: [finished] } } };
    const heldThen = { [DRAFT_ID]: { [PRE_SUBMIT]: [finished] } };
    await act(
      updateMultipleServerDocumentation({ [DRAFT_ID]: late as unknown as ServerDocumentation }, heldThen),
      flySaved,
    );
    const submit = server.calls.find(({ name }) => name.endsWith('submit'));
    expect(submit?.body).toMatchObject({ formResponses: [{ values: { 1: ['Better'] } }] });
  });

  test('gives way to a later answer, also from a device whose clock is behind', async () => {
    const { act, answers, finished } = await finishElsewhere();
    await act(save({ ...finished, values: { 1: ['Better'] }, submittedTime: minute(1) }), leave);
    expect(answers.get(DRAFT_ID)).toBe('Better');
  });
});
