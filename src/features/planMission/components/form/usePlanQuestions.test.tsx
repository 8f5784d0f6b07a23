import { act, fireEvent, render, screen } from '@testing-library/react';
import { setAccessToken } from '@/core/tokens';
import { updateAirspaceCheckResult } from '@/features/airspace/actions';
import { airspaceRoot } from '@/features/airspace/sagas/root';
import { type AirspaceCheckCommand, type AirspaceCheckResult, FlightStatus } from '@/features/airspace/types';
import { checkDeviceConnection } from '@/features/device/actions';
import { serverDocumentationRoot } from '@/features/documentation/sagas/root';
import type { ServerDocumentation } from '@/features/documentation/types';
import { missionDetailsRoot } from '@/features/missionDetails/sagas/root';
import { insertMission } from '@/features/missions/actions/copies';
import { updateSingleMission } from '@/features/missions/actions/list';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import {
  type DisplayableMission,
  type MissionLocation,
  type MissionResult,
  MissionStatus,
  TimeOfDay,
  VisualLineOfSight,
} from '@/features/missions/types';
import { type NoticeCriteria, NoticeStatus, OperatingRequirement } from '@/features/notices/types';
import { alerts } from '@/platform/alerts';
import {
  buildApproval,
  buildCraft,
  buildMission,
  buildOrganisation,
  buildPerson,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { buildRequiredForm, buildServerDocumentation } from '@/testing/buildForms';
import { buildNotice } from '@/testing/buildNotice';
import { buildMember, buildPlanningDetails, COMMANDER } from '@/testing/buildPlanningDetails';
import { after, lostReply, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { OnPhone } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import {
  clearUpCurrentPlanningDetails,
  loadDraftData,
  updateGeneralMissionDetails,
  updateMissionLocation,
} from '../../actions/draft';
import { createFlightAreaLocationFeature, initCircle } from '../../rules/flightArea';
import { planMissionRoot } from '../../sagas/root';
import { getNewMissionDetails } from '../../selectors';
import {
  ApprovalStatus,
  EnforcementOutcome,
  INITIAL_NEW_MISSION_DETAILS,
  INITIAL_NEW_MISSION_LOCATION,
  type MissionWorkflow,
  RegisterStatus,
  PlanMissionTitles as Titles,
} from '../../types';
import { FormStateProvider } from './formState';
import { NewMissionForm } from './NewMissionForm';

const mockFront = { isFocused: true };
jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useIsFocused: () => mockFront.isFocused,
}));

const CHECK = 'POST /mobileapi/airspace/check';
const NOTICES = 'QUERY findNotices';
const READY = 'PUT /mobileapi/user/missionPlanning/1/ready';
const PILOTS = 'GET /mobileapi/organisationAuthorities/personnelMissionRegisterStatuses';

const [YARD, AERODROME] = [
  [149.1, -35.3],
  [149.2, -35.2],
] as [[number, number], [number, number]];
const drawAt = (centre: [number, number], radius = 50) =>
  updateMissionLocation({ longitude: centre[0], latitude: centre[1] }, radius, [initCircle(centre, radius)]);

const workflow = (id: number, identifier: string, requiresApproval = false) =>
  ({
    id,
    workflowId: id,
    workflowName: identifier,
    expired: false,
    delegatedAuthorityId: 3,
    delegatedAuthority: { requiresApproval, authorityType: { ruleset: { identifier } } },
  }) as unknown as MissionWorkflow;

const BOUNDARY = { type: 'Polygon', coordinates: [[[149, -36], [150, -36], [150, -34], [149, -34], [149, -36]]] }; // biome-ignore format: a table
const JURISDICTION = {
  identifier: 'AUS',
  airspaceCheckerUrl: null,
  rulesetList: [{ identifier: 'MODEL' }, { identifier: 'EXCLUDED' }],
  boundary: BOUNDARY,
};

const blocking = buildNotice({ operatingRequirement: OperatingRequirement.BLOCK, status: NoticeStatus.ACTIVE });
const pilotIs = (enforcementOutcome: EnforcementOutcome) => [
  {
    entityId: buildPerson().id,
    registerStatusGroupList: [{ registerStatus: RegisterStatus.ACTIVE, enforcementOutcome, rpaIdList: [21] }],
  },
];

/**
 * The airspace is clear only above the yard, up to 400 ft, under the rules of the first workflow, for at most an hour
 * and with the first RPA.
 */
const judge = ({ body }: ServerCall) => {
  const { location, maximumHeight, ruleset, startTime, endTime, rpaList } = body as AirspaceCheckCommand;
  const isClear =
    JSON.stringify(location.coordinates).includes('149.1') &&
    !JSON.stringify(location.coordinates).includes('149.2') &&
    maximumHeight <= 400 &&
    ruleset === 'EXCLUDED' &&
    Date.parse(endTime) - Date.parse(startTime) <= 3600_000 &&
    rpaList[0]?.id === 21;
  return { flightStatus: isClear ? 'CAN_FLY' : 'CANNOT_FLY', timeZone: 'Australia/Sydney' };
};

type Saved = { mission: DisplayableMission; documentation?: ServerDocumentation };

const open = async (routes: Parameters<typeof startFakeServer>[0] = {}, isConnected = true, saved?: Saved) => {
  mockFront.isFocused = true;
  await setAccessToken('token');
  const server = startFakeServer({
    'GET /mobileapi/user/missionPlanning/jurisdiction': JURISDICTION,
    [CHECK]: judge,
    [NOTICES]: { findNotices: { count: 0, results: [] } },
    'GET /mobileapi/organisationAuthorities/*': [],
    [PILOTS]: pilotIs(EnforcementOutcome.PASS),
    ...routes,
  });
  const phone = await startApp([planMissionRoot, airspaceRoot, missionDetailsRoot, serverDocumentationRoot], {
    ...signedIn,
    NativeCapabilitiesReducer: { ...signedIn.NativeCapabilitiesReducer, isConnected },
    MissionListReducer: {
      organisationList: [buildOrganisation({ featureFlags: ['notices'], permissions: ['MISSION_ADD'] })],
      orgSelected: 5,
      missionList: saved ? [saved.mission] : [],
    },
    MissionSelectionReducer: { currentMissionId: saved?.mission.id ?? null },
    ServerDocumentationReducer: { serverDocumentation: saved?.documentation ? { 1: saved.documentation } : {} },
    PlanMissionReducer: {
      missionPlanningDetails: [
        buildPlanningDetails({
          personnel: [{ ...buildMember(buildPerson().id, 'Ann', 'Lee'), roles: ['PILOT'] }],
          aircrafts: [buildCraft({ id: 21 }), buildCraft({ id: 22 })],
          missionWorkflows: [workflow(11, 'EXCLUDED'), workflow(12, 'MODEL'), workflow(13, 'EXCLUDED', true)],
        }),
      ],
      newMissionLocation: {
        ...INITIAL_NEW_MISSION_LOCATION,
        centralCoordinate: { longitude: YARD[0], latitude: YARD[1] },
        flightAreaRadius: 50,
        featureCollection: [initCircle(YARD, 50)],
      },
      newMissionDetails: {
        ...INITIAL_NEW_MISSION_DETAILS,
        ...{ organisationId: 5, unsavedMissionId: 'u', missionDate: '2099-01-01T00:00:00Z', missionTypeId: 4 },
        ...{ name: 'Dam survey', missionWorkflowVersionId: 11, maximumHeight: 120, craftIds: [21] },
        missionCrew: [{ personId: buildPerson().id, missionRoleId: COMMANDER.id }],
        missionId: saved?.mission.id ?? null,
      },
    },
  });
  jest.useFakeTimers();
  const form = (
    <OnPhone store={phone.store}>
      <FormStateProvider>
        <NewMissionForm isFromAirspaceCheck={false} />
      </FormStateProvider>
    </OnPhone>
  );
  const { rerender } = render(form);
  const wait = (seconds: number) =>
    act(async () => {
      await jest.advanceTimersByTimeAsync(Math.max(0, seconds - 1) * 1000);
      await pass(Math.min(1, seconds));
    });
  await wait(2);
  return {
    server,
    wait,
    select: phone.select,
    put: (...actions: Parameters<typeof phone.dispatch>[0][]) =>
      act(async () => {
        for (const action of actions) phone.dispatch(action);
      }),
    /** Puts the form in front, or behind the map. */
    turn: async (isFocused: boolean) => {
      mockFront.isFocused = isFocused;
      rerender(
        <OnPhone store={phone.store}>
          <FormStateProvider>
            <NewMissionForm isFromAirspaceCheck={false} />
          </FormStateProvider>
        </OnPhone>,
      );
      await act(async () => {});
    },
    count: (name: string) => server.calls.filter((call) => call.name === name).length,
  };
};

/** Faster than a search by role, which computes the styles of the whole form. */
const canFly = () => screen.getByText('Fly').closest('[role=button]')?.getAttribute('aria-disabled') !== 'true';
const isReached = (label: string) => {
  const bar = screen.getByText(label).closest('[role=button]')?.parentElement as HTMLElement;
  return getComputedStyle(bar).pointerEvents !== 'none';
};
const verdict = () => ['Pass', 'Block', 'Checking Airspace'].filter((label) => screen.queryByText(label)).join();

afterEach(() => jest.useRealTimers());

test.each([
  ['place', drawAt(AERODROME)],
  ['radius', drawAt(YARD, 12_000)],
  ['height', updateGeneralMissionDetails(Titles.TITLE_MAXIMUM_HEIGHT, 500)],
  ['duration', updateGeneralMissionDetails(Titles.TITLE_ESTIMATED_TIME, 3660)],
  ['ruleset', updateGeneralMissionDetails(Titles.TITLE_WORKFLOW, 12)],
  ['RPA', updateGeneralMissionDetails(Titles.TITLE_RPA, 22)],
])('a change of the %s removes the airspace result, and a new one is fetched by itself', async (_, change) => {
  const phone = await open();
  expect(verdict()).toBe('Pass');
  await phone.put(change);
  expect(verdict()).toBe('Checking Airspace');
  await phone.wait(1);
  expect([verdict(), phone.count(CHECK)]).toEqual(['Block', 2]);
});

test('each of several flight areas is checked and searched for notices', async () => {
  const phone = await open();
  const areas = [YARD, AERODROME].map((centre) => initCircle(centre, 50));
  await phone.put(updateMissionLocation({ longitude: YARD[0], latitude: YARD[1] }, 50, areas));
  await phone.wait(1);
  expect(verdict()).toBe('Block');
  const searched = phone.server.calls.findLast(({ name }) => name === NOTICES)?.body as { criteria: NoticeCriteria };
  expect(searched.criteria.searchArea).toMatchObject({ type: 'MultiPolygon', coordinates: { length: 2 } });
});

test('the result of a check on the map does not replace that of the plan', async () => {
  const phone = await open();
  await phone.put(drawAt(AERODROME));
  await phone.wait(1);
  await phone.turn(false);
  await phone.put(updateAirspaceCheckResult({ flightStatus: FlightStatus.CAN_FLY } as AirspaceCheckResult));
  await phone.turn(true);
  expect([canFly(), verdict()]).toEqual([true, 'Block']);
  await phone.wait(1);
  expect(phone.count(CHECK)).toBe(2);
});

test('a plan that is started over does not show the airspace result of the previous one', async () => {
  const phone = await open();
  await phone.put(clearUpCurrentPlanningDetails(5), drawAt(AERODROME));
  expect(verdict()).toBe('Checking Airspace');
  await phone.wait(1);
  expect(verdict()).toBe('Block');
});

test.each([
  [NOTICES, { findNotices: { count: 1, results: [blocking] } }, drawAt(YARD, 80)],
  [PILOTS, pilotIs(EnforcementOutcome.BLOCK), updateGeneralMissionDetails(Titles.TITLE_TIME_OF_DAY, TimeOfDay.NIGHT)],
])('after a change of the plan "Fly" is disabled until %s has answered', async (route, forbids, change) => {
  const phone = await open();
  expect(canFly()).toBe(true);
  let answer = (_: object) => {};
  phone.server.on(
    route,
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  await phone.put(change);
  expect(canFly()).toBe(false);
  await phone.wait(6);
  expect(canFly()).toBe(false);
  answer(forbids);
  await phone.wait(1);
  expect(canFly()).toBe(false);
});

test('"Fly" waits for the airspace result, whatever it says, but not for ever', async () => {
  const phone = await open();
  phone.server.on(CHECK, silence).on(CHECK, after(4000, { flightStatus: 'CANNOT_FLY' }), 1);
  await phone.put(updateGeneralMissionDetails(Titles.TITLE_MAXIMUM_HEIGHT, 500));
  await phone.wait(1);
  await phone.wait(2);
  expect([canFly(), verdict()]).toEqual([false, 'Checking Airspace']);
  await phone.wait(2);
  expect([canFly(), verdict()]).toEqual([true, 'Block']);
  await phone.put(updateGeneralMissionDetails(Titles.TITLE_MAXIMUM_HEIGHT, 400));
  await phone.wait(14);
  expect(canFly()).toBe(false);
  await phone.wait(2);
  expect(canFly()).toBe(true);
});

test.each([
  [Titles.TITLE_MAXIMUM_HEIGHT, Titles.TITLE_MAXIMUM_HEIGHT, '1,000'],
  [Titles.TITLE_ESTIMATED_TIME, 'Hours', '1.'],
])('text that is not a number in "%s" hides the airspace result and disables "Fly"', async (title, label, text) => {
  const phone = await open();
  await act(async () => void fireEvent.click(screen.getByText(title)));
  const type = async (value: string) => {
    await act(
      async () => void fireEvent.change(screen.getByLabelText(label, { selector: 'input' }), { target: { value } }),
    );
    await phone.wait(2);
    return [canFly(), verdict()];
  };
  expect(await type(text)).toEqual([false, '']);
  expect(await type('1')).toEqual([true, 'Pass']);
});

test('typing a height that cannot be read restores the previous height', async () => {
  const phone = await open();
  await act(async () => void fireEvent.click(screen.getByText(Titles.TITLE_MAXIMUM_HEIGHT)));
  const field = screen.getByLabelText(Titles.TITLE_MAXIMUM_HEIGHT, { selector: 'input' });
  const heights = [];
  for (const value of ['', '1', '1,', '1,000', '90']) {
    await act(async () => void fireEvent.change(field, { target: { value } }));
    heights.push(phone.select(getNewMissionDetails).maximumHeight);
  }
  expect(heights).toEqual([null, 1, 120, 120, 90]);
});

const duration = (seconds: number) => updateGeneralMissionDetails(Titles.TITLE_ESTIMATED_TIME, seconds);
const timeOfDay = (value: TimeOfDay) => updateGeneralMissionDetails(Titles.TITLE_TIME_OF_DAY, value);
const height = (value: number) => updateGeneralMissionDetails(Titles.TITLE_MAXIMUM_HEIGHT, value);

const blocked = { flightStatus: 'CANNOT_FLY' };
test.each([
  [{ [PILOTS]: pilotIs(EnforcementOutcome.BLOCK) }, timeOfDay(TimeOfDay.NIGHT), timeOfDay(TimeOfDay.DAY)],
  [{ [NOTICES]: { findNotices: { count: 0, results: [] } }, [CHECK]: blocked }, duration(1800), duration(3600)],
  [{ [CHECK]: blocked }, height(500), height(120)],
])('the late answer %j does not replace the right one', async (late, change, back) => {
  const phone = await open();
  for (const [route, answer] of Object.entries(late)) phone.server.on(route, after(2000, answer), 1);
  await phone.put(change);
  await phone.wait(1);
  await phone.put(back);
  for (let tenth = 0; tenth < 30; tenth++) {
    expect(canFly()).toBe(true);
    await phone.wait(0.1);
  }
  expect(verdict()).toBe('Pass');
});

test.each([
  [NOTICES, { findNotices: { count: 1, results: [blocking] } }],
  [PILOTS, pilotIs(EnforcementOutcome.BLOCK)],
])('%s is asked again after a failure', async (route, forbids) => {
  const phone = await open({ [route]: refusal(500) });
  expect(canFly()).toBe(false);
  phone.server.on(route, forbids);
  await phone.wait(6);
  expect([canFly(), phone.count(route)]).toEqual([false, 2]);
});

test('without a connection "Fly" depends on what the device holds; the server is asked later', async () => {
  const phone = await open({ [PILOTS]: pilotIs(EnforcementOutcome.BLOCK) }, false);
  expect([canFly(), phone.server.calls]).toEqual([true, []]);
  await phone.put(checkDeviceConnection(true));
  await phone.wait(1);
  expect([canFly(), ...[CHECK, NOTICES, PILOTS].map(phone.count)]).toEqual([false, 1, 1, 1]);
});

test('a notice that is published while the form is open disables "Fly" within a minute', async () => {
  const phone = await open();
  phone.server.on(NOTICES, { findNotices: { count: 1, results: [blocking] } });
  await phone.wait(57);
  expect(canFly()).toBe(true);
  await phone.wait(4);
  expect([canFly(), ...[NOTICES, CHECK, PILOTS].map(phone.count)]).toEqual([false, 2, 1, 1]);
});

test('a tap just as the airspace result appears does not start the flight', async () => {
  const phone = await open({ [CHECK]: after(5000, blocked) });
  for (let i = 0; i < 50 && verdict() !== 'Block'; i++) await phone.wait(0.1);
  expect([verdict(), canFly(), isReached('Fly')]).toEqual(['Block', true, false]);
  await phone.wait(1);
  expect(isReached('Fly')).toBe(true);
});

test('a tap just as "Fly" turns into "Submit" does not submit', async () => {
  const phone = await open();
  expect(isReached('Fly')).toBe(true);
  await phone.put(updateGeneralMissionDetails(Titles.TITLE_WORKFLOW, 13));
  expect(isReached('Submit')).toBe(false);
  await phone.wait(1);
  expect(isReached('Submit')).toBe(true);
});

test('a blocking notice on the second page of results disables "Fly"', async () => {
  const others = Array.from({ length: 50 }, (_, i) =>
    buildNotice({ id: 100 + i, operatingRequirement: OperatingRequirement.NONE }),
  );
  await open({
    [NOTICES]: ({ body }: ServerCall) => {
      const results = (body as { page: number }).page === 0 ? others : [blocking];
      return { findNotices: { count: 51, results } };
    },
  });
  expect(canFly()).toBe(false);
});

test('the airspace result is renewed while the form is open, and "Fly" stays enabled', async () => {
  const phone = await open();
  phone.server.on(CHECK, after(5000, blocked));
  await phone.wait(15 * 60);
  expect([canFly(), phone.count(CHECK)]).toEqual([true, 2]);
  await phone.wait(5);
  expect([canFly(), verdict()]).toEqual([true, 'Block']);
});

test.each([
  ['no longer disables "Fly" a minute after it was withdrawn', [], true],
  ['disables "Fly" as long as the organisation has it, even if the answer about the area lacks it', [blocking], false],
])('a blocking notice %s', async (_, published, isFree) => {
  const phone = await open({ [NOTICES]: { findNotices: { count: 1, results: [blocking] } } });
  expect(canFly()).toBe(false);
  phone.server.on(NOTICES, ({ body }: ServerCall) => {
    const results = (body as { criteria: NoticeCriteria }).criteria.time ? [] : published;
    return { findNotices: { count: results.length, results } };
  });
  await phone.wait(61);
  expect(canFly()).toBe(isFree);
});

const comeBack = () =>
  act(async () => {
    for (const event of ['pagehide', 'pageshow']) window.dispatchEvent(new Event(event));
  });

test.each(['app', 'connection'])(
  'after the return of the %s "Fly" waits for what has changed in the meantime',
  async (what) => {
    const phone = await open();
    if (what === 'connection') await phone.put(checkDeviceConnection(false));
    phone.server.on(NOTICES, { findNotices: { count: 1, results: [blocking] } }).on(CHECK, blocked);
    if (what === 'connection') await phone.put(checkDeviceConnection(true));
    else await comeBack();
    expect(canFly()).toBe(false);
    await phone.wait(1);
    expect([canFly(), verdict(), phone.count(NOTICES)]).toEqual([false, 'Block', 2]);
  },
);

test('an airspace result that cannot be renewed is still shown, with its time', async () => {
  const phone = await open({ [CHECK]: blocked });
  phone.server.on(CHECK, refusal(500));
  await comeBack();
  await phone.wait(2);
  expect([canFly(), verdict()]).toEqual([false, 'Block']);
  await phone.wait(14);
  expect(canFly()).toBe(true);
  screen.getByText(/^Block, Last Updated: 20/);
  await phone.put(checkDeviceConnection(false));
  screen.getByText(/^Block, Last Updated: 20/);
});

test.each([silence, lostReply])('a server that never answers does not disable "Fly" for ever', async (answer) => {
  const phone = await open({ [NOTICES]: answer, [PILOTS]: answer });
  await phone.wait(10);
  expect(canFly()).toBe(false);
  await phone.wait(5);
  expect(canFly()).toBe(true);
});

describe('the forms of a saved draft', () => {
  const FORMS = 'GET /mobileapi/user/missions/1/documentation';
  const mission = buildMission({ status: MissionStatus.DRAFT, missionWorkflowVersionId: 11, craftIds: [21] });
  const none = buildServerDocumentation({ missionId: 1 });
  const steps = { 'pre-submit': { forms: [buildRequiredForm(61, [])], attachments: [] } };
  const one = { ...none, missionRequiredDocumentation: steps };

  test('are asked for once, and "Fly" is disabled until they are known and filled in', async () => {
    const phone = await open({ [FORMS]: after(4000, one) }, true, { mission });
    expect(canFly()).toBe(false);
    await phone.wait(20);
    expect([canFly(), phone.count(FORMS)]).toEqual([false, 1]);
  });

  test('are asked for again when the office has changed what they depend on', async () => {
    const phone = await open({ [FORMS]: none }, true, { mission });
    expect([canFly(), phone.count(FORMS)]).toEqual([true, 1]);
    phone.server.on(FORMS, after(4000, one));
    await phone.put(updateSingleMission({ ...mission, name: 'Dam survey 2' }));
    expect(canFly()).toBe(true);
    await phone.put(updateSingleMission({ ...mission, approvals: [buildApproval()] }));
    expect(canFly()).toBe(false);
    await phone.wait(5);
    expect([canFly(), phone.count(FORMS)]).toEqual([false, 2]);
    const sentBack = buildApproval({ status: ApprovalStatus.REVISION_REQUIRED });
    await phone.put(updateSingleMission({ ...mission, approvals: [sentBack] }));
    expect(phone.count(FORMS)).toBe(3);
  });

  test('do not disable "Fly" for ever if the server never answers', async () => {
    const phone = await open({ [FORMS]: silence }, true, { mission });
    await phone.wait(10);
    expect(canFly()).toBe(false);
    await phone.wait(5);
    expect(canFly()).toBe(true);
  });

  test.each([
    [none, true],
    [one, false],
  ])('are those that the device holds if there is no connection', async (documentation, isOpen) => {
    const phone = await open({}, false, { mission, documentation });
    expect([canFly(), phone.count(FORMS)]).toEqual([isOpen, 0]);
  });
});

const placeAt = (centre: [number, number]) =>
  ({ ...buildMission().location, features: [createFlightAreaLocationFeature(centre, 50)] }) as MissionLocation;

/** Opens a saved draft, which the office changes at the same time. */
const openChanged = async (change: Partial<DisplayableMission>, missionWorkflowVersionId = 11) => {
  const mission = buildMission({
    ...{ status: MissionStatus.DRAFT, missionDate: '2099-01-01T00:00:00Z', missionWorkflowVersionId },
    location: placeAt(YARD),
    missionCrewDetails: [{ role: COMMANDER, person: buildPerson() }] as DisplayableMission['missionCrewDetails'],
  });
  const changed = { ...mission, ...change, modificationTime: minute(5) };
  const phone = await open(
    {
      [CHECK]: { flightStatus: 'CAN_FLY' },
      'GET /mobileapi/user/missions/1': changed,
      'GET /mobileapi/user/missions/1/documentation': buildServerDocumentation({ missionId: 1 }),
      'PUT /mobileapi/user/missionPlanning/*': changed,
      [READY]: { ...changed, status: MissionStatus.READY_TO_FLY },
    },
    true,
    { mission },
  );
  await phone.put(insertMission(mission, DEVICE_ID));
  await phone.put(loadDraftData(phone.select((state) => getMissionResultById(state, 1)) as MissionResult, true));
  await phone.wait(2);
  return phone;
};

test.each([
  [EnforcementOutcome.BLOCK, false],
  [EnforcementOutcome.PASS, true],
])(
  'if the office has chosen another RPA, the pilots are checked for it before "Fly" can be pressed again: %s',
  async (outcome, isFree) => {
    jest.spyOn(alerts, 'show').mockReset().mockResolvedValue('OK');
    const phone = await openChanged({ craftIds: [22] });
    expect(canFly()).toBe(true);
    phone.server.on(PILOTS, after(3000, pilotIs(outcome)));
    await act(async () => void fireEvent.click(screen.getByText('Fly')));
    await phone.wait(7);
    expect([phone.count(READY), canFly()]).toEqual([0, isFree]);
  },
);

test.each<[string, Partial<DisplayableMission>]>([
  ['place', { location: placeAt(AERODROME) }],
  ['time', { missionDate: '2099-01-01T02:00:00Z' }],
  ['height', { maximumHeight: 60 }],
  ['RPA', { craftIds: [22] }],
  ['time of day', { timeOfDay: TimeOfDay.NIGHT }],
  ['line of sight', { visualLineOfSight: VisualLineOfSight.BVLOS }],
  ['workflow, and with it the airspace result', { missionWorkflowVersionId: 12 }],
])('if the office has changed the %s, the crew has to press "Fly" a second time', async (_, change) => {
  const alerted = jest.spyOn(alerts, 'show').mockReset().mockResolvedValue('OK');
  const phone = await openChanged(change);
  phone.server.on(CHECK, judge);
  for (const ready of [0, 1]) {
    await act(async () => void fireEvent.click(screen.getByText('Fly')));
    await phone.wait(7);
    expect(phone.count(READY)).toBe(ready);
    expect(alerted.mock.calls.map(([title]) => title)).toEqual(['The Mission Has Changed']);
  }
});

test('an airspace result that allows the flight does not stop it if it comes after "Fly" was pressed', async () => {
  const alerted = jest.spyOn(alerts, 'show').mockReset().mockResolvedValue('OK');
  const phone = await openChanged({});
  phone.server.on(CHECK, after(17_000, { flightStatus: 'CAN_FLY' }));
  phone.server.on(
    'GET /mobileapi/user/missions/1',
    after(3000, phone.select((state) => getMissionById(state, 1)) ?? null),
  );
  await phone.put(height(60));
  await phone.wait(16);
  await act(async () => void fireEvent.click(screen.getByText('Fly')));
  await phone.wait(7);
  expect([phone.count(READY), alerted.mock.calls]).toEqual([1, []]);
});

test.each([
  ['Submit', 13, 11],
  ['Fly', 11, 13],
])(
  '"%s" sends nothing if the office has chosen a workflow that needs the other button',
  async (label, shown, chosen) => {
    const alerted = jest.spyOn(alerts, 'show').mockReset().mockResolvedValue('OK');
    const phone = await openChanged({ missionWorkflowVersionId: chosen }, shown);
    await act(async () => void fireEvent.click(screen.getByText(label)));
    await phone.wait(7);
    expect(phone.server.calls.filter(({ name }) => /^(PUT|POST) .*missionPlanning/.test(name))).toEqual([]);
    expect(alerted.mock.calls.map(([title]) => title)).toEqual(['The Mission Has Changed']);
  },
);

test('the mission is flown with the workflow that the office has chosen in the meantime', async () => {
  const phone = await openChanged({ missionWorkflowVersionId: 12 });
  await act(async () => void fireEvent.click(screen.getByText('Fly')));
  await phone.wait(7);
  expect(phone.count(READY)).toBe(1);
  const sent = phone.server.calls.filter(({ name }) => name === 'PUT /mobileapi/user/missionPlanning/1');
  expect(sent.map(({ body }) => body)).toMatchObject([{ missionWorkflowVersionId: 12 }]);
});

test('known notices stay on screen while those for a changed duration are fetched', async () => {
  const phone = await open({ [NOTICES]: { findNotices: { count: 1, results: [{ ...blocking, subject: 'Crane' }] } } });
  phone.server.on(NOTICES, after(4000, { findNotices: { count: 0, results: [] } }));
  await phone.put(duration(1800));
  screen.getByText('Crane');
  expect(screen.queryByLabelText('Loading notices')).toBeNull();
  await phone.wait(2);
  screen.getByText('Crane');
  screen.getByLabelText('Loading notices');
});

test('if notices can no longer be renewed the form says so, and "Fly" stays enabled', async () => {
  const phone = await open();
  phone.server.on(NOTICES, refusal(500));
  await phone.wait(70);
  expect([canFly(), screen.queryByText(/could not be fetched/)]).toEqual([true, null]);
  await phone.wait(8);
  expect(canFly()).toBe(true);
  screen.getByText(/could not be fetched/);
  phone.server.on(NOTICES, { findNotices: { count: 1, results: [blocking] } });
  await phone.wait(20);
  expect([canFly(), screen.queryByText(/could not be fetched/)]).toEqual([false, null]);
});

test('if notices cannot be fetched the form does not say that there are none', async () => {
  const phone = await open({ [NOTICES]: refusal(500) });
  const NONE = 'No LOTAMs on the Mission';
  for (const seconds of [1, 5, 5, 5]) {
    expect(screen.queryByText(NONE)).toBeNull();
    await phone.wait(seconds);
  }
  expect([canFly(), screen.queryByText(NONE)]).toEqual([true, null]);
  screen.getByText(/could not be fetched/);
  phone.server.on(NOTICES, { findNotices: { count: 0, results: [] } });
  await phone.wait(20);
  expect(screen.queryByText(/could not be fetched/)).toBeNull();
  screen.getByText(NONE);
});
