import { WorkflowStep } from '@/features/missionWorkflow/types';
import { buildFormResponse, minute } from '@/testing/builders';
import { buildControl, buildRequiredForm, buildSection } from '@/testing/buildForms';
import type { FormResponse } from '../types';
import { checkFormProgress } from './progress';
import { combineFormResponses, findFormResponseOrInit } from './responses';

const { WFS_PRE_SUBMIT, WFS_PRE_DEPARTURE, WFS_PRE_MISSION, WFS_POST_MISSION } = WorkflowStep;
const sections = [
  buildSection([buildControl(1, 'text', { required: true }), buildControl(2, 'text', { prefill: ['usual'] })]),
];
const form = buildRequiredForm(61, sections, { prefill: true });
form.entity.localId = buildFormResponse().localId;

const saying = (text: string, fields: Partial<FormResponse> = {}) =>
  buildFormResponse({ formVersionId: 610, sections, values: { 1: [text] }, ...fields });
const at = (count: number) => ({ submittedTime: minute(count) });

test.each([
  ['the half-filled answer on the device', saying('own'), saying('server', at(9)), 'own'],
  [
    'the answer on the device, even if its clock is behind the server’s,',
    saying('own', at(1)),
    saying('server', at(2)),
    'own',
  ],
  [
    'the server’s answer once it includes the device’s, even if the device’s clock is ahead,',
    saying('own', { ...at(9), isSuperseded: true }),
    saying('server', at(2)),
    'server',
  ],
])('%s comes first', (_, own, server, first) => {
  const combined = combineFormResponses({ 'pre-mission': [own] }, { 'pre-mission': [server] }, null);
  expect(combined[61]?.[0]?.values[1]).toEqual([first]);
});

const open = (held: FormResponse[], prefill = true) =>
  findFormResponseOrInit({ ...form, prefill }, WFS_PRE_MISSION, held, held, saying(''), saying(''));

test('a prefilled form opens with the answers of the nearest earlier step', () => {
  const held = [WFS_POST_MISSION, WFS_PRE_SUBMIT, WFS_PRE_DEPARTURE].map((step) => saying(step, { step }));
  expect(open(held).values).toEqual({ 1: ['pre-departure'], 2: ['usual'] });
  expect(open(held, false).values).toEqual({ 1: [''], 2: ['usual'] });
});

test('an answer to an older version does not count, but is kept when the required version is opened', () => {
  const asked = [buildSection([buildControl(1, 'text'), buildControl(2, 'text', { label: 'Another question' })])];
  const old = saying('', { ...at(1), formVersionId: 609, sections: asked, values: { 1: ['kept'], 2: ['dropped'] } });
  expect(checkFormProgress(form.entity, [saying('unsubmitted'), old], WFS_PRE_MISSION, true)).toEqual({
    progress: { total: 1, progress: 0 },
    completed: false,
  });
  expect(open([old])).toMatchObject({ formVersionId: 610, values: { 1: ['kept'], 2: ['usual'] } });
});
