import type { UnknownAction } from '@reduxjs/toolkit';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { checkDeviceConnection } from '@/features/device/actions';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionResultList } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';
import { startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import {
  createNewMission,
  initiateSaveDraftToMissionResult,
  updateDraftMissionWorkflow,
} from '@/features/planMission/actions/saving';
import { openForm } from '@/features/planMission/components/form/openForm';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import * as navigation from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import { startFakeServer } from './fakeServer';
import { pass } from './pass';
import { fillNewPlan, PLAIN_WORKFLOW, PLANNING_WATCHERS, readyToPlan } from './planningPhone';
import { createPlanningServer } from './replay/planningServer';
import { startApp } from './startApp';

for (const move of ['navigate', 'backTo', 'backToMissionList', 'goBack'] as const)
  jest.spyOn(navigation, move).mockReturnValue(undefined);
const navigationState = jest.spyOn(navigation, 'getNavigationState');
export const alert = jest.spyOn(alerts, 'show');

/** Sets the screen in front, for code that depends on where the user is. */
export const showScreen = (name: string) => navigationState.mockReturnValue({ routes: [{ name }] } as never);

afterEach(() => {
  jest.useRealTimers();
});

/** The id of the first mission that the planning server makes. */
export const DRAFT_ID = 1001;
export const leave = initiateSaveDraftToMissionResult(true);
export const fly = createNewMission(true);
export const flySaved = updateDraftMissionWorkflow(true, DRAFT_ID);
export const [offline, online] = [checkDeviceConnection(false), checkDeviceConnection(true)];
/** The state of a form that takes input again. */
export const FREE = { saving: false, updating: false };

/** Starts the app with a new plan that is filled in, and the server that receives it. */
export const startPlanning = async ({ isOfflineReady = false, workflow = PLAIN_WORKFLOW } = {}) => {
  jest.clearAllMocks();
  alert.mockResolvedValue('OK');
  showScreen('planMission');
  const platform = createPlanningServer();
  const server = startFakeServer(platform.routes);
  const phone = await startApp(PLANNING_WATCHERS, readyToPlan(isOfflineReady));
  jest.useFakeTimers();
  const act = async (...actions: UnknownAction[]) => {
    for (const action of actions) phone.dispatch(action);
    await pass(4);
  };
  await act(...fillNewPlan('Dam survey', workflow));
  const plan = () => phone.select(getNewMissionDetails);
  return {
    ...phone,
    ...platform,
    server,
    act,
    plan,
    planId: () => toPlanId(plan()) ?? '',
    results: () => phone.select(getMissionResultList),
    status: () => phone.select(getPlanMissionStatus),
    writes: () =>
      server.calls
        .map(({ name }) => name.replace('/mobileapi/user/missionPlanning', ''))
        .filter((name) => !/^GET|^QUERY|\/missions/.test(name)),
  };
};

export type PlanningPhone = Awaited<ReturnType<typeof startPlanning>>;

/** Starts the app with a plan that has been saved and opened again, with the fields that the form sets by itself. */
export const openSavedDraft = async () => {
  const phone = await startPlanning();
  await phone.act(leave, startLoadingDraftForPlanning(DRAFT_ID));
  openForm(phone.store, false);
  phone.server.calls.length = 0;
  return phone;
};

/** Changes the mission as the office would. The phone learns of it at its next request. */
export const editByOffice = (change: Partial<DisplayableMission>) => (phone: PlanningPhone) => {
  for (const mission of phone.missions) phone.edit(mission, change);
};
