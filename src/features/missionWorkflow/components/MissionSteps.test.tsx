import type { UnknownAction } from '@reduxjs/toolkit';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import {
  startMissionListLoading,
  startMissionResultsSyncing,
  startServerDocumentationLoading,
} from '@/features/asyncState/actions';
import { updateDeviceDimensions } from '@/features/device/actions';
import { getServerDocumentationSuccess } from '@/features/documentation/actions';
import { declareServiceable, declareUnserviceable } from '@/features/maintenance/rules/signoff';
import { updateSortieCraftId } from '@/features/missionDetails/actions/flights';
import { useStepHandlers } from '@/features/missionDetails/components/screen/useStepHandlers';
import { acceptApprovalConditions } from '@/features/missions/actions/approvals';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { selectMission, updateMissions, updateSingleMission } from '@/features/missions/actions/list';
import { toApprovalConditions } from '@/features/missions/rules/conversion';
import { getCurrentMissionResult } from '@/features/missions/selectors/currentResult';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { type MissionResult, MissionStatus, type Sortie } from '@/features/missions/types';
import { NoticeRelevance, OperatingRequirement } from '@/features/notices/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { CoreRole } from '@/features/organisations/types';
import { SortieStatus } from '@/features/sortie/types';
import * as navigation from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import * as build from '@/testing/builders';
import { buildRequiredForm, buildServerDocumentation } from '@/testing/buildForms';
import { buildNotice } from '@/testing/buildNotice';
import { buildMember, buildPlanningDetails } from '@/testing/buildPlanningDetails';
import { signedIn, startApp } from '@/testing/startApp';
import { MissionMainStep, MissionSubStep } from '../types';
import { MissionSteps } from './MissionSteps';

const Host = () => {
  const { handlers, confirmation } = useStepHandlers();
  return (
    <>
      <MissionSteps {...handlers} modalsSuppressed={false} onToggleDocumentation={() => {}} />
      {confirmation && (
        <button type="button" onClick={confirmation.onRightButtonPress}>{`Yes: ${confirmation.title}`}</button>
      )}
    </>
  );
};

const open = async (fields: Partial<MissionResult>, others: MissionResult[] = [], featureFlags: string[] = []) => {
  const claim = { ...build.buildDeviceEntry(), status: 'SYNCED' } as const;
  const result = build.buildMissionResult({ status: MissionStatus.FLYING, localPrimaryDeviceInfo: claim, ...fields });
  const { id } = result;
  const app = await startApp([], {
    ...signedIn,
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [build.buildOrganisation({ featureFlags })],
      missionList: [
        build.buildMission({ id, crafts: [build.buildCraft(), build.buildCraft({ id: 22, nickname: 'Owl' })] }),
      ],
    },
    MissionResultsReducer: { missionResults: [result, ...others] },
    MissionSelectionReducer: { currentMissionId: id },
    PlanMissionReducer: {
      missionPlanningDetails: [buildPlanningDetails({ personnel: [buildMember(9, 'Cy', 'Dow')] })],
    },
  });
  jest.useFakeTimers({ now: Date.parse(build.minute(10)) });
  const draw = () =>
    act(async () => {
      render(
        <Provider store={app.store}>
          <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
            <Host />
          </SafeAreaInsetsContext>
        </Provider>,
      );
    });
  await draw();
  return { ...app, draw, result: () => app.select(getCurrentMissionResult) as MissionResult };
};
afterEach(() => jest.useRealTimers());

const flown = (fields: Partial<Sortie>) => ({
  sorties: [build.buildSortie({ unsavedId: 'first', takeOff: 'sent', ...fields })],
});
const inTheAir = flown({ status: SortieStatus.STARTED, startTime: build.minute(0), craftId: 22 });
/** Presses the buttons with these names. Like one from the keyboard, the press also completes a slide. */
const press = async (...names: string[]) => {
  for (const name of names) await act(async () => fireEvent.click(screen.getByRole('button', { name })));
};

test('the flight timer ticks without changing the store, and the flight can be stopped during an upload', async () => {
  const { store, dispatch, result } = await open(inTheAir);
  act(() => void dispatch(startMissionResultsSyncing()));
  const before = store.getState();
  for (let tick = 0; tick < 10; tick++) act(() => jest.advanceTimersByTime(500));
  expect(screen.getByRole('timer').textContent).toBe('10:05');
  expect(store.getState()).toBe(before);

  await press('Slide to Stop Flight Timer');
  expect(result().sorties).toMatchObject([{ status: SortieStatus.COMPLETED, endTime: '2026-12-01T00:10:05.000Z' }]);
  expect(result().missionStep?.missionSubStep).toBe(MissionSubStep.FLIGHT_RECORDS);
  screen.getByText('Syncing Mission...');
});

test('a landing leads to the flight records, even while known forms are being refreshed', async () => {
  const { dispatch, result } = await open(inTheAir);
  act(() => void dispatch(getServerDocumentationSuccess(1, buildServerDocumentation())));
  act(() => void dispatch(startServerDocumentationLoading()));
  await press('Slide to Stop Flight Timer');
  expect(result().missionStep?.missionSubStep).toBe(MissionSubStep.FLIGHT_RECORDS);
});

test('a step without documentation waits for it, however long the server takes', async () => {
  const { dispatch } = await open(flown({ status: SortieStatus.COMPLETED }));
  act(() => void dispatch(startMissionResultsSyncing()));
  act(() => jest.advanceTimersByTime(15_000));
  screen.getByText('Syncing Mission...');
  await act(async () => void dispatch(getServerDocumentationSuccess(1, buildServerDocumentation())));
  expect(screen.queryByText('Syncing Mission...')).toBeNull();
});

test('a flight can be started during an upload', async () => {
  const missionStep = { missionMainStep: MissionMainStep.PRE_FLIGHT, missionSubStep: MissionSubStep.START_FLIGHT };
  const { dispatch, result } = await open({ ...flown({ status: SortieStatus.NOT_STARTED }), missionStep });
  act(() => void dispatch(startMissionResultsSyncing()));
  await press('Start Flight Timer');
  expect(result().sorties).toMatchObject([{ status: SortieStatus.STARTED, startTime: '2026-12-01T00:10:00Z' }]);
});

test.each([MissionStatus.COMPLETED, MissionStatus.FINALISED])(
  'a mission that has become %s elsewhere stays so and shows its summary, also with a pilot who has left',
  async (status) => {
    const { dispatch, result } = await open(flown({ pilotId: 9 }));
    act(() => void dispatch(updateMissionResult({ ...result(), status, missionStep: undefined })));
    screen.getByText('Mission Summary');
    screen.getByText('Cy Dow');
    expect(result()).toMatchObject({ status, dirty: false });
  },
);

test('an organisation that edits durations stops on the post-flight page', async () => {
  await open(inTheAir, [], ['postFlightDurationEdit']);
  await press('Slide to Stop Flight Timer');
  fireEvent.click(screen.getByText('0 / 0'));
  screen.getByText('Flight 1 Ended');
  await press('Next step');
  screen.getByText('Duration 10:00');
});

test('the crew can fill in its forms after others have completed the mission, also after a restart', async () => {
  const flags = ['postFlightDurationEdit'];
  const before = await open(inTheAir, [], flags);
  await press('Slide to Stop Flight Timer');
  const end = { status: MissionStatus.COMPLETED, actualEndTime: build.minute(8), modificationTime: build.minute(9) };
  act(() => void before.dispatch(updateMissions([build.buildMission(end)], build.DEVICE_ID)));
  const stored = before.result();
  cleanup();
  jest.useRealTimers();

  const { result } = await open(stored, [], flags);
  fireEvent.click(screen.getByText('0 / 0'));
  screen.getByText('Flight 1 Ended');
  // The landing is sent to the completed mission in the meantime.
  expect(result()).toMatchObject({ status: MissionStatus.COMPLETED, dirty: true, actualEndTime: build.minute(10) });
  await press('Next step');
  screen.getByText('Mission Summary');
});

test('a flight that is aborted after the screen was reopened keeps its pilot and RPA', async () => {
  const { result } = await open(inTheAir);
  await press('Timeline: In-Flight', 'Abort Flight', 'Yes: Abort Flight');
  expect(result().sorties).toMatchObject([{ status: SortieStatus.ABORTED, pilotId: 11, craftId: 22 }]);
});

test('the timeline and the question about aborting close when another crew moves the mission on', async () => {
  const { dispatch, result } = await open(flown({ startTime: build.minute(0) }), [], ['postFlightDurationEdit']);
  act(() => void dispatch(updateMissionResult({ ...result(), missionStep: undefined })));
  await press('Timeline: Post-Flight', 'Abort Mission');
  screen.getByText('Yes: Abort Mission');
  await act(async () => void dispatch(updateMissionResult({ ...result(), ...inTheAir, missionStep: undefined })));
  screen.getByRole('button', { name: 'Slide to Stop Flight Timer' });
  expect(screen.queryByText(/Abort/)).toBeNull();
});

test('a set-up that was interrupted keeps its choices and its checks', async () => {
  const formResponses = { 'pre-flight': [build.buildFormResponse()] };
  const { result } = await open({
    ...flown({ status: SortieStatus.NOT_STARTED, craftId: 22, batterySetId: 0, formResponses }),
    missionStep: { missionMainStep: MissionMainStep.PRE_FLIGHT, missionSubStep: MissionSubStep.PRE_FLIGHT },
  });
  fireEvent.click(screen.getByText('3 / 3'));
  await press('Next step'); // opens the panel again
  await press('Next step', 'Previous step', 'Next step');
  screen.getByText('Ready to launch');
  expect(result().sorties).toMatchObject([{ craftId: 22, formResponses }]);
});

test('a flight waits until changed conditions are accepted', async () => {
  const approvals = [build.buildApproval()];
  const mission = build.buildMission({ approvals, crafts: [build.buildCraft({ id: 22 })] });
  const { dispatch, result } = await open({
    ...flown({ status: SortieStatus.NOT_STARTED, craftId: 22, batterySetId: 0 }),
    ...{ approvals, approvalConditions: toApprovalConditions(mission) },
    missionStep: {
      missionMainStep: MissionMainStep.PRE_FLIGHT,
      missionSubStep: MissionSubStep.PRE_FLIGHT_CONFIGURATION,
    },
  });
  const step = () => result().missionStep?.missionSubStep;
  act(() => void dispatch(updateSingleMission(mission)));
  await press('Next step');
  expect(step()).toBe(MissionSubStep.PRE_FLIGHT_CONFIGURATION);
  act(() => void dispatch(acceptApprovalConditions(1, approvals[0]?.id ?? 0, build.minute(9))));
  await press('Next step');
  expect(step()).toBe(MissionSubStep.START_FLIGHT);
});

test('before a flight the crew is shown each notice that forbids it or needs an acknowledgement, once', async () => {
  const { APPLICABLE, BLOCK } = NoticeRelevance;
  const missionNoticeList = [
    { operatingRequirement: OperatingRequirement.BLOCK, status: APPLICABLE },
    { operatingRequirement: OperatingRequirement.ACKNOWLEDGE, status: APPLICABLE },
    { operatingRequirement: OperatingRequirement.AUTOMATIC, status: BLOCK },
    { operatingRequirement: OperatingRequirement.NONE, status: APPLICABLE },
    { operatingRequirement: OperatingRequirement.BLOCK, status: APPLICABLE },
  ].map(({ operatingRequirement, status }, id) => ({
    notice: buildNotice({ id, operatingRequirement }),
    status,
    acknowledgementList: [],
  }));
  const { dispatch, draw, result } = await open({
    ...flown({ status: SortieStatus.NOT_STARTED, craftId: 22, batterySetId: 0 }),
    missionStep: {
      missionMainStep: MissionMainStep.PRE_FLIGHT,
      missionSubStep: MissionSubStep.PRE_FLIGHT_CONFIGURATION,
    },
  });
  const navigate = jest.spyOn(navigation, 'navigate').mockReturnValue();
  const opened = () => navigate.mock.calls.map(([, params]) => (params as { noticeId: number }).noticeId);
  const publish = (count: number) => {
    const notices = missionNoticeList.slice(0, count);
    const mission = build.buildMission({ missionNoticeList: notices, crafts: [build.buildCraft({ id: 22 })] });
    act(() => void dispatch(updateSingleMission(mission)));
  };
  const comeBack = async () => {
    cleanup();
    await draw();
  };
  publish(4);
  // During the set-up a notice would close the pickers.
  expect(opened()).toEqual([]);
  await press('Next step');
  expect(result().missionStep?.missionSubStep).toBe(MissionSubStep.START_FLIGHT);
  for (const _ of [1, 2, 3]) await comeBack();
  expect(opened()).toEqual([0, 1, 2]);
  publish(5);
  await comeBack();
  expect(opened()).toEqual([0, 1, 2, 4]);
  await press('Start Flight Timer', 'Slide to Stop Flight Timer', 'Fly Again', 'Next step');
  expect(opened()).toEqual([0, 1, 2, 4, 0]);

  navigate.mockClear();
  await press('Timeline: Pre-Flight', 'Skip Flight', 'Yes: Skip Flight', 'Fly Again', 'Next step');
  expect(opened()).toEqual([0]);
});

describe('a set-up that is left', () => {
  const formResponses = { 'pre-flight': [build.buildFormResponse()] };
  const checked = (fields: Partial<Sortie>) => build.buildSortie({ craftId: 22, formResponses, ...fields });
  const openSetUp = () =>
    open({
      sorties: [
        checked({ unsavedId: 'first', craftId: 21 }),
        checked({ unsavedId: 'second', number: 2, status: SortieStatus.NOT_STARTED }),
      ],
    });

  test.each([
    ['keeps the checks of its RPA', [21, 22], formResponses],
    ["does not pass one RPA's checks on to another", [21], {}],
  ])('by opening the map or closing the app %s', async (_, choices, left) => {
    const before = await openSetUp();
    await press('Next step', 'Previous step');
    for (const craftId of choices) act(() => void before.dispatch(updateSortieCraftId(1, craftId)));
    const stored = before.result();
    cleanup();
    jest.useRealTimers();

    const { result } = await open(stored);
    await press('Next step');
    screen.getByText('Ready to launch');
    expect(result().sorties.map((sortie) => sortie.formResponses)).toEqual([formResponses, left]);
  });

  test('by skipping the flight keeps the checks of the previous flight', async () => {
    const { result } = await openSetUp();
    await press('Timeline: Pre-Flight', 'Skip Flight', 'Yes: Skip Flight');
    expect(result().sorties).toMatchObject([{ unsavedId: 'first', formResponses }]);
  });
});

test('a mission cannot be begun while its changed forms are loading, but for 15 seconds at most', async () => {
  const documentation = buildServerDocumentation({ missionId: 1, missionTime: build.minute(0) });
  const { dispatch } = await open({ status: MissionStatus.READY_TO_FLY });
  const arrive = (action: UnknownAction) => act(() => void dispatch(action));
  arrive(getServerDocumentationSuccess(1, documentation));
  for (const begin of [startServerDocumentationLoading, startMissionListLoading]) arrive(begin());
  screen.getByText('Mission is Ready');

  arrive(updateSingleMission(build.buildMission({ modificationTime: build.minute(5) })));
  screen.getByText('Loading Mission...');
  act(() => jest.advanceTimersByTime(15_000));
  screen.getByText('Mission is Ready');

  const forms = { 'pre-departure': { forms: [buildRequiredForm(3, [])], attachments: [] } };
  arrive(
    getServerDocumentationSuccess(1, {
      ...documentation,
      missionTime: build.minute(5),
      missionRequiredDocumentation: forms,
    }),
  );
  screen.getByRole('button', { name: 'Slide For Pre-Departure' });
});

test('the start of an upload does not close an open picker, nor lose what is typed in it', async () => {
  const { dispatch } = await open(flown({ status: SortieStatus.NOT_STARTED, batterySetId: null }));
  fireEvent.click(screen.getByText('Select Battery Set'));
  await press('Add Unlisted');
  fireEvent.change(screen.getByPlaceholderText('Name'), { target: { value: 'Spare' } });
  act(() => void dispatch(startMissionResultsSyncing()));
  await press('Save');
  screen.getByText('Spare (Unlisted)');
  await press('Next step');
  screen.getByText('Ready to launch');
});

test('the next flight takes over the unlisted pilot and RPA of the last one, but not its battery set', async () => {
  const { result } = await open({
    ...flown({
      pilotId: null,
      craftId: null,
      batterySetId: null,
      unlistedPilotId: 'p',
      unlistedRpaId: 'r',
      unlistedBatterySetId: 'b',
    }),
    unlistedPersonnel: [{ id: 'p', firstName: 'Uma', lastName: 'Fox' }],
    unlistedRpas: [{ id: 'r', name: 'Loan' }],
    unlistedBatterySets: [{ id: 'b', name: 'Spare' }],
  });
  await press('Fly Again');
  screen.getByText('2 / 3');
  expect(result().sorties[1]).toMatchObject({ number: 2, pilotId: null, unlistedPilotId: 'p', unlistedRpaId: 'r' });
});

test('after a flight on another device the pilot of the next one is the user who is signed in here', async () => {
  const { result } = await open({
    ...flown({ takeOff: undefined, pilotId: null, unlistedPilotId: 'p' }),
    unlistedPersonnel: [{ id: 'p', firstName: 'Uma', lastName: 'Fox' }],
  });
  await press('Fly Again');
  expect(result().sorties[1]).toMatchObject({ number: 2, pilotId: 11 });
  expect(result().sorties[1]?.unlistedPilotId).toBeFalsy();
});

test('after the only flight has been skipped, the pilot of the next one is the pilot in command', async () => {
  const { dispatch, result } = await open(flown({ status: SortieStatus.NOT_STARTED }));
  const missionCrewDetails = [
    { role: {}, person: build.buildPerson() },
    { role: { coreRole: CoreRole.PILOT_IN_COMMAND }, person: build.buildPerson({ id: 12 }) },
  ];
  act(() => void dispatch(updateSingleMission(build.buildMission({ missionCrewDetails }))));
  await press('Timeline: Pre-Flight', 'Skip Flight', 'Yes: Skip Flight', 'Fly Again');
  expect(result().sorties).toMatchObject([{ pilotId: 12 }]);
});

test('the next flight shows that its RPA was declared unserviceable', async () => {
  await open({ ...flown({ craftId: 22 }), serviceabilitySignoff: [declareUnserviceable(22, [], 'Cracked')] });
  await press('Fly Again');
  const row = screen.getByText('RPA: Unserviceable').closest('button');
  expect(row?.textContent).toContain('Owl');
  expect(getComputedStyle(row?.lastElementChild as Element).backgroundColor).toBe('rgb(219, 49, 49)');
});

test('the back button closes an open panel', async () => {
  const { dispatch } = await open(flown({ status: SortieStatus.NOT_STARTED, craftId: 22 }));
  const upright = { width: 360, height: 640 };
  act(() => void dispatch(updateDeviceDimensions({ window: upright, screen: upright })));
  for (const goBack of [() => act(window.device.back), () => press('Back')]) {
    screen.getByText('Owl');
    await goBack();
    expect(screen.queryByText('Owl')).toBeNull();
    fireEvent.click(screen.getByText('3 / 3'));
  }
});

test('no mission is launched while another one flies', async () => {
  const show = jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  const other = build.buildMissionResult({ id: 2, status: MissionStatus.DONE_FLYING });
  const { result } = await open({ status: MissionStatus.PREPARED }, [other]);
  const before = result();
  await press('Launch On Site workflows');
  expect(show).toHaveBeenCalledWith('You have flying mission in the list\nPlease complete the flying mission!');
  expect(result()).toBe(before);
});

test('the crew goes back from post-mission to flying only after a question', async () => {
  const show = jest.spyOn(alerts, 'show').mockResolvedValue(null);
  const { result } = await open(flown({}), [], ['serviceabilitySignoff']);
  await press('End All Flying', 'Yes: End All Flying', 'Next step', 'Previous step');
  expect(result().status).toBe(MissionStatus.DONE_FLYING);
  await act(async () => show.mock.lastCall?.[2]?.[1]?.onPress?.());
  expect(result()).toMatchObject({ status: MissionStatus.FLYING, backToFly: true });
  screen.getByText('Flight #1');
});

test('all flying can be ended even if the mission gets its server id while the question is open', async () => {
  const { dispatch, result } = await open({ ...flown({}), id: 'offline' }, [], ['serviceabilitySignoff']);
  await press('End All Flying');
  const posted = build.buildMission({ id: 7 });
  act(() => void dispatch(updatePostedOfflineMissionCandidate('offline', posted, build.DEVICE_ID)));
  await press('Yes: End All Flying');
  expect(result()).toMatchObject({ id: 7, status: MissionStatus.DONE_FLYING });
});

test.each([
  ['serviceabilitySignoff', [21]],
  ['none', [21, 22]],
])(
  'going back to flying with the feature %s removes only sign-offs that are asked for again, never a defect',
  async (flag, left) => {
    const show = jest.spyOn(alerts, 'show').mockResolvedValue(null);
    const serviceabilitySignoff = [declareUnserviceable(21, [], 'Cracked'), declareServiceable(22)];
    const { result } = await open(
      { ...flown({}), status: MissionStatus.DONE_FLYING, serviceabilitySignoff },
      [],
      [flag],
    );
    await press('Previous step');
    await act(async () => show.mock.lastCall?.[2]?.[1]?.onPress?.());
    expect(result().status).toBe(MissionStatus.FLYING);
    expect(result().serviceabilitySignoff?.map(({ rpaId }) => rpaId)).toEqual(left);
  },
);

const landed = { ...flown({ id: 10 }), status: MissionStatus.DONE_FLYING };
const completed = build.buildMission({
  sorties: [build.buildServerSortie({ id: 10 })],
  status: MissionStatus.COMPLETED,
  modificationTime: build.minute(9),
});
test.each([
  ['others have completed the mission', updateMissions([completed], build.DEVICE_ID)],
  ['another mission is open', selectMission(2)],
])('confirming to go back to flying does nothing once %s', async (_, change) => {
  const show = jest.spyOn(alerts, 'show').mockResolvedValue(null);
  const missionStep = { missionMainStep: MissionMainStep.POST_MISSION, missionSubStep: MissionSubStep.POST_MISSION };
  const { dispatch, select } = await open(landed, [build.buildMissionResult({ id: 2, ...landed, missionStep })]);
  await press('Previous step');
  act(() => void dispatch(change));
  const before = select(getMissionResultList);
  await act(async () => show.mock.lastCall?.[2]?.[1]?.onPress?.());
  expect(select(getMissionResultList)).toBe(before);
});
