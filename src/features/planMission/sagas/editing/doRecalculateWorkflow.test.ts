import type { Action } from '@reduxjs/toolkit';
import { takeEvery } from 'typed-redux-saga';
import { checkDeviceConnection } from '@/features/device/actions';
import { getServerDocumentationSuccess } from '@/features/documentation/actions';
import { getServerDocumentation } from '@/features/documentation/selectors';
import type { ServerDocumentation } from '@/features/documentation/types';
import { featuresToLocationFeatures } from '@/features/map/rules/locationFeatures';
import { insertMission } from '@/features/missions/actions/copies';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { type MissionLocation, MissionStatus } from '@/features/missions/types';
import {
  prepareSelectedOrgOfflineModeData,
  updateSelectedOfflineMissionWorkflowId,
} from '@/features/offlineMode/actions';
import { getSelectedOfflineMissionWorkflowId } from '@/features/offlineMode/selectors';
import { buildCraft, buildMission, DEVICE_ID } from '@/testing/builders';
import { after, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { APPROVED_WORKFLOW, PLAIN_WORKFLOW, readyToPlan } from '@/testing/planningPhone';
import { CREATE } from '@/testing/replay/planningServer';
import { startApp } from '@/testing/startApp';
import { DRAFT_ID, startPlanning } from '@/testing/startPlanning';
import { loadDraftData, recalculateWorkflow, updateGeneralMissionDetails } from '../../actions/draft';
import { saveDraftToMissionResult } from '../../actions/saving';
import { initCircle } from '../../rules/flightArea';
import { getNewMissionLocation, getPlanMissionJurisdiction } from '../../selectors';
import { PlanMissionTitles } from '../../types';
import { planMissionRoot } from '../root';

const SAVED = buildMission({ status: MissionStatus.DRAFT, missionWorkflowVersionId: PLAIN_WORKFLOW, craftIds: [21] });
const SERVERS = { missionId: 1, missionApprovalRequiredDocumentation: { 9: {} } } as unknown as ServerDocumentation;

const placeIn = (identifier: string) =>
  ({
    airspaceJurisdiction: { identifier },
    features: featuresToLocationFeatures([initCircle([151, -34], 50)]),
  }) as MissionLocation;

/** Opens a saved draft with the server's documentation, and dispatches these actions. */
const play = async (...actions: Action[]) => {
  /** The types of RPAs for which downloaded forms have been stored. */
  const filed: number[][] = [];
  function* record() {
    yield* takeEvery(updateSelectedOfflineMissionWorkflowId, ({ payload }) => filed.push(payload.rpaTypeIdList));
  }
  startFakeServer();
  const ready = readyToPlan(true);
  const missionPlanningDetails = ready.PlanMissionReducer.missionPlanningDetails.map((details) => ({
    ...details,
    missionWorkflows: details.missionWorkflows.map((workflow) => ({ ...workflow, delegatedAuthorityId: 3 })),
  }));
  const phone = await startApp([planMissionRoot, record], { ...ready, PlanMissionReducer: { missionPlanningDetails } });
  jest.useFakeTimers();
  phone.dispatch(insertMission(SAVED, DEVICE_ID));
  phone.dispatch(loadDraftData(newRemoteMissionToMissionResult(SAVED, DEVICE_ID), true));
  phone.dispatch(getServerDocumentationSuccess(1, SERVERS));
  for (const action of actions) phone.dispatch(action);
  await pass(3);
  const forms = phone.select(getServerDocumentation)[1]?.missionApprovalRequiredDocumentation;
  return { filed, jurisdiction: phone.select(getPlanMissionJurisdiction), hasApprovalForms: 9 in (forms ?? {}) };
};

afterEach(() => {
  jest.useRealTimers();
});

test("the downloaded forms replace the server's only when the plan has changed, also offline", async () => {
  expect(await play(recalculateWorkflow(PLAIN_WORKFLOW))).toMatchObject({ hasApprovalForms: true });
  const changed = recalculateWorkflow(PLAIN_WORKFLOW, [22], placeIn('AUS'));
  expect(await play(checkDeviceConnection(false), changed)).toMatchObject({ hasApprovalForms: false });
});

test('an RPA that is changed and changed back gets its own forms again', async () => {
  const { filed } = await play(recalculateWorkflow(PLAIN_WORKFLOW, [22]), recalculateWorkflow(PLAIN_WORKFLOW, [21]));
  expect(filed).toEqual([[], [buildCraft().rpaTypeId]]);
});

test('a workflow that is not downloaded changes nothing', async () => {
  const outcome = await play(recalculateWorkflow(APPROVED_WORKFLOW, [22], placeIn('AUS')));
  expect(outcome).toMatchObject({ hasApprovalForms: true });
});

test('the last of two changes in a row sets the jurisdiction', async () => {
  const inRow = ['USA', 'NZL'].map((one) => recalculateWorkflow(PLAIN_WORKFLOW, [21], placeIn(one)));
  expect(await play(...inRow)).toMatchObject({ jurisdiction: 'NZL' });
});

test('a workflow that is chosen while the draft is saved in place keeps its own forms', async () => {
  const { act, server, routes, select, plan } = await startPlanning({ isOfflineReady: true });
  server.on('GET /mobileapi/user/missionPlanning/workflows', [{ workflowId: 100 }, { workflowId: 200 }]);
  await act(prepareSelectedOrgOfflineModeData(5));
  server.on(CREATE, after(6000, routes[CREATE]));
  await act(saveDraftToMissionResult(plan(), select(getNewMissionLocation), undefined, undefined, false, true));
  await act(
    updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, APPROVED_WORKFLOW),
    recalculateWorkflow(APPROVED_WORKFLOW),
  );
  expect(plan().missionId).toBe(DRAFT_ID);
  expect(select(getSelectedOfflineMissionWorkflowId)).toBe(200);
});
