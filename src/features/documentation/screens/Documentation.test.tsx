import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { range } from 'es-toolkit';
import { isEmpty } from 'es-toolkit/compat';
import { useSyncExternalStore } from 'react';
import { useSelector } from 'react-redux';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { clearSortieResponses, newSortie, skipSortie } from '@/features/missionDetails/actions/flights';
import { getPresubmitResponses } from '@/features/missionSync/sagas/drafts/answers';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { deleteMissionByMissionId } from '@/features/missions/actions/list';
import { calibrateMissionResultsStatus } from '@/features/missions/actions/run';
import { writeBackFormResponses } from '@/features/missions/actions/sync';
import { getCurrentMissionResult, getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { type MissionId, type MissionResult, MissionStatus, type Sortie } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { toApprovalKeys } from '@/features/planMission/rules/presubmit';
import { SortieStatus } from '@/features/sortie/types';
import { locale } from '@/platform/locale';
import { getDocumentationState } from '@/store/rootState';
import {
  buildCraft,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { buildControl, buildRequiredForm, buildSection, buildServerDocumentation } from '@/testing/buildForms';
import { flyOnElsewhere, PLANNED_TWICE } from '@/testing/flyOnElsewhere';
import { OnPhone } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { showDocumentation } from '../actions';
import { CONTROLS } from '../components/controls';
import { DocumentationList } from '../components/lists/DocumentationList';
import { prepareLocalDocumentation, toLocalId } from '../rules/unsentAnswers';
import { documentationRoot } from '../sagas/root';
import { getCurrentMissionDocumentationProgress, getMissionResponses } from '../selectors';
import type { FormResponse, MissionDocumentationProgress, RequiredForm, ServerDocumentation } from '../types';
import { Documentation } from './Documentation';

const mockRoute = { name: 'home', onChange: () => {} };
jest.mock('@/navigation/service/navigation', () => {
  const show = (name: string) => Object.assign(mockRoute, { name }).onChange();
  return { navigate: show, goBack: () => show('home'), getCurrentRoute: () => mockRoute };
});

type Step = keyof MissionDocumentationProgress;
let app: Awaited<ReturnType<typeof startApp>>;

const subscribe = (onChange: () => void) => {
  mockRoute.onChange = onChange;
  return () => {};
};

const Screens = ({ step, viewingMode }: { step: Step; viewingMode?: boolean }) => {
  const route = useSyncExternalStore(subscribe, () => mockRoute.name);
  const stepDocumentation = useSelector(getCurrentMissionDocumentationProgress)?.[step];
  if (route === 'documentation') return <Documentation />;
  return <DocumentationList {...{ stepDocumentation, viewingMode }} iconBackgroundColor="green" />;
};

const show = (step: Step, viewingMode?: boolean) => {
  cleanup();
  render(
    <OnPhone store={app.store}>
      <Screens {...{ step, viewingMode }} />
    </OnPhone>,
  );
};

const start = async (step: Step, fields: Partial<ServerDocumentation>, id: MissionId = 42) => {
  const crafts = [buildCraft({ id: 5, nickname: 'Alpha' }), buildCraft({ id: 7, nickname: 'Bravo' })];
  const record = prepareLocalDocumentation(buildServerDocumentation(fields), false) as ServerDocumentation;
  mockRoute.name = 'home';
  const status = step === 'preFlightDocumentation' ? SortieStatus.NOT_STARTED : SortieStatus.COMPLETED;
  app = await startApp([documentationRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [buildMission({ id, crafts })] },
    MissionResultsReducer: {
      missionResults: [
        buildMissionResult({ id, sorties: [buildSortie({ number: 1, unsavedId: 'first', craftId: 5, status })] }),
      ],
    },
    MissionSelectionReducer: { currentMissionId: id },
    ServerDocumentationReducer: { serverDocumentation: { [id]: record } },
  });
  show(step);
};

const only = (...forms: RequiredForm[]) => ({ forms, attachments: [] });
const startWith = (form: RequiredForm, id?: MissionId) =>
  start('preMissionDocumentation', { missionRequiredDocumentation: { 'pre-mission': only(form) } }, id);

const press = async (...names: (string | RegExp)[]) => {
  for (const name of names) {
    const buttons = await screen.findAllByRole('button', { name });
    await act(async () => fireEvent.click(buttons[0] as HTMLElement));
  }
};
const pressIn = (group: string, name: RegExp) =>
  fireEvent.click(within(screen.getByRole('group', { name: group })).getByRole('button', { name }));
const isShut = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-disabled') === 'true';
const field = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name });
const type = (name: string, value: string) => fireEvent.change(field(name), { target: { value } });
const dispatch = (action: Parameters<typeof app.dispatch>[0]) => act(() => void app.dispatch(action));
const saved = () => app.select(getCurrentMissionResult)?.formResponses['pre-mission'];
const progressOf = (step: Step) => app.select(getCurrentMissionDocumentationProgress)?.[step].calculatedProgress;

const required = true;
const texts = [
  buildControl(1, 'text', { required }),
  buildControl(2, 'text', { required }),
  buildControl(3, 'textarea'),
];
const siteCheck = buildRequiredForm(61, [buildSection(texts)]);
const checklist = (formId: number) =>
  buildRequiredForm(formId, [buildSection([buildControl(1, 'text', { required, prefill: ['usual'] })])], {
    prefill: true,
  });

test('a form can be saved half filled, and completes its step until a required answer is deleted', async () => {
  await startWith(siteCheck);
  await press(/Form 61/);
  type('Q1', 'Gate');
  await press('Save and Close', /Form 61/, 'Back', 'Save');
  expect(saved()).toMatchObject([{ completed: false, submittedTime: null, needsSync: true, values: { 1: ['Gate'] } }]);
  expect(progressOf('preMissionDocumentation')).toEqual({ progress: 0, total: 1 });

  await press(/Form 61/);
  type('Q2', 'Shed');
  screen.getByRole('button', { name: 'Complete' });
  type('Q3', 'Nothing');
  dispatch(calibrateMissionResultsStatus(42, MissionStatus.DONE_FLYING));
  await press('All Fields Complete');
  expect(saved()).toMatchObject([{ completed: true, needsSync: true, values: { 1: ['Gate'], 2: ['Shed'] } }]);
  expect(progressOf('preMissionDocumentation')).toEqual({ progress: 1, total: 1 });
  expect(app.select(getCurrentMissionResult)?.status).toBe(MissionStatus.DONE_FLYING);

  await press(/Form 61/);
  type('Q2', '');
  await press('Save and Close');
  expect(progressOf('preMissionDocumentation')).toEqual({ progress: 0, total: 1 });
});

test('"Don\'t Save" drops only the changes to that form, and viewing a form saves nothing', async () => {
  const forms = [siteCheck, buildRequiredForm(62, [buildSection(texts)])];
  await start('preSubmitDocumentation', { missionRequiredDocumentation: { 'pre-submit': only(...forms) } });
  await press(/Form 61/);
  type('Q1', 'Gate');
  await press('Save and Close', /Form 62/);
  type('Q1', 'Never mind');
  await press('Back', 'Cancel');
  expect(field('Q1').value).toBe('Never mind');
  await press('Back', "Don't Save", /Form 61/);
  type('Q1', 'Typo');
  await press('Back', "Don't Save");
  const uploaded = () => app.select(getMissionResponses)[0]?.documentationResponses[0]?.formResponses;
  expect(uploaded()).toMatchObject([{ formId: 61, values: { 1: ['Gate'] } }]);
  await press(/Form 61/);
  expect(field('Q1').value).toBe('Gate');
  await press('Back', "Don't Save");

  show('preSubmitDocumentation', true);
  const result = app.select(getCurrentMissionResult);
  await press(/Form 62/);
  expect(field('Q1').readOnly).toBe(true);
  await press('Back');
  expect(app.select(getCurrentMissionResult)).toBe(result);
  expect(uploaded()).toHaveLength(1);
});

test('opening a planning form keeps its time, so that a later answer of the office stays the newest', async () => {
  const form = buildRequiredForm(61, [buildSection([buildControl(1, 'text')])]);
  await start('preSubmitDocumentation', { missionRequiredDocumentation: { 'pre-submit': only(form) } });
  await press(/Form 61/);
  type('Q1', 'Gate');
  await press('All Fields Complete');
  const toSend = () => toApprovalKeys(getPresubmitResponses(app.store.getState(), 42), []);
  const sent = { ...(toSend()[0] as FormResponse), needsSync: false };
  dispatch(writeBackFormResponses(42, { 'pre-submit': [sent] }));

  await press(/Form 61/, 'Back', "Don't Save");
  expect(toSend()).toMatchObject([{ submittedTime: sent.submittedTime }]);
  const ofOffice = { ...sent, values: { 1: ['Yard'] }, submittedTime: new Date(Date.now() + 60000).toISOString() };
  dispatch(writeBackFormResponses(42, { 'pre-submit': [ofOffice] }));
  expect(toSend()).toMatchObject([{ values: { 1: ['Yard'] } }]);
});

test('an unchanged form that is closed with "Complete" is not sent over the changes of the office', async () => {
  await startWith(siteCheck);
  await press(/Form 61/);
  type('Q1', 'Gate');
  type('Q2', 'Shed');
  await press('Complete');
  const sent = { ...(saved()?.[0] as FormResponse), needsSync: false };
  dispatch(writeBackFormResponses(42, { 'pre-mission': [sent] }));

  await press(/Form 61/, 'Back', 'Complete');
  expect(saved()).toEqual([sent]);
  await press(/Form 61/);
  type('Q1', 'Yard');
  await press('Complete');
  expect(saved()?.[0]).toMatchObject({ needsSync: true, values: { 1: ['Yard'] }, seenValues: [sent.values] });
  await press(/Form 61/);
  type('Q1', 'Pier');
  await press('Complete');
  expect(saved()?.[0]?.seenValues).toMatchObject([{ 1: ['Yard'] }, sent.values]);
});

test('a prefilled answer counts only once it is acknowledged, and an unchanged form is not saved', async () => {
  const questions = [1, 2].map((id) => buildControl(id, 'text', { required, prefill: ['usual'] }));
  const sum = buildControl(3, 'calculated', { config: { operator: 'sum' } });
  await startWith(buildRequiredForm(71, [buildSection([...questions, sum])], { prefill: true }));
  const before = app.select(getCurrentMissionResult);
  await press(/Form 71/, 'Save and Close');
  expect(app.select(getCurrentMissionResult)).toBe(before);

  await press(/Form 71/, 'Acknowledge', 'Save and Close');
  expect(saved()).toMatchObject([{ completed: false, submittedTime: null, needsSync: false }]);
  await press(/Form 71/);
  type('Q1', 'Crest');
  await press('Save and Close');
  expect(saved()).toMatchObject([{ completed: false, submittedTime: null, needsSync: true, values: { 1: ['Crest'] } }]);
  await press(/Form 71/, 'Acknowledge', 'All Fields Complete');
  expect(saved()).toMatchObject([{ completed: true, needsSync: true, values: { 1: ['Crest'], 2: ['usual'] } }]);
});

test('looking at a prefilled form that another crew has completed does not send it again', async () => {
  const form = checklist(71);
  await startWith(form);
  const { sections } = form.entity;
  const localId = toLocalId('pre-mission', form, 71);
  const theirs = { sections, localId, formId: 71, formVersionId: 710, completed: true, values: { 1: ['Crest'] } };
  const answer = buildFormResponse({ ...theirs, submittedTime: minute(1), needsSync: false });
  dispatch(writeBackFormResponses(42, { 'pre-mission': [answer] }));
  const before = app.select(getCurrentMissionResult);
  await press(/Form 71/);
  expect(field('Q1').value).toBe('Crest');
  await press('Save and Close');
  expect(app.select(getCurrentMissionResult)).toBe(before);
});

test('a planning form that was opened but never saved is not sent', async () => {
  const forms = [siteCheck, { ...checklist(62), prefill: false }];
  await start('preSubmitDocumentation', { missionRequiredDocumentation: { 'pre-submit': only(...forms) } });
  const toSend = () => toApprovalKeys(getPresubmitResponses(app.store.getState(), 42), []);
  await press(/Form 62/, 'Back', "Don't Save", /Form 61/);
  type('Q1', 'Gate');
  expect(toSend()).toEqual([]);

  await press('Save and Close');
  expect(toSend()).toMatchObject([{ formId: 61, completed: false, values: { 1: ['Gate'] } }]);
});

test('after a restart, the unsaved answers are still in the form, without the removed repetition', async () => {
  const crew = buildSection([buildControl(1, 'textarea')], { name: 'Crew', repeatingGroup: true });
  await startWith(buildRequiredForm(61, [crew]));
  await press(/Form 61/, /^Crew/, 'Add', 'Add');
  type('Q1', 'Ann');
  await press('Show 3 of 3');
  type('Q1', 'Cy');
  await press('Show 2 of 3');
  type('Q1', 'Ben');
  await press('Delete', 'No', 'Delete', 'Yes');
  screen.getByText('2 / 2');
  expect(field('Q1').value).toBe('Cy');

  app = await startApp([documentationRoot]);
  show('preMissionDocumentation');
  await press('All Fields Complete');
  expect(saved()?.[0]?.values).toEqual({ 1: ['Ann', 'Cy'] });
});

test.each([
  ['finished', '2026-05-01T09:00:00Z', 'Yard'],
  ['begun', null, 'Ga'],
])(
  'after a restart, unsaved text gives way only to a form that a colleague has finished; here it was %s',
  async (_, time, shown) => {
    await startWith(siteCheck);
    await press(/Form 61/);
    const opened = app.select(getMissionResponses)[0]?.documentationResponses[0]?.formResponses[0] as FormResponse;
    type('Q1', 'Ga');

    app = await startApp([documentationRoot]);
    mockRoute.name = 'home';
    show('preMissionDocumentation');
    const answer = { ...opened, values: { 1: ['Yard'], 2: ['Shed'] }, submittedTime: time };
    dispatch(writeBackFormResponses(42, { 'pre-mission': [answer] }));
    await press(/Form 61/);
    expect(field('Q1').value).toBe(shown);
  },
);

test('an acknowledgement applies to one form, one RPA and one flight only', async () => {
  const steps = { 'pre-mission': only(checklist(71)), 'pre-flight': only(checklist(71), checklist(72)) };
  await start('preMissionDocumentation', { rpaModelRequiredDocumentation: { 0: steps } });
  pressIn('Alpha', /Form 71/);
  await press('Acknowledge', 'All Fields Complete');
  expect(progressOf('preMissionDocumentation')).toEqual({ progress: 1, total: 2 });
  pressIn('Bravo', /Form 71/);
  await press('Save and Close');
  expect(progressOf('preMissionDocumentation')).toEqual({ progress: 1, total: 2 });

  show('preFlightDocumentation');
  await press(/Form 71/, 'Acknowledge', 'All Fields Complete', /Form 72/, 'Acknowledge', 'All Fields Complete');
  expect(progressOf('preFlightDocumentation')).toEqual({ progress: 2, total: 2 });
  dispatch({ type: newSortie.type, payload: { missionId: 42, craftId: 5, deviceUniqueId: DEVICE_ID } });
  expect(progressOf('preFlightDocumentation')).toEqual({ progress: 0, total: 2 });
  await press(/Form 71/, 'Acknowledge');
});

test.each([
  ['its answers were cleared for another RPA', () => dispatch(clearSortieResponses(42))],
  [
    'it takes the number of a skipped flight',
    () => {
      dispatch(skipSortie(42, buildSortie({ unsavedId: 'first' })));
      dispatch({ type: newSortie.type, payload: { missionId: 42, craftId: 5, deviceUniqueId: DEVICE_ID } });
    },
  ],
])('a flight asks for its prefilled form again when %s', async (_, emptyFlight) => {
  await start('preFlightDocumentation', { missionRequiredDocumentation: { 'pre-flight': only(checklist(71)) } });
  await press(/Form 71/, 'Acknowledge', 'All Fields Complete');
  expect(progressOf('preFlightDocumentation')).toEqual({ progress: 1, total: 1 });
  emptyFlight();
  expect(app.select(getCurrentSortie).number).toBe(1);
  expect(progressOf('preFlightDocumentation')).toEqual({ progress: 0, total: 1 });
  await press(/Form 71/, 'Acknowledge');
});

test.each([
  ['begins a new flight', {}, undefined, 99],
  ['has also flown the planned flight', PLANNED_TWICE.ours, PLANNED_TWICE.theirs, 10],
])(
  'a form that is open while another device %s is saved to the flight for which it was opened',
  async (_, ours, theirs, last) => {
    const form = buildRequiredForm(61, [buildSection(texts)]);
    await start('postSortieDocumentation', { missionRequiredDocumentation: { 'post-flight': only(form) } });
    const result = app.select(getCurrentMissionResult) as MissionResult;
    const [flight] = result.sorties as [Sortie];
    dispatch(updateMissionResult({ ...result, sorties: [{ ...flight, ...ours }] }));
    await press(/Form 61/);
    type('Q1', 'Hard landing');
    dispatch(flyOnElsewhere(42, theirs));
    expect(app.select(getCurrentSortie).id).toBe(last);
    await press('Save and Close');
    const answered = app
      .select(getCurrentMissionResult)
      ?.sorties.filter(({ formResponses }) => !isEmpty(formResponses));
    expect(answered).toMatchObject([{ craftId: 5 }]);
  },
);

test('an acknowledged form counts only for its own flight, and not for a newer one of another device', async () => {
  await start('postSortieDocumentation', { missionRequiredDocumentation: { 'post-flight': only(checklist(71)) } });
  await press(/Form 71/);
  dispatch(flyOnElsewhere(42));
  await press('Acknowledge', 'All Fields Complete');
  expect(app.select(getCurrentSortie).number).toBe(2);
  expect(progressOf('postSortieDocumentation')).toEqual({ progress: 0, total: 1 });
});

test('an acknowledgement does not count for a flight with which another crew has replaced the old one', async () => {
  await start('preFlightDocumentation', { missionRequiredDocumentation: { 'pre-flight': only(checklist(71)) } });
  const result = app.select(getCurrentMissionResult) as MissionResult;
  const prepared = buildSortie({ id: 10, craftId: 5, status: SortieStatus.NOT_STARTED });
  dispatch(updateMissionResult({ ...result, sorties: [prepared] }));
  await press(/Form 71/, 'Acknowledge', 'All Fields Complete');
  expect(progressOf('preFlightDocumentation')).toEqual({ progress: 1, total: 1 });
  dispatch(flyOnElsewhere(42, { id: 99, number: 1, craftId: 5, status: SortieStatus.NOT_STARTED }));
  expect(progressOf('preFlightDocumentation')).toEqual({ progress: 0, total: 1 });
});

test('a form is not saved if others have answered it while the user was being asked', async () => {
  await startWith(siteCheck);
  await press(/Form 61/, 'Back');
  const { currentForms, formResponses, documentationTitle, onDocumentationCompletedAction } =
    app.select(getDocumentationState);
  const theirs = formResponses.map((response) => ({ ...response, values: { 1: ['Gate'], 2: ['Shed'] } }));
  dispatch(
    showDocumentation(documentationTitle, currentForms, theirs, onDocumentationCompletedAction, 0, false, false),
  );
  await press('Save');
  expect(saved()).toBeUndefined();
});

test('a form of a flight that others have removed is not saved to their new flight', async () => {
  const form = buildRequiredForm(61, [buildSection(texts)]);
  await start('preFlightDocumentation', { missionRequiredDocumentation: { 'pre-flight': only(form) } });
  const result = app.select(getCurrentMissionResult) as MissionResult;
  const prepared = buildSortie({ id: 10, status: SortieStatus.NOT_STARTED });
  dispatch(updateMissionResult({ ...result, sorties: [prepared] }));
  await press(/Form 61/);
  type('Q1', 'Checked');
  dispatch(flyOnElsewhere(42));
  await press('Save and Close');
  expect(app.select(getCurrentMissionResult)?.sorties.map(({ id, formResponses }) => [id, formResponses])).toEqual([
    [99, {}],
  ]);
});

test('an open form follows its mission to the server id and to a backup, and is deleted with it', async () => {
  const U = '0f0e0d0c-0b0a-4908-8706-050403020100';
  await startWith(checklist(71), U);
  await press(/Form 71/);
  type('Q1', 'Changed');
  dispatch(updatePostedOfflineMissionCandidate(U, buildMission({ id: 77 }), DEVICE_ID));
  await press('All Fields Complete');
  expect(app.select(getCurrentMissionResult)?.id).toBe(77);
  expect(saved()?.[0]?.values).toEqual({ 1: ['Changed'] });
  expect(progressOf('preMissionDocumentation')).toEqual({ progress: 1, total: 1 });

  const owners = () => {
    const { missionResponses, prefilledFormRecord } = app.select(getDocumentationState);
    return [...missionResponses, ...prefilledFormRecord].map(({ missionId }) => missionId);
  };
  dispatch({ type: updateFlightLogOnBackup.type, payload: { id: 78, originalMissionId: 77, flights: [] } });
  expect(owners()).toEqual([78, 78]);
  dispatch(deleteMissionByMissionId(78));
  expect(owners()).toEqual([]);
});

test('a number has no length limit, and a question can depend on an answer in a later section', async () => {
  const displayCondition = { subjectControlId: 2, comparator: 'LT' as const, values: ['1'] };
  await startWith(
    buildRequiredForm(61, [
      buildSection([buildControl(1, 'text', { required, displayCondition })]),
      buildSection([buildControl(2, 'number', { config: { max: 1 } })], { id: 2 }),
    ]),
  );
  await press(/Form 61/);
  expect(field('Q2').getAttribute('maxlength')).toBeNull();
  type('Q2', '2');
  screen.getByText('Max: 1');
  await press('Save and Close');
  expect(saved()).toMatchObject([{ completed: true }]);
  await press(/Form 61/);
  type('Q2', '0.5');
  screen.getByRole('button', { name: 'Save and Close' });
  type('Q1', 'Shown');
  await press('All Fields Complete');
});

test.each([
  ['.', '5,2', '5.2'],
  ['.', '-5.200', '-5.200'],
  ['.', '5,200', null],
  ['.', '1,200.5', null],
  ['.', '1/2', null],
  [',', '5,200', '5.200'],
  [',', '5.2', '5.2'],
  [',', '5.200', null],
  [',', '-', null],
])('where fractions are written with "%s", typing %s gives the answer %s', async (mark, keys, answer) => {
  jest.spyOn(locale, 'decimalSeparator').mockReturnValue(mark);
  await startWith(buildRequiredForm(61, [buildSection([buildControl(1, 'number', { required })])]));
  await press(/Form 61/);
  for (const key of keys) type('Q1', field('Q1').value + key);
  expect(field('Q1').value).toBe(keys);
  const hint = `Enter a number such as 5200 or 5${mark}2`;
  expect(screen.queryAllByText(hint)).toHaveLength(answer === null ? 1 : 0);
  if (answer === null) {
    expect(isShut('Save and Close')).toBe(true);
    return;
  }
  await press('All Fields Complete');
  expect(saved()?.[0]?.values).toEqual({ 1: [answer] });
  await press(/Form 61/);
  expect(field('Q1').value).toBe(answer.replace('.', mark));
});

test('a form with an unclear number cannot be saved, even if the number is optional', async () => {
  const pages = buildSection([buildControl(1, 'number')], { id: 2, name: 'Batteries', repeatingGroup: true });
  await startWith(buildRequiredForm(61, [buildSection([buildControl(2, 'number')]), pages]));
  await press(/Form 61/);
  type('Q2', '1/2');
  expect(isShut('Complete')).toBe(true);
  await press('Back');
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  await press('Cancel');
  type('Q2', '');
  expect(isShut('Complete')).toBe(false);
  await press(/Batteries/);
  type('Q1', '1/2');
  await press('Back');
  expect(field('Q1').value).toBe('1/2');
  type('Q1', '12');
  await press('Back', 'Complete');
  expect(saved()?.[0]?.values).toMatchObject({ 1: ['12'] });
});

test('among 200 controls, typing redraws only the changed one and those that depend on it', async () => {
  const drawn = jest.spyOn(CONTROLS as Record<string, (props: { control: { id: number } }) => unknown>, 'number');
  const sum = buildControl(200, 'calculated', { config: { operator: 'sum' }, inputControlIds: [3] });
  await startWith(
    buildRequiredForm(61, [buildSection([...range(1, 200).map((id) => buildControl(id, 'number')), sum])]),
  );
  await press(/Form 61/);
  drawn.mockClear();
  fireEvent.change(document.querySelector('input[aria-label=Q3]') as Element, { target: { value: '12' } });
  expect(drawn.mock.calls.map(([{ control }]) => control.id)).toEqual([3]);
  screen.getByText('12');
  drawn.mockRestore();
});
