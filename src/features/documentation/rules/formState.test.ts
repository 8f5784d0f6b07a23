import { buildFormResponse } from '@/testing/builders';
import { buildControl, buildSection } from '@/testing/buildForms';
import type { Comparator, FormSection, FormValues } from '../types';
import { isControlVisible } from './controls';
import { type FormEvent, getFormStatus, reduceForm, toFormState } from './formState';
import { isFormResponseCompleted } from './progress';

const required = true;
const when = (subjectControlId: number, comparator: Comparator, ...values: string[]) => ({
  displayCondition: { subjectControlId, comparator, values },
});
const fill = (sections: FormSection[], values: FormValues, ...events: FormEvent[]) =>
  events.reduce(reduceForm, toFormState(buildFormResponse({ sections, values })));
const answer = (controlId: number, value: string, entry = 0): FormEvent => ({
  type: 'answer',
  controlId,
  entry,
  value,
});

test.each<[Comparator, string[], string[], string[]]>([
  ['EQUAL', ['3'], ['3'], ['3.0', '']],
  ['NOT_EQUAL', ['x'], ['y'], ['x', '']],
  ['GT', ['3'], ['4', '3.1'], ['3', '2.9']],
  ['GTE', ['3'], ['3'], ['2']],
  ['LT', ['5'], ['4'], ['5', '']],
  ['LTE', ['0'], ['0', 'none'], ['1']],
  ['BETWEEN', ['3', '7'], ['3', '7'], ['2', '7.5']],
  ['NOT_BETWEEN', ['3', '7'], ['2', '8'], ['3', '7', '']],
  ['BETWEEN', ['low', '7'], [], ['5']],
  ['NOT_BETWEEN', ['low', '7'], ['5'], []],
])('%s %j shows a control for %j and not for %j', (comparator, values, shown, hidden) => {
  const control = buildControl(2, 'text', when(1, comparator, ...values));
  expect([...shown, ...hidden].filter((text) => isControlVisible(control, 0, { 1: [text] }, []))).toEqual(shown);
});

test.each<[string, FormValues, boolean]>([
  ['left empty', { 1: [''], 2: [''], 3: ['5'] }, true],
  ['out of bounds', { 1: ['0.5'], 2: [''], 3: ['5'] }, false],
  ['out of bounds but hidden', { 1: [''], 2: ['0'], 3: ['5'] }, true],
  ['out of bounds and shown', { 1: ['9'], 2: ['0'], 3: ['5'] }, false],
  ['required and empty', { 1: [''], 2: [''], 3: [''] }, false],
])('a number with a minimum that is %s', (_, values, isValid) => {
  const config = { min: '1' };
  const section = buildSection([
    buildControl(1, 'number', { config }),
    buildControl(2, 'number', { config, ...when(1, 'EQUAL', '9') }),
    buildControl(3, 'number', { config, required }),
  ]);
  expect(getFormStatus(fill([section], values), false).isFormValid).toBe(isValid);
});

test('controls that cannot be answered are not required', () => {
  const sections = [
    buildSection((['image', 'warning', 'info'] as const).map((type, i) => buildControl(i, type, { required }))),
  ];
  expect(getFormStatus(fill(sections, {}), false).isFormCompleted).toBe(true);
  expect(isFormResponseCompleted(buildFormResponse({ sections, values: {} }))).toBe(true);
});

test('a stored sum changes with its visible inputs, also when they are emptied', () => {
  const sum = (id: number, inputControlIds: number[]) =>
    buildControl(id, 'calculated', { config: { operator: 'sum' }, inputControlIds });
  const inputs = [buildControl(1, 'number'), buildControl(2, 'text'), buildControl(3, 'number', when(1, 'GT', '0'))];
  const sections = [buildSection([sum(5, [4]), ...inputs, sum(4, [1, 2, 3])])];
  const values = { 1: ['0.1'], 2: ['many'], 3: ['0.2'] };
  expect(fill(sections, values).values).toMatchObject({ 4: ['0.3'], 5: ['0.3'] });
  expect(fill(sections, { ...values, 4: ['7'] }, answer(1, '')).values).toMatchObject({ 4: ['0'], 5: ['0'] });
});

test('a question in a repeating section is required when an answer outside the section makes it visible', () => {
  const question = buildControl(2, 'text', { required, ...when(1, 'EQUAL', 'yes') });
  const sections = [
    buildSection([buildControl(1, 'boolean')]),
    buildSection([buildControl(3, 'text'), question], { id: 2, repeatingGroup: true }),
  ];
  const isValid = (second: string) =>
    getFormStatus(fill(sections, { 1: ['yes'], 2: ['a', second], 3: ['', ''] }), false).isFormValid;
  expect([isValid(''), isValid('b')]).toEqual([false, true]);
});

test('a sum outside a repeating section adds up all repetitions, a sum inside it only its own', () => {
  const config = { operator: 'sum' };
  const item = buildSection(
    [
      buildControl(1, 'number'),
      buildControl(2, 'number', when(1, 'GT', '5')),
      buildControl(3, 'calculated', { config, inputControlIds: [1, 2] }),
    ],
    { repeatingGroup: true },
  );
  const total = buildSection([buildControl(4, 'calculated', { config, inputControlIds: [3] })], { id: 2 });
  const form = fill([item, total], { 1: ['5', '7'], 2: ['100', '1'] });
  expect(form.values).toMatchObject({ 3: ['5', '8'], 4: ['13'] });
  expect(reduceForm(form, { type: 'removeRepetition', section: item, entry: 0 }).values).toMatchObject({ 4: ['8'] });
});

test('each prefilled repetition has to be acknowledged, but not those that the user adds', () => {
  const section = buildSection([buildControl(1, 'text', { required }), buildControl(2, 'text')], {
    repeatingGroup: true,
  });
  const events: FormEvent[] = [
    { type: 'acceptRepetition', section, entry: 1 },
    { type: 'addRepetition', section },
    answer(1, 'Cy', 2),
  ];
  const before = fill([section], { 1: ['Ann', 'Ben'], 2: [] }, ...events);
  expect(getFormStatus(before, true).isFormValid).toBe(false);

  const after = reduceForm(before, { type: 'removeRepetition', section, entry: 0 });
  expect(after.values).toEqual({ 1: ['Ben', 'Cy'], 2: ['', ''] });
  expect(getFormStatus(after, true)).toEqual({ isFormValid: true, isFormCompleted: false });
});
