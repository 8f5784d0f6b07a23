import type { UnknownAction } from '@reduxjs/toolkit';
import { checkDeviceConnection } from '@/features/device/actions';
import { getUnsyncedData } from '@/features/home/selectors/unsyncedData';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionResultList } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { PLANNING_WATCHERS, readyToPlan, savePlanningForm, writeNotes } from '@/testing/planningPhone';
import { startApp } from '@/testing/startApp';
import {
  clearUpCurrentPlanningDetails,
  renewMissionPlanningDate,
  setDefaultFlightAreaRadius,
  updateGeneralMissionDetails,
} from '../../actions/draft';
import { initiateSaveDraftToMissionResult } from '../../actions/saving';
import { openForm } from '../../components/form/openForm';
import { getNewMissionDetails } from '../../selectors';
import { PlanMissionTitles } from '../../types';

afterEach(() => jest.useRealTimers());

test.each<[string, (id: MissionId) => UnknownAction[], boolean]>([
  ['in which the crew wrote nothing', () => [], false],
  ['whose notes were taken back', () => [writeNotes('Windy'), writeNotes('')], false],
  ['with notes', () => [writeNotes('Windy')], true],
  ['with another workflow', () => [updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, 201)], true],
  ['with an answered form', (id) => [savePlanningForm(id, 'yes')], true],
])('a new plan %s, left in manual sync mode', async (_, write, isKept) => {
  startFakeServer({});
  const { store, dispatch, select } = await startApp(PLANNING_WATCHERS, {
    ...readyToPlan(true),
    SystemSettingsReducer: { isAutoSync: false },
  });
  jest.useFakeTimers();
  dispatch(checkDeviceConnection(false));
  dispatch(clearUpCurrentPlanningDetails(5));
  dispatch(setDefaultFlightAreaRadius());
  dispatch(renewMissionPlanningDate());
  openForm(store, false);
  expect(select(getUnsyncedData)).toBe(''); // as a restart would leave it
  for (const action of write(toPlanId(select(getNewMissionDetails)) ?? '')) dispatch(action);
  dispatch(initiateSaveDraftToMissionResult(true));
  await pass(1);
  expect(select(getMissionResultList)).toHaveLength(isKept ? 1 : 0);
  expect(select(getUnsyncedData)).toBe(isKept ? '1 unsynced mission' : '');
});
