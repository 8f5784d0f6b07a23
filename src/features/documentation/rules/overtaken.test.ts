import { WorkflowStep } from '@/features/missionWorkflow/types';
import { buildFormResponse, minute } from '@/testing/builders';
import type { FormResponse, FormResponsesByStep, FormValues } from '../types';
import { holdBackOvertaken, listOvertaken, mergeOvertaken, preferOwn, preferTheirs } from './overtaken';
import { markSuperseded } from './unsentAnswers';

const step = WorkflowStep.WFS_PRE_MISSION;
const answer = (value: string, submittedTime: string | null, fields: Partial<FormResponse> = {}) =>
  buildFormResponse({ values: { 1: [value] }, submittedTime, ...fields });
const waiting = (value: string, submittedTime: string | null, fields: Partial<FormResponse> = {}) =>
  answer(value, submittedTime, { needsSync: true, ...fields });

const typedOver = (...seen: string[]) => ({ seenValues: seen.map((value) => ({ 1: [value] })) });

test.each<[string, FormResponse[], FormResponse]>([
  ['an earlier answer', [waiting('a', minute(1))], answer('b', minute(2))],
  ['an unfinished answer', [waiting('a', null, { completed: false })], answer('b', minute(2))],
  ['an answer that others have finished', [waiting('b', null, { completed: false })], answer('b', minute(2))],
  [
    'an answer beside the same one to another form',
    [waiting('a', minute(1)), answer('b', minute(1), { formId: 62 })],
    answer('b', minute(2)),
  ],
  ['the newest of several answers', [waiting('b', minute(2)), waiting('a', minute(1))], answer('c', minute(3))],
  [
    'an answer typed while another device answered, and saved later',
    [waiting('a', minute(3), typedOver('')), answer('b', minute(2))],
    answer('b', minute(2)),
  ],
  [
    'an answer to a form that others have changed since',
    [waiting('a', minute(3), typedOver('b'))],
    answer('c', minute(2)),
  ],
])('the crew is asked about %s', (_, held, served) => {
  const list = holdBackOvertaken({ [step]: held }, { [step]: [served] })[step] ?? [];
  expect(list.flatMap(({ overtakenBy }) => (overtakenBy ? [overtakenBy] : []))).toEqual([served.values]);
  expect(list.some(({ needsSync }) => needsSync)).toBe(false);
});

test.each<[string, FormResponse[], FormResponse]>([
  [
    'an answer to a form that others have not finished',
    [waiting('a', minute(1))],
    answer('b', null, { completed: false }),
  ],
  ['an answer that has already been sent', [answer('a', minute(1))], answer('b', minute(2))],
  ['an answer to another form', [waiting('a', minute(1))], answer('b', minute(2), { formId: 62 })],
  ['an answer to another version', [waiting('a', minute(1))], answer('b', minute(2), { formVersionId: 612 })],
  ['an answer whose reply was lost', [waiting('a', minute(1))], answer('a', minute(2))],
  [
    'an answer whose reply was lost, if the server keeps no blank entries',
    [waiting('a', minute(1), { values: { 1: ['a', ''], 2: [''] } })],
    answer('a', minute(2)),
  ],
  [
    'an answer whose reply was lost, if the server has null for a blank list',
    [waiting('a', minute(1), { values: { 1: ['a'], 2: [''] } })],
    answer('a', minute(2), { values: { 1: ['a'], 2: null } as unknown as FormValues }),
  ],
  [
    'an answer typed over another one, if the server keeps no blank entries',
    [waiting('b', minute(3), { seenValues: [{ 1: ['a'], 2: [''] }] })],
    answer('a', minute(2)),
  ],
  [
    "an answer typed over the others' one, on a device whose clock is behind",
    [waiting('a', minute(1), typedOver('b'))],
    answer('b', minute(2)),
  ],
  [
    'an answer typed over one that this device had sent',
    [waiting('c', null, { completed: false, ...typedOver('b', 'a') })],
    answer('a', minute(2)),
  ],
])('the crew is not asked about %s', (_, held, served) => {
  expect(holdBackOvertaken({ [step]: held }, { [step]: [served] })).toEqual({ [step]: held });
});

const valuesOf = (responses: FormResponsesByStep) => responses[step]?.map(({ values }) => values[1]?.[0]);

test('the answer about which the crew is asked comes after the one that counts, until the crew prefers it', () => {
  const served = { [step]: [answer('theirs', minute(2))] };
  const held = { [step]: [waiting('mine', minute(1)), waiting('other form', minute(1), { formId: 62 })] };
  const once = mergeOvertaken(served, held, served);
  expect(valuesOf(once)).toEqual(['other form', 'theirs', 'mine']);
  expect(mergeOvertaken(served, once, served)).toEqual(once);
  expect(markSuperseded(once, {})[step]?.at(-1)).toMatchObject({ isSuperseded: true });

  const asked = listOvertaken(once);
  expect(preferOwn(once, [], minute(3))).toEqual(once);
  expect(listOvertaken(preferTheirs(once, asked))).toEqual([]);
  const settled = preferOwn(once, asked, minute(1));
  expect(valuesOf(settled)).toEqual(['mine', 'other form', 'theirs']);
  // The crew is not asked again, even if a clock that is behind makes its answer look older.
  expect(listOvertaken(holdBackOvertaken(settled, served))).toEqual([]);
});
