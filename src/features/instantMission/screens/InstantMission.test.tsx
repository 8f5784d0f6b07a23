import { act, fireEvent, screen } from '@testing-library/react';
import { createContext, use } from 'react';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED } from '@/core/constants/missions';
import { DistanceUnit, HeightUnit } from '@/core/constants/units';
import { type AirspaceCheckResult, FlightStatus } from '@/features/airspace/types';
import * as flags from '@/features/asyncState/actions';
import { storeAttachment } from '@/features/attachments/actions';
import type { StoredAttachment } from '@/features/attachments/types';
import { checkDeviceConnection, enableLocationServices } from '@/features/device/actions';
import { fetchServerDocumentation, getServerDocumentationSuccess } from '@/features/documentation/actions';
import { getDefaultName } from '@/features/map/service/reverseGeocoding';
import { LocationFeatureType } from '@/features/map/types';
import { acceptApprovalConditions } from '@/features/missions/actions/approvals';
import {
  deleteUnableToSyncMission,
  initMissionForBackUp,
  updateMissionForBackUpError,
  updateMissionResultForBackup,
} from '@/features/missions/actions/copies';
import {
  changeOrganisation,
  missionsUpdateFailed,
  refreshMissions,
  selectMission,
  showMissionDetails,
  updatePullRefreshStatus,
} from '@/features/missions/actions/list';
import { toApprovalConditions } from '@/features/missions/rules/conversion';
import { getInstantMissionResult, getMissionResultById } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type Approval, type DisplayableMission, MissionStatus, MissionType } from '@/features/missions/types';
import { getInstantNoticeCriteria, getPlanningMissionId } from '@/features/notices/selectors';
import { type MissionNotice, type Notice, NoticeRelevance, OperatingRequirement } from '@/features/notices/types';
import { type Organisation, Permissions } from '@/features/organisations/types';
import { loadDraftData } from '@/features/planMission/actions/draft';
import { storeNoticeAnswer } from '@/features/planMission/actions/gate';
import { updatePersonnelMissionRegisterStatuses } from '@/features/planMission/actions/registers';
import { getNewMissionDetails, getNewMissionLocation } from '@/features/planMission/selectors';
import { EnforcementOutcome, type MissionWorkflow, RegisterStatus } from '@/features/planMission/types';
import { alerts } from '@/platform/alerts';
import { buildMission, buildMissionResult, buildOrganisation, minute } from '@/testing/builders';
import { buildRequiredForm, buildServerDocumentation } from '@/testing/buildForms';
import { buildNotice } from '@/testing/buildNotice';
import { buildPlanningDetails } from '@/testing/buildPlanningDetails';
import { DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import {
  cancelInstantMission,
  completeAndWipeInstantMission,
  finishFlyingInstantMission,
  instantMissionUpdateAirspaceCheckResult,
  resetInstantMission,
  takeOverInstantMission,
  updateInstantMissionBasedOnStatus,
  updateSetupInstantMission,
} from '../actions';
import { COMPLETE } from '../rules/steps';
import { getInstantMissionAirspaceCheckParameters, getInstantMissionName, getInstantPilotQuestion } from '../selectors';
import type { InstantMissionResult } from '../types';
import { InstantMission } from './InstantMission';

const InFront = createContext(true);
const mockUseIsFocused = () => use(InFront);
jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useIsFocused: () => mockUseIsFocused(),
}));
jest.mock('@/features/map/service/reverseGeocoding', () => ({ getDefaultName: jest.fn() }));
jest.mock('@/features/device/service/locationPermissions', () => ({ requestLocationPermissions: jest.fn() }));
jest.mock('@/features/home/components/menu/ConnectedSideMenuPanel', () => ({ ConnectedSideMenuPanel: () => null }));

const { ON_SITE, FLYING, DONE_FLYING, CANCELLED, COMPLETED } = MissionStatus;
const { BLOCK, AUTOMATIC, NONE } = OperatingRequirement;
const [ADA, BEN] = [11, 12];
const NOW = 3 * 24 * 60;
const check = (at = NOW) => ({
  startTime: minute(at),
  duration: 3600,
  flightArea: squareAround(DAM),
  flightAreaCenter: DAM,
  maximumHeight: 400,
  radius: 50,
});
const NOTHING_REQUIRED = buildServerDocumentation({ missionId: 1 });

type Given = {
  running?: Partial<InstantMissionResult>;
  mission?: Partial<DisplayableMission>;
  organisation?: Partial<Organisation>;
  lotams?: Notice[];
  hasDocumentation?: boolean;
};

const settle = (milliseconds = 0) => act(() => jest.advanceTimersByTimeAsync(milliseconds));
const moveNorth = async (metres: number) => {
  act(() => window.device.position.set({ longitude: DAM[0], latitude: DAM[1] + metres / 111_195 }));
  await settle(15_000);
};

const show = async ({ running, mission, organisation, lotams = [], hasDocumentation = true }: Given = {}) => {
  const steps = { step: 'pre_mission', nextStep: 'flying' } as const;
  const result = running && { ...buildMissionResult({ status: ON_SITE }), ...steps, ...running };
  const { settings } = buildOrganisation();
  const selected = buildOrganisation({
    featureFlags: [FeatureFlag.LOTAMS],
    permissions: [Permissions.MISSION_INSTANT_MISSION],
    settings: settings && { ...settings, instantMissionWorkflowId: 100, instantMissionWorkflowValid: true },
    ...organisation,
  });
  const app = await startApp([], {
    ...signedIn,
    MissionListReducer: {
      orgSelected: 5,
      isForInstantMission: true,
      missionList: running ? [buildMission({ type: MissionType.INSTANT_MISSION, status: ON_SITE, ...mission })] : [],
      organisationList: [selected, { ...selected, id: 6 }],
    },
    MissionSelectionReducer: { currentMissionId: running ? 1 : null },
    MissionResultsReducer: result ? { missionResults: [result], instantMissionResult: result } : {},
    LotamStoreReducer: { notices: Object.fromEntries(lotams.map((lotam) => [lotam.id, { ...lotam, _orgId: 5 }])) },
    InstantMissionReducer: { airspaceCheckParameters: check() },
  });
  // The stored plan is days old and for a place far away.
  const PlanMissionReducer = {
    newMissionDetails: { ...app.select(getNewMissionDetails), missionDate: minute(0) },
    newMissionLocation: { ...app.select(getNewMissionLocation), centralCoordinate: { longitude: 10, latitude: 50 } },
  };
  app.dispatch({ type: 'stored_state_loaded', payload: { PlanMissionReducer } });
  app.dispatch(enableLocationServices({ enabled: true, backgroundEnabled: false }));
  if (hasDocumentation) app.dispatch(getServerDocumentationSuccess(1, NOTHING_REQUIRED));

  jest.useFakeTimers({ now: new Date(minute(NOW)) });
  window.device.position.set({ longitude: DAM[0], latitude: DAM[1] });
  const dispatched = jest.spyOn(app.store, 'dispatch');
  const drawn = (isInFront: boolean) => (
    <InFront value={isInFront}>
      <InstantMission />
    </InFront>
  );
  const { rerender } = drawWith(app, drawn(true));
  await settle();
  const notices = app.select(getInstantNoticeCriteria);
  if (notices) act(() => void app.dispatch(storeNoticeAnswer(notices)));
  return { ...app, dispatched, setInFront: (isInFront: boolean) => act(async () => rerender(drawn(isInFront))) };
};

/** Faster than a search by role, which computes the styles of the whole screen. */
const button = (name: string) =>
  (screen.queryByLabelText(name) ?? screen.getByText(name)).closest('[role=button], [role=radio]') as Element;
const press = (...names: string[]) => {
  for (const name of names) fireEvent.click(button(name));
};
const takesTouches = (shown: Element) => {
  for (let view: Element | null = shown; view; view = view.parentElement)
    if (getComputedStyle(view).pointerEvents === 'none') return false;
  return true;
};
const isEnabled = (name: string) => button(name).getAttribute('aria-disabled') !== 'true';
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });

beforeEach(() => jest.mocked(getDefaultName).mockReset().mockResolvedValue('Dam Road'));
afterEach(() => jest.useRealTimers());

describe('before the start', () => {
  const here = [{ name: 'Area', type: LocationFeatureType.NO_FLY, geometry: squareAround(DAM, 0.01) }];
  const today = (fields: Partial<Notice>) => [buildNotice({ startTime: minute(NOW - 5), location: here, ...fields })];

  test.each<[string, Given, boolean]>([
    ['nothing stands in the way', { lotams: today({ operatingRequirement: NONE }) }, true],
    ['a notice that blocks began today', { lotams: today({ operatingRequirement: BLOCK }) }, false],
    ['one ended yesterday', { lotams: today({ startTime: minute(0), endTime: minute(NOW - 1440) }) }, true],
    ['a notice is not acknowledged', { lotams: today({}) }, false],
    ['notices are off', { lotams: today({ operatingRequirement: BLOCK }), organisation: { featureFlags: [] } }, true],
    ['the user has no permission', { organisation: { permissions: [] } }, false],
  ])('%s', async (_, given, canStart) => {
    await show(given);
    expect(isEnabled('Start Mission')).toBe(canStart);
  });

  test.each([
    [EnforcementOutcome.ADVISE, true],
    [EnforcementOutcome.BLOCK, false],
  ])('an expired pilot whose register says %s', async (enforcementOutcome, canStart) => {
    const { dispatch, select } = await show({ organisation: { roles: ['PILOT'] } });
    const workflow = { workflowId: 100, delegatedAuthorityId: 81 } as MissionWorkflow;
    const missionPlanningDetails = [buildPlanningDetails({ missionWorkflows: [workflow] })];
    const registerStatusGroupList = [{ registerStatus: RegisterStatus.EXPIRED, enforcementOutcome, rpaIdList: [] }];
    act(() => void dispatch(flags.startPlanMissionLoadingRegisters()));
    screen.getByText('Checking...');
    act(() => {
      dispatch({ type: 'stored_state_loaded', payload: { PlanMissionReducer: { missionPlanningDetails } } });
      const question = select(getInstantPilotQuestion);
      dispatch(updatePersonnelMissionRegisterStatuses([{ entityId: ADA, registerStatusGroupList }], 5, question));
    });
    screen.getByText('Expired');
    expect(isEnabled('Start Mission')).toBe(canStart);
  });

  test('a mission list that could not be fetched is fetched again when the connection returns', async () => {
    const { dispatch, dispatched } = await show();
    act(() => void dispatch(checkDeviceConnection(false)));
    act(() => void dispatch(missionsUpdateFailed()));
    dispatched.mockClear();
    act(() => void dispatch(checkDeviceConnection(true)));
    expect(dispatched.mock.calls.flat()).toContainEqual(refreshMissions());
  });

  test('the crew waits 15 seconds for the notices, again after each look at another app', async () => {
    await show();
    const failure = () => screen.queryByText('The notices could not be fetched. Some may be missing.');
    // The first return drops an answer, the second one interrupts the wait, and the third one comes after its end.
    for (const seconds of [10, 15, 15]) {
      act(() => window.device.appState.set('background'));
      act(() => window.device.appState.set('active'));
      expect([failure(), isEnabled('Start Mission')]).toEqual([null, false]);
      await settle((seconds - 1) * 1000);
      expect([failure(), isEnabled('Start Mission')]).toEqual([null, false]);
      await settle(1000);
    }
    expect(failure()).toBeTruthy();
    expect(isEnabled('Start Mission')).toBe(true);
  });

  test('a notice that was acknowledged for the last mission has to be acknowledged again', async () => {
    const [notice] = today({}) as [Notice];
    const { dispatch } = await show({ lotams: [notice] });
    const given = { personId: ADA, acknowledgementTime: minute(NOW - 1) };
    const missionNoticeList = [{ notice, status: NoticeRelevance.APPLICABLE, acknowledgementList: [given] }];
    const noticeAcknowledgementList = [{ ...given, noticeId: notice.id, acknowledged: true }];
    const payload = {
      MissionListReducer: { missionList: [buildMission({ status: CANCELLED, missionNoticeList })] },
      MissionResultsReducer: { missionResults: [{ ...buildMissionResult(), noticeAcknowledgementList }] },
      MissionSelectionReducer: { currentMissionId: 1 },
    };
    act(() => void dispatch({ type: 'stored_state_loaded', payload }));
    screen.getByText('Ack. Required');
  });

  describe('a saved draft that is still the open plan', () => {
    const openDraft = ({ dispatch, select }: Awaited<ReturnType<typeof show>>, id: number | string) => {
      const ids = typeof id === 'number' ? { missionId: id, unsavedMissionId: null } : { unsavedMissionId: id };
      const missionCrew = [{ personId: BEN, missionRoleId: 1 }];
      const draftDetails = { ...select(getNewMissionDetails), ...ids, missionCrew };
      const draft = buildMissionResult({ id, status: MissionStatus.DRAFT, draftDetails });
      act(() => {
        dispatch({ type: 'stored_state_loaded', payload: { MissionResultsReducer: { missionResults: [draft] } } });
        dispatch(loadDraftData(draft));
      });
      return draft;
    };

    test.each([7, 'u'])('does not affect the next instant mission once its form is left: %s', async (id) => {
      const app = await show();
      await app.setInFront(false);
      const draft = openDraft(app, id);
      expect(app.select(getPlanningMissionId)).toBe(id);
      await app.setInFront(true);
      expect(app.select(getPlanningMissionId)).not.toBe(id);
      expect(app.select(getNewMissionDetails).missionCrew).not.toContainEqual(draft.draftDetails?.missionCrew[0]);
      expect(app.select((state) => getMissionResultById(state, id))).toEqual(draft);
    });

    test.each([false, true])(
      'is cleared after a resumed mission has ended, unless it is just being opened: %s',
      async (isOpening) => {
        const app = await show({ running: {} });
        if (isOpening) act(() => void app.dispatch(flags.startPlanMissionIsPreparingDraftData()));
        openDraft(app, 7);
        await act(async () => void app.dispatch(resetInstantMission()));
        expect(app.select(getPlanningMissionId) === 7).toBe(isOpening);
      },
    );
  });

  test('an unsaved plan, which has the acknowledgements, is kept when the user returns from a notice', async () => {
    const { select, setInFront } = await show();
    const plan = select(getNewMissionDetails);
    await setInFront(false);
    await setInFront(true);
    expect(select(getNewMissionDetails)).toBe(plan);
  });

  test('a photo can be sent even if no mission waits', async () => {
    const { dispatch } = await show();
    expect(screen.queryByText('Sync Missions')).toBeNull();
    const photo = { entityType: 'Mission', entityId: 1, path: '/site.jpg', status: 'REQUIRES_UPLOADING' };
    act(() => void dispatch(storeAttachment([photo] as StoredAttachment[])));
    expect(isEnabled('Sync Missions')).toBe(true);
  });

  test('a mission under way in another organisation comes first', async () => {
    const { dispatch, dispatched } = await show();
    const payload = {
      MissionListReducer: { missionList: [buildMission({ id: 2, organisationId: 6, status: FLYING })] },
      MissionResultsReducer: { missionResults: [buildMissionResult({ id: 2, status: FLYING })] },
    };
    act(() => void dispatch({ type: 'stored_state_loaded', payload }));
    expect(isEnabled('Start Mission')).toBe(false);
    press('Bridge inspection');
    expect(dispatched).toHaveBeenCalledWith(showMissionDetails(2, 6));
  });

  test('no mission starts during an airspace check or after an old one', async () => {
    const { dispatch } = await show();
    await settle(5 * 60_000);
    expect(isEnabled('Start Mission')).toBe(false);
    act(() => void dispatch(instantMissionUpdateAirspaceCheckResult(null, 'FAILED', check(NOW + 4))));
    expect(isEnabled('Start Mission')).toBe(true);
    act(() => void dispatch(flags.startInstantMissionAirspaceCheckLoading()));
    expect(isEnabled('Start Mission')).toBe(false);
  });

  test('a tap just as a new verdict appears starts no mission', async () => {
    const { dispatch } = await show();
    await settle(1000);
    expect(takesTouches(button('Start Mission'))).toBe(true);
    const result = { flightStatus: FlightStatus.CANNOT_FLY } as AirspaceCheckResult;
    act(() => void dispatch(instantMissionUpdateAirspaceCheckResult(result, 'SUCCESS', check())));
    expect([isEnabled, (name: string) => takesTouches(button(name))].map((is) => is('Start Mission'))).toEqual([
      true,
      false,
    ]);
    await settle(1000);
    expect(takesTouches(button('Start Mission'))).toBe(true);
  });

  test.each<[string, Given]>([
    ['Start Mission', {}],
    ['Start Flying', { running: {} }],
  ])('a check at another place does not enable "%s"', async (name, given) => {
    await show(given);
    await moveNorth(40);
    expect(isEnabled(name)).toBe(true);
    await moveNorth(60);
    expect(isEnabled(name)).toBe(false);
  });

  test('height and radius keep their own units, and take whole numbers', async () => {
    const unitsPreferences = { distanceUnit: DistanceUnit.MILE, heightUnit: HeightUnit.METRE };
    const { select } = await show({ organisation: { unitsPreferences } as Partial<Organisation> });
    press('Radius, 50 m', 'OK', 'Height, 400 ft AGL', '250 ft');
    type('Custom height in feet', '120');
    press('OK', 'Height, 120 ft AGL');
    for (const text of ['1', '1.', '1.5']) type('Custom height in feet', text);
    press('OK');
    expect(select(getInstantMissionAirspaceCheckParameters)).toMatchObject({ maximumHeight: 120, radius: 50 });
  });

  test('the automatic name changes after a move of ten metres, until the user enters a name', async () => {
    const { select } = await show();
    jest.mocked(getDefaultName).mockResolvedValue('Weir Lane');
    await moveNorth(9);
    screen.getByText('Dam Road');
    await moveNorth(15);
    screen.getByText('Weir Lane');

    press('Edit name');
    type('Mission Name', 'Typo');
    fireEvent.blur(screen.getByLabelText('Mission Name'));
    press('Cancel');
    expect(select(getInstantMissionName)).toBeNull();

    press('Edit name');
    type('Mission Name', 'Spillway');
    expect(select(getInstantMissionName)).toBe('Spillway');
    fireEvent.keyDown(screen.getByLabelText('Mission Name'), { key: 'Enter' });
    await moveNorth(100);
    expect(getDefaultName).toHaveBeenCalledTimes(2);
    press('Refresh name');
    await settle();
    screen.getByText('Spillway');
  });

  test("the phone's back button closes the menu, then leads to the list as the arrow does", async () => {
    const { dispatched } = await show({ organisation: { roles: ['PILOT'] } });
    press('Menu');
    const types = () => {
      act(() => window.device.back());
      return dispatched.mock.calls.map(([{ type }]) => type);
    };
    expect(types()).not.toContain('switch_to_mission_list');
    expect(types()).toContain('switch_to_mission_list');
  });

  test('a name that is being typed is discarded when the organisation changes', async () => {
    const { select, dispatch } = await show();
    press('Edit name');
    type('Mission Name', 'Spillway');
    fireEvent.keyDown(screen.getByLabelText('Mission Name'), { key: 'Enter' });
    press('Edit name');
    type('Mission Name', 'Spillway East');
    act(() => void dispatch(changeOrganisation(6, 5)));
    await settle();
    expect(screen.queryByLabelText('Mission Name')).toBeNull();
    screen.getByText('Dam Road');
    expect(select(getInstantMissionName)).toBeNull();
  });

  test('a place without a name is named after the time', async () => {
    jest.mocked(getDefaultName).mockResolvedValue(null);
    await show();
    screen.getByText(/^Instant Mission - .*2026/);
  });
});

describe('before flying', () => {
  const by = (personId: number) => [{ personId, acknowledgementTime: minute(1) }];
  const entry = (notice: Partial<Notice>, fields: Partial<MissionNotice> = {}): MissionNotice => ({
    notice: buildNotice(notice),
    status: NoticeRelevance.APPLICABLE,
    acknowledgementList: [],
    ...fields,
  });
  const automatic = (type: LocationFeatureType) =>
    entry({
      operatingRequirement: AUTOMATIC,
      location: [{ name: '', type, geometry: squareAround([151.01, -33.99]) }],
    });

  test.each<[string, MissionNotice[], string, boolean]>([
    ['on the device and on the server', [entry({}), entry({ id: 92 }, { acknowledgementList: by(ADA) })], '', true],
    ['one of two', [entry({}), entry({ id: 92 })], 'Ack. Required', false],
    ['by another person', [entry({ id: 92 }, { acknowledgementList: by(BEN) })], 'Ack. Required', true],
    ['not relevant', [entry({ operatingRequirement: BLOCK }, { status: NoticeRelevance.NOT_RELEVANT })], '', true],
    ['judged by the server', [entry({}, { status: NoticeRelevance.BLOCK })], 'Blocked', false],
    ['automatic over a no-fly area', [automatic(LocationFeatureType.NO_FLY)], 'Blocked', false],
    ['automatic over a danger area', [automatic(LocationFeatureType.DANGER)], 'Acknowledged', true],
  ])('notices, with 91 acknowledged here: %s', async (_, missionNoticeList, word, canFly) => {
    const noticeAcknowledgementList = [
      { noticeId: 91, personId: ADA, acknowledged: true, acknowledgementTime: minute(1) },
    ];
    await show({ mission: { missionNoticeList }, running: { noticeAcknowledgementList } });
    expect(isEnabled('Start Flying')).toBe(canFly);
    if (word) screen.getByText(word);
  });

  test('a running mission has its own notices, and does not wait for those of the last check', async () => {
    const { dispatch } = await show({
      mission: { missionNoticeList: [entry({ operatingRequirement: NONE })] },
      running: {},
    });
    act(() => void dispatch(flags.startMissionDetailsFetchNoticeLoading()));
    expect([isEnabled('Start Flying'), screen.queryByLabelText('Loading notices')]).toEqual([true, null]);
  });

  test('a crew that has moved to a place where a notice forbids flying is told, and cannot take off', async () => {
    const location = [{ name: '', type: LocationFeatureType.NO_FLY, geometry: squareAround(DAM, 0.01) }];
    const lotams = [buildNotice({ location, operatingRequirement: BLOCK }), buildNotice({ id: 92, location })];
    await show({ running: {}, lotams });
    screen.getByText('Blocked');
    // The other notice is not listed: acknowledging it here would count for the next mission.
    expect([isEnabled('Start Flying'), screen.queryByText('Ack. Required')]).toEqual([false, null]);
  });

  test("an approval's form opens once its conditions are accepted on the device", async () => {
    const approval = { id: 7, authorityId: 81, status: 'APPROVED', conditions: ['Stay low'] } as Approval;
    const mission = { approvals: [approval], latestApproval: approval };
    const approvalConditions = toApprovalConditions(buildMission(mission));
    const { dispatch } = await show({ mission, running: { approvalConditions } });
    const form = buildRequiredForm(9, [], { requiringEntityType: 'MissionApproval', requiringEntityId: 7 });
    const missionApprovalRequiredDocumentation = { 7: { 'pre-mission': { forms: [form], attachments: [] } } };
    const documentation = { ...NOTHING_REQUIRED, missionApprovalRequiredDocumentation };
    act(() => void dispatch(getServerDocumentationSuccess(1, documentation)));
    expect([isEnabled('Form 9'), isEnabled('Start Flying')]).toEqual([false, false]);
    act(() => void dispatch(acceptApprovalConditions(1, 7, minute(NOW))));
    expect([isEnabled('Form 9'), isEnabled('Start Flying')]).toEqual([true, false]);
  });

  test.each([
    [ON_SITE, 'Start Flying'],
    [DONE_FLYING, 'Complete Mission'],
  ])('%s, the next step waits for missing forms, which can be fetched again', async (status, name) => {
    const { dispatch, dispatched } = await show({ running: { status }, hasDocumentation: false });
    expect(isEnabled(name)).toBe(false);
    dispatched.mockClear();
    press('Try again');
    expect(dispatched).toHaveBeenCalledWith(fetchServerDocumentation(1));
    act(() => void dispatch(getServerDocumentationSuccess(1, NOTHING_REQUIRED)));
    expect(isEnabled(name)).toBe(true);
  });

  test.each([
    [ON_SITE, 'pre-mission'],
    [DONE_FLYING, 'post-mission'],
  ])('%s, forms can be filled in while they are being refreshed', async (status, step) => {
    const { dispatch } = await show({ running: { status } });
    const missionRequiredDocumentation = { [step]: { forms: [buildRequiredForm(9, [])], attachments: [] } };
    act(() => void dispatch(getServerDocumentationSuccess(1, { ...NOTHING_REQUIRED, missionRequiredDocumentation })));
    act(() => void dispatch(flags.startServerDocumentationLoading()));
    expect(isEnabled('Form 9')).toBe(true);
  });
});

describe('later', () => {
  test.each([ON_SITE, FLYING])('%s, another mission that is being opened stays selected', async (status) => {
    const { dispatch, select } = await show({ running: { status } });
    act(() => {
      dispatch(selectMission(2));
      dispatch(flags.startMissionResultsMissionSyncing());
    });
    expect(select(getCurrentMissionId)).toBe(2);
    act(() => void dispatch(selectMission(null))); // as a start does
    expect(select(getCurrentMissionId)).toBe(1);
    act(() => void dispatch(selectMission(2)));
    act(() => void dispatch(flags.stopMissionResultsMissionSyncing()));
    expect(select(getCurrentMissionId)).toBe(1);
  });

  test('back in front, it selects its own mission, even if one is under way in another organisation', async () => {
    const { dispatch, select, setInFront } = await show({ running: { status: DONE_FLYING } });
    const payload = {
      MissionListReducer: { missionList: [buildMission(), buildMission({ id: 2, organisationId: 6, status: FLYING })] },
      MissionResultsReducer: { missionResults: [buildMissionResult({ id: 2, status: FLYING })] },
    };
    await setInFront(false);
    act(() => void dispatch({ type: 'stored_state_loaded', payload }));
    act(() => void dispatch(selectMission(2)));
    expect(select(getCurrentMissionId)).toBe(2);
    await setInFront(true);
    expect(select(getCurrentMissionId)).toBe(1);
  });

  test('the buttons follow the status, not the step', async () => {
    await show({ running: { status: FLYING, actualStartTime: minute(NOW - 61) } });
    expect(screen.getByText('01:01:00')).toBeTruthy();
    expect([isEnabled('Finish Flying'), isEnabled('Cancel Mission')]).toEqual([true, true]);
  });

  test.each([
    [ON_SITE, 'No', 0, true],
    [FLYING, 'No', 1, false],
    [FLYING, 'Yes', 1, true],
  ])('%s, "Cancel Mission" answered with "%s" asks %i times: %s', async (status, answer, questions, isCancelled) => {
    const { dispatched } = await show({ running: { status } });
    const asked = jest.spyOn(alerts, 'show').mockImplementation(async (_title, _message, buttons) => {
      buttons?.find(({ text }) => text === answer)?.onPress?.();
      return answer;
    });
    press('Cancel Mission');
    expect(asked).toHaveBeenCalledTimes(questions);
    expect(dispatched.mock.calls.some(([action]) => cancelInstantMission.match(action))).toBe(isCancelled);
    asked.mockRestore();
  });

  test('the second tap of a double tap neither starts a flight nor ends it', async () => {
    const { setInFront, dispatch, select } = await show({ running: {} });
    const expectPause = async (name: string) => {
      await settle(400);
      expect([name, 'Cancel Mission'].map(button).map(takesTouches)).toEqual([false, false]);
      await settle(400);
      expect(takesTouches(button(name))).toBe(true);
    };
    await settle(1000);
    await setInFront(false);
    await settle(5000);
    await setInFront(true);
    await expectPause('Start Flying');

    const running = select(getInstantMissionResult) as InstantMissionResult;
    act(() => void dispatch(updateSetupInstantMission({ ...running, status: FLYING })));
    await expectPause('Finish Flying');
  });

  test('a cancelled mission can only be left', async () => {
    await show({ running: { status: CANCELLED } });
    expect([isEnabled('Start Flying'), isEnabled('Back to create mission')]).toEqual([false, true]);
  });

  test('a mission whose completion is being sent cannot be cancelled', async () => {
    await show({ running: { status: COMPLETED, ...COMPLETE } });
    expect(screen.getAllByText('Complete Mission')).toHaveLength(2);
    expect(screen.queryByText('Cancel Mission')).toBeNull();
  });

  test('a corrected duration moves the end of both copies, and has to be sent', async () => {
    const { select } = await show({
      running: { status: DONE_FLYING, actualStartTime: minute(0), actualEndTime: minute(5) },
    });
    expect(screen.queryByText('Cancel Mission')).toBeNull();
    press('Edit duration', '9', '0', '0', '0', 'Save');
    screen.getByLabelText('Duration 01:30:00');
    expect(select(getInstantMissionResult)).toMatchObject({ duration: 5400, flightEndTime: minute(90) });
    const unsent = { actualEndTime: minute(90), flightEndTime: minute(90), dirty: true };
    expect(select((state) => getMissionResultById(state, 1))).toMatchObject(unsent);
  });

  test.each([undefined, minute(5)])(
    'an unsent corrected duration is shown even if the stored end is %s',
    async (actualEndTime) => {
      const times = { actualStartTime: minute(0), actualEndTime, flightEndTime: minute(90) };
      await show({ running: { status: DONE_FLYING, dirty: true, ...times } });
      screen.getByLabelText('Duration 01:30:00');
      expect(screen.getAllByText('End Time')).toHaveLength(2);
    },
  );

  test.each([
    [FLYING, 'Finish Flying', finishFlyingInstantMission(1)],
    [DONE_FLYING, 'Back To Start', completeAndWipeInstantMission(1, true)],
  ])(
    "a conflict names the server's status, and lets a mission that is %s go on with %s",
    async (status, name, action) => {
      const { dispatch, dispatched } = await show({
        mission: { status: CANCELLED },
        running: { status, forDelete: true, forBackup: true, forBackupMessage: '' },
      });
      screen.getByText('Instant Mission Already CANCELLED On The Server');
      expect(screen.getAllByRole('button').at(-1)?.textContent).toBe('Back Up');
      fireEvent.click(screen.getAllByText(name).at(-1) as Element);
      expect(dispatched).toHaveBeenCalledWith(action);
      // After a landing, the mission is fetched again before the crew is asked.
      act(() => void dispatch(updateMissionResultForBackup(1, true)));
      press('Delete');
      expect(dispatched).not.toHaveBeenCalledWith(deleteUnableToSyncMission(1));
      await settle(600);
      press('Delete');
      expect(dispatched).toHaveBeenCalledWith(deleteUnableToSyncMission(1));
    },
  );

  test('a flight in a mission that the office has changed is landed before the crew is asked about a backup', async () => {
    const forBackupMessage = BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED;
    const { dispatch, select } = await show({
      mission: { status: FLYING },
      running: { status: FLYING, forBackup: true, forBackupMessage },
    });
    expect(screen.queryByText('Back Up')).toBeNull();
    expect(isEnabled('Finish Flying')).toBe(true);
    const running = select(getInstantMissionResult);
    act(() => void dispatch(updateSetupInstantMission(running && { ...running, status: DONE_FLYING })));
    screen.getByText('Back Up');
  });

  test('a marked mission in the air is deleted only once the crew has confirmed it', async () => {
    const { select } = await show({
      mission: { status: CANCELLED, actualStartTime: minute(0) },
      running: { status: FLYING, actualStartTime: minute(0), forBackup: true, originalMissionId: 1, dirty: true },
    });
    await settle(600);
    const answer = async (text: string) => {
      press('Delete');
      await settle();
      fireEvent.click(screen.getByText(text));
      await settle();
      return select((state) => getMissionResultById(state, 1))?.status;
    };
    expect(await answer('No')).toBe(FLYING);
    expect(await answer('Yes')).toBeUndefined();
  });

  test.each([
    [COMPLETED, MissionType.INSTANT_MISSION],
    [DONE_FLYING, MissionType.ORVANE_BACKUP],
  ])(
    'a copy that was left %s as %s and can no longer be sent is asked about while no mission runs',
    async (status, type) => {
      const { dispatch, dispatched } = await show({
        mission: { type },
        organisation: { roles: [] },
        running: { status, dirty: true, forBackup: true },
      });
      act(() => void dispatch(updateSetupInstantMission()));
      // Only one question is shown at a time.
      act(() => void dispatch(flags.startAskingCrew()));
      expect(screen.queryByText('Unable To Sync Mission')).toBeNull();
      act(() => void dispatch(flags.stopAskingCrew()));
      screen.getByText('Unable To Sync Mission');
      screen.getByText('Bridge inspection');
      press('Back To Start');
      expect(screen.queryByText('Unable To Sync Mission')).toBeNull();
      act(() => void dispatch(updatePullRefreshStatus(true, true)));
      act(() => void dispatch(updatePullRefreshStatus(false)));
      press('Back Up');
      expect(dispatched).toHaveBeenCalledWith(initMissionForBackUp(1));
      act(() => void dispatch(updateMissionForBackUpError('error')));
      screen.getByText('Error in creating a backup for this mission');
      press('OK');
      screen.getByText('Unable To Sync Mission');
      // A mission that has not ended goes on in its backup.
      expect(dispatched.mock.calls.some(([action]) => updateInstantMissionBasedOnStatus.match(action))).toBe(
        status === DONE_FLYING,
      );
      act(() => void dispatch(checkDeviceConnection(false)));
      expect(screen.queryByText('Unable To Sync Mission')).toBeNull();
    },
  );

  test.each([
    ['Calibrating', true, flags.startInstantMissionCalibrating],
    ['Loading Org Details', true, flags.startOrgDetailsLoading],
    ['Saving Data', false, flags.startInstantMissionLoading],
  ])('a flight can be ended while the screen says "%s": %s', async (text, canEnd, begin) => {
    const { dispatch } = await show({ running: { status: FLYING } });
    act(() => void dispatch(begin()));
    expect(takesTouches(screen.getByText(text))).toBe(!canEnd);
    expect(isEnabled('Finish Flying')).toBe(canEnd);
  });

  test.each([
    [FLYING, 'Finish Flying'],
    [DONE_FLYING, 'Complete Mission'],
  ])('%s, it can be ended even if the settings have changed', async (status, name) => {
    await show({ running: { status }, organisation: { permissions: [] } });
    expect(isEnabled(name)).toBe(true);
  });

  test('a mission that another device runs is taken over or left to it', async () => {
    const landing = { actualStartTime: minute(NOW - 9), landingTime: minute(NOW - 4) };
    const { dispatched } = await show({ running: { status: FLYING, takenOver: true, ...landing } });
    const clock = () => screen.getByRole('timer').textContent;
    expect(clock()).toBe('05:00');
    press('Take Over');
    expect(dispatched).toHaveBeenCalledWith(takeOverInstantMission());
    press('Cancel');
    expect(screen.queryByText('Take Over')).toBeNull();
    expect(clock()).toBe('09:00');
  });
});
