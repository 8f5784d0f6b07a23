import { updateMissions } from '@/features/missions/actions/list';
import { uploadMissionDone } from '@/features/missions/actions/sync';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import {
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { buildControl, buildRequiredForm, buildSection, buildServerDocumentation } from '@/testing/buildForms';
import { after, lostReply, refusal, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { prepareLocalDocumentation, toLocalId } from '../rules/unsentAnswers';
import { getCurrentMissionDocumentationProgress } from '../selectors';
import type { FormResponse, ServerDocumentation } from '../types';
import { serverDocumentationRoot } from './root';

const { WFS_PRE_DEPARTURE, WFS_PRE_MISSION, WFS_POST_MISSION } = WorkflowStep;
const { WFS_PRE_FLIGHT, WFS_FLYING, WFS_POST_FLIGHT } = WorkflowStep;
const OF_MISSION = [WFS_PRE_DEPARTURE, WFS_PRE_MISSION, WFS_POST_MISSION];
const OF_FLIGHT = [WFS_PRE_FLIGHT, WFS_FLYING, WFS_POST_FLIGHT];

const sections = [buildSection([buildControl(1, 'text', { required: true })])];
const form = buildRequiredForm(61, sections);
const finished = (step: WorkflowStep, fields: Partial<FormResponse> = {}) =>
  buildFormResponse({
    ...{ step, sections, formVersionId: 610, localId: toLocalId(step, form, 61), submittedTime: minute(1) },
    ...fields,
  });
const answersOf = (steps: WorkflowStep[], fields?: Partial<FormResponse>) =>
  Object.fromEntries(steps.map((step) => [step, [finished(step, fields)]]));

const documentation = (formResponses = {}) =>
  buildServerDocumentation({
    missionId: 1,
    missionRequiredDocumentation: Object.fromEntries(
      [...OF_MISSION, ...OF_FLIGHT].map((step) => [step, { forms: [form], attachments: [] }]),
    ),
    missionDocumentation: { formResponses },
  });

/** Starts the app with documentation that was fetched before the crew answered. */
const start = async (result: Partial<MissionResult>) => {
  const status = MissionStatus.FLYING;
  const mission = buildMission({ status, sorties: [buildServerSortie({ id: 10 })] });
  const held = prepareLocalDocumentation(documentation(), false) as ServerDocumentation;
  const app = await startApp([serverDocumentationRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [mission] },
    MissionResultsReducer: {
      missionResults: [
        buildMissionResult({ status, sorties: [buildSortie({ id: 10 })], modificationTime: minute(0), ...result }),
      ],
    },
    MissionSelectionReducer: { currentMissionId: 1 },
    ServerDocumentationReducer: { serverDocumentation: { 1: held } },
  });
  jest.useFakeTimers();
  const refresh = (fields: Partial<DisplayableMission>) =>
    app.dispatch(updateMissions([{ ...mission, ...fields }], DEVICE_ID));
  const listFinished = () =>
    Object.values(app.select(getCurrentMissionDocumentationProgress) ?? {})
      .filter(({ calculatedProgress: { total, progress } }) => total === 1 && progress === 1)
      .map(({ step }) => step);
  return { ...app, mission, refresh, listFinished };
};
afterEach(() => jest.useRealTimers());

const BATCH = 'GET /mobileapi/user/missions/documentation';

test.each([
  ['is refused', refusal(500)],
  ['is lost with the connection', lostReply],
])('after an office edit, all finished forms stay finished if the new documentation %s', async (_, answer) => {
  const server = startFakeServer({ [BATCH]: answer });
  const sorties = [buildSortie({ id: 10, formResponses: answersOf(OF_FLIGHT) })];
  const app = await start({ formResponses: answersOf(OF_MISSION), sorties });
  const all = app.listFinished();
  expect(all.toSorted()).toEqual([...OF_MISSION, ...OF_FLIGHT].toSorted());
  const edited = [buildServerSortie({ id: 10, notes: 'Office', modificationTime: minute(5) })];
  app.refresh({ crewNotes: 'Office', sorties: edited, modificationTime: minute(5) });
  await pass(1);
  expect(server.calls).toHaveLength(1);
  expect(app.listFinished()).toEqual(all);

  // Once the documentation arrives, forms that the office has reopened are unfinished. The answers of a flight are on
  // the device only.
  startFakeServer({ [BATCH]: [documentation(answersOf(OF_MISSION, { completed: false, submittedTime: null }))] });
  app.refresh({ modificationTime: minute(6) });
  await pass(1);
  expect(app.listFinished()).toEqual(OF_FLIGHT);
});

test('documentation that was requested before an answer was sent does not replace the answer', async () => {
  const waiting = { [WFS_PRE_MISSION]: [finished(WFS_PRE_MISSION, { needsSync: true })] };
  startFakeServer({ [BATCH]: after(2000, [documentation()]) });
  const app = await start({ formResponses: waiting, dirty: true });
  app.refresh({});
  await pass(1);
  app.dispatch(uploadMissionDone({ ...app.mission, modificationTime: minute(2) }));
  await pass(2);
  expect(app.listFinished()).toEqual([WFS_PRE_MISSION]);
});
