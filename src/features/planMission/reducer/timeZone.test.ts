import { checkDeviceConnection } from '@/features/device/actions';
import { refreshMissionList } from '@/features/missions/actions/list';
import * as navigation from '@/navigation/service/navigation';
import { pass } from '@/testing/pass';
import { PLAIN_WORKFLOW, PLANNING_WATCHERS, writeNotes } from '@/testing/planningPhone';
import { endApp, startApp } from '@/testing/startApp';
import { DRAFT_ID, leave, online, startPlanning } from '@/testing/startPlanning';
import {
  startLoadingDraftForPlanning,
  updateGeneralMissionDetails,
  updateMissionLocation,
  updateTimezone,
} from '../actions/draft';
import { createNewMission } from '../actions/saving';
import { initCircle } from '../rules/flightArea';
import { getNewMissionDetails } from '../selectors';
import { PlanMissionTitles } from '../types';

test.each([false, true])(
  "a draft that is opened again keeps its time zone, not the device's or its area's (posted: %s)",
  async (isPosted) => {
    const { act, plan, planId, results } = await startPlanning();
    await act(checkDeviceConnection(isPosted), updateTimezone('Pacific/Chatham'), leave);
    await act(startLoadingDraftForPlanning(planId(), plan().unsavedMissionId));
    expect(navigation.navigate).toHaveBeenCalledWith('planMission');
    await act(updateTimezone('Australia/Sydney'), leave);
    expect(results()).toMatchObject([{ draftDetails: { timeZone: 'Pacific/Chatham' } }]);
  },
);

test('a chosen time zone survives checks, refreshes, restarts and office edits until the area is moved', async () => {
  const { act, missions, edit } = await startPlanning();
  const check = updateTimezone('Australia/Sydney');
  await act(check, updateGeneralMissionDetails(PlanMissionTitles.TITLE_TIME_ZONE, 'UTC'), check);
  await act(createNewMission(false, PLAIN_WORKFLOW));
  for (const mission of missions) edit(mission, { emergencyContacts: 'Eve' });
  await act(refreshMissionList(), check, writeNotes('Windy'), leave);
  expect(missions).toMatchObject([{ timeZone: 'UTC', emergencyContacts: 'Eve', crewNotes: 'Windy' }]);

  jest.useRealTimers();
  await endApp();
  const phone = await startApp(PLANNING_WATCHERS);
  jest.useFakeTimers();
  phone.dispatch(check);
  expect(phone.select(getNewMissionDetails)).toMatchObject({ missionId: DRAFT_ID, timeZone: 'UTC' });
  const move = updateMissionLocation({ longitude: 150, latitude: -34 }, 50, [initCircle([150, -34], 50)]);
  for (const action of [online, move, check, leave]) phone.dispatch(action);
  await pass(4);
  expect(missions).toMatchObject([{ timeZone: 'Australia/Sydney' }]);
});
