import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { UnknownAction } from '@reduxjs/toolkit';
import { act, render, waitFor } from '@testing-library/react';
import { updateSingleMission } from '@/features/missions/actions/list';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import type { Organisation } from '@/features/organisations/types';
import { navigationRef } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import { buildApproval, buildMission, buildOrganisation, minute } from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { MISSION } from '@/testing/missionRoutes';
import { APPROVED_WORKFLOW, PLAIN_WORKFLOW, readyToPlan, writeNotes } from '@/testing/planningPhone';
import { OnPhone } from '@/testing/screens';
import { startApp } from '@/testing/startApp';
import { updateDraftMissionWorkflow } from '../actions/saving';
import { planMissionRoot } from '../sagas/root';
import { getCurrentDraftLockStatus, getNewMissionDetails } from '../selectors';
import { ApprovalStatus, INITIAL_NEW_MISSION_DETAILS } from '../types';
import { PlanMission } from './PlanMission';

const Stack = createNativeStackNavigator();

const draw = async (settings: object, answer: object) => {
  const mission = buildMission({ status: MissionStatus.DRAFT });
  startFakeServer({ [MISSION]: { ...mission, ...answer } });
  const { PlanMissionReducer, ...slices } = readyToPlan(false);
  const phone = await startApp([planMissionRoot], {
    ...slices,
    NativeCapabilitiesReducer: { isConnected: true },
    MissionListReducer: {
      organisationList: [buildOrganisation({ settings } as Partial<Organisation>)],
      orgSelected: 5,
      missionList: [mission],
    },
    MissionResultsReducer: { missionResults: [newRemoteMissionToMissionResult(mission, 'phone')] },
    MissionSelectionReducer: { currentMissionId: mission.id },
    PlanMissionReducer: {
      ...PlanMissionReducer,
      newMissionDetails: {
        ...INITIAL_NEW_MISSION_DETAILS,
        ...{ organisationId: 5, missionId: mission.id, unsavedMissionId: null, name: 'Dam survey' },
        ...{ missionTypeId: 4, missionWorkflowVersionId: PLAIN_WORKFLOW, maximumHeight: 60 },
      },
    },
  });
  await act(async () => {
    render(
      <OnPhone store={phone.store}>
        <NavigationContainer ref={navigationRef}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="planMission" component={PlanMission} />
          </Stack.Navigator>
        </NavigationContainer>
      </OnPhone>,
    );
  });
  return { ...phone, mission };
};

test('a plan that is started over begins with the defaults of a new one', async () => {
  const settings = { defaultMissionWorkflowId: 200, defaultOperationTypeId: 3, defaultMaximumHeight: 120 };
  const { mission, dispatch, select } = await draw(settings, { status: MissionStatus.READY_TO_FLY });
  jest.spyOn(alerts, 'show').mockResolvedValue('Start Over');
  act(() => void dispatch(updateDraftMissionWorkflow(true, Number(mission.id))));
  await waitFor(() =>
    expect(select(getNewMissionDetails)).toMatchObject({
      ...{ missionId: null, name: null },
      ...{ missionTypeId: 3, missionWorkflowVersionId: APPROVED_WORKFLOW, maximumHeight: 120 },
    }),
  );
});

test.each<[string, UnknownAction[], boolean[]]>([
  ['no edits is locked from its submission by others until its rejection', [], [true, true, false]],
  ['edits is locked while an approver reviews it', [writeNotes('Mine')], [false, true, false]],
])('an open plan that holds %s', async (_, edits, expected) => {
  const { mission, dispatch, select } = await draw({}, {});
  for (const edit of edits) act(() => void dispatch(edit));
  const { PENDING, BEING_REVIEWED, REJECTED } = ApprovalStatus;
  const locks = [PENDING, BEING_REVIEWED, REJECTED].map((status) => {
    act(() => void dispatch(updateSingleMission({ ...mission, latestApproval: buildApproval({ status }) })));
    return select(getCurrentDraftLockStatus);
  });
  expect(locks).toEqual(expected);
  expect(select(getMissionResultList)).toMatchObject([
    { draftDetails: { crewNotes: edits.length > 0 ? 'Mine' : null } },
  ]);
});

test('an open plan is locked and its edits wait if "Submit" finds out that it is being reviewed', async () => {
  const alert = jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  const latestApproval = buildApproval({ status: ApprovalStatus.BEING_REVIEWED });
  const { mission, dispatch, select } = await draw({}, { latestApproval, modificationTime: minute(9) });
  act(() => void dispatch(writeNotes('Mine')));
  alert.mockClear();
  act(() => void dispatch(updateDraftMissionWorkflow(true, Number(mission.id))));
  await waitFor(() => expect(select(getCurrentDraftLockStatus)).toBe(true));
  await act(async () => {});
  expect(select(getMissionResultList)).toMatchObject([
    { submittedElsewhere: 'untold', draftDetails: { crewNotes: 'Mine' } },
  ]);
  expect(select(getNewMissionDetails).crewNotes).toBeNull();
  expect(alert.mock.calls).toEqual([]);
});
