import { WorkflowStep } from '@/features/missionWorkflow/types';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import { buildFormResponse } from '@/testing/builders';
import type { RequiredForm, ServerDocumentation, StepRequirements } from '../types';
import { filterFormResponsesForSync, needsSync, prepareLocalDocumentation, setAllNeedsSync } from './unsentAnswers';

const step = WorkflowStep.WFS_PRE_FLIGHT;
const form = {
  required: true,
  prefill: false,
  requiringEntityType: 'Mission',
  requiringEntityId: 12,
  entity: { formId: 34, formVersionId: 2, formName: 'Checks', sections: [] },
} as unknown as RequiredForm;
const steps: { [name in typeof step]: StepRequirements } = { [step]: { forms: [form], attachments: [] } };
const withKey = { [step]: { forms: [{ entity: { localId: 'pre-flight-Mission-12-34' } }] } };

test('forms and their answers get the same key', () => {
  const response = buildFormResponse({ formId: 34, formVersionId: 9, requiringEntityId: 12, localId: '' });
  const mission: ServerDocumentation = {
    missionRequiringEntities: [],
    missionRequiredDocumentation: steps,
    missionApprovalRequiredDocumentation: { 1: steps },
    rpaModelRequiredDocumentation: { 0: steps },
    missionDocumentation: { formResponses: { [step]: [response] } },
  };
  expect(prepareLocalDocumentation(mission, false)).toMatchObject({
    missionRequiredDocumentation: withKey,
    missionApprovalRequiredDocumentation: { 1: withKey },
    rpaModelRequiredDocumentation: { 0: withKey },
    missionDocumentation: { formResponses: { [step]: [{ localId: 'pre-flight-Mission-12-34' }] } },
  });
});

test('no fields are added to a record that lacks them', () => {
  const workflow = {
    workflowId: 1,
    rpaTypeWorkflowVersionMap: { 5: steps },
  } as unknown as WorkflowRequiredDocumentation;
  expect(prepareLocalDocumentation(workflow, true)).toMatchObject({
    workflowId: 1,
    rpaTypeWorkflowVersionMap: { 5: withKey },
  });
  expect(Object.keys(prepareLocalDocumentation(workflow, false))).toEqual(Object.keys(workflow));
  expect(prepareLocalDocumentation(null, false)).toEqual({});
});

test('an answer is sent when it differs from the last one', () => {
  const answer = buildFormResponse({ values: { 1: ['a'], 2: ['b'] } });
  expect(
    [
      [undefined, answer],
      [answer, {}],
      [answer, { ...answer, completed: false }],
      [answer, { ...answer, values: { 1: ['a'], 2: ['c'] } }],
      [answer, { ...answer, values: { 2: ['b'], 1: ['a'] }, formName: 'New', submittedTime: 'now' }],
    ].map(([response, previous]) => needsSync(response, previous)),
  ).toEqual([false, true, true, true, false]);
});

test('only marked answers are sent', () => {
  const marked = buildFormResponse({ needsSync: true });
  expect(filterFormResponsesForSync({ [step]: [marked, buildFormResponse()] })).toEqual({ [step]: [marked] });
  expect(filterFormResponsesForSync(null)).toEqual({});
});

test('all answers are sent again with a backup, except those that are set aside', () => {
  const aside = buildFormResponse({ isSetAside: true });
  const marked = setAllNeedsSync({ [step]: [aside, buildFormResponse()] }, true);
  expect(marked).toEqual({ [step]: [aside, buildFormResponse({ needsSync: true })] });
});
