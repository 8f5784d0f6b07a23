import { act, render, screen } from '@testing-library/react';
import { useSyncExternalStore } from 'react';
import { useSelector } from 'react-redux';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { DocumentationList } from '@/features/documentation/components/lists/DocumentationList';
import { documentationRoot } from '@/features/documentation/sagas/root';
import { Documentation } from '@/features/documentation/screens/Documentation';
import { getCurrentMissionDocumentationProgress } from '@/features/documentation/selectors';
import { insertMission } from '@/features/missions/actions/copies';
import { selectMission } from '@/features/missions/actions/list';
import { buildFormResponse, buildMission, DEVICE_ID } from '@/testing/builders';
import { buildControl, buildRequiredForm, buildSection, buildServerDocumentation } from '@/testing/buildForms';
import { after, startFakeServer } from '@/testing/fakeServer';
import { INSTANT_WATCHERS, readyToFlyInstantly } from '@/testing/instantPhone';
import { pass } from '@/testing/pass';
import { DOCUMENTATION } from '@/testing/replay/backups';
import { createInstantServer } from '@/testing/replay/instantServer';
import { OnPhone, pressAndSettle, type } from '@/testing/screens';
import { startApp } from '@/testing/startApp';
import { startInstantMission } from '../../actions';

const mockRoute = { name: 'home', onChange: () => {} };
jest.mock('@/navigation/service/navigation', () => {
  const show = (name: string) => Object.assign(mockRoute, { name }).onChange();
  return { navigate: show, goBack: () => show('home'), getCurrentRoute: () => mockRoute };
});
const subscribe = (onChange: () => void) => {
  mockRoute.onChange = onChange;
  return () => {};
};

const Screens = () => {
  const route = useSyncExternalStore(subscribe, () => mockRoute.name);
  const stepDocumentation = useSelector(getCurrentMissionDocumentationProgress)?.preMissionDocumentation;
  if (route === 'documentation') return <Documentation />;
  return <DocumentationList stepDocumentation={stepDocumentation} iconBackgroundColor="green" />;
};

beforeEach(() => {
  jest.useFakeTimers();
  mockRoute.name = 'home';
});
afterEach(() => jest.useRealTimers());

test.each([
  ['shows in it', 1001, '', 'At the gate'],
  ['does not take its place once the crew types', 1001, 'Car park', 'Car park'],
  ['stays out of the same form of another mission', 7, '', ''],
])('what another phone has answered before a form is opened %s', async (_, openId, typed, shown) => {
  const platform = createInstantServer();
  const sections = [buildSection([buildControl(1, 'text', { required: true })])];
  const form = buildRequiredForm(61, sections);
  const record = buildServerDocumentation({
    missionId: 1001,
    missionRequiredDocumentation: { 'pre-mission': { forms: [form], attachments: [] } },
  });
  const server = startFakeServer({ ...platform.routes, [DOCUMENTATION]: () => record });
  const app = await startApp([...INSTANT_WATCHERS, documentationRoot], readyToFlyInstantly());
  app.dispatch(startInstantMission());
  await pass(1);
  app.dispatch(insertMission(buildMission({ id: 7 }), DEVICE_ID));
  app.dispatch(fetchServerDocumentation(7));
  app.dispatch(selectMission(openId));
  await pass(1);
  render(
    <OnPhone store={app.store}>
      <Screens />
    </OnPhone>,
  );

  platform.servers[0]?.edit({});
  const { formVersionId } = form.entity;
  const answer = buildFormResponse({ formVersionId, sections, values: { 1: ['At the gate'] } });
  const answered = { ...record, missionDocumentation: { formResponses: { 'pre-mission': [answer] } } };
  server.on(DOCUMENTATION, after(500, answered));
  await pressAndSettle(/Form 61/);
  if (typed) type(typed);
  await act(() => pass(1));
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe(shown);
});
