import { act, fireEvent, screen } from '@testing-library/react';
import { takeEvery } from 'typed-redux-saga';
import { updateAirspaceCheckResult } from '@/features/airspace/actions';
import { getPlannedCheck } from '@/features/airspace/selectors';
import type { AirspaceCheckResult, AirspaceJurisdiction } from '@/features/airspace/types';
import { startMissionResultsIsDraftSyncingInMissionPlanning } from '@/features/asyncState/actions';
import { updateSingleMission } from '@/features/missions/actions/list';
import { getCurrentMission } from '@/features/missions/selectors/list';
import type { DisplayableMission } from '@/features/missions/types';
import { refreshMissionInMissionPlanning } from '@/features/planMission/actions/saving';
import { initialPlanMissionState, type PlanField } from '@/features/planMission/types';
import { navToWebView } from '@/features/webView/actions';
import * as navigation from '@/navigation/service/navigation';
import { browser } from '@/platform/browser';
import { buildMission, buildMissionResult } from '@/testing/builders';
import { after, refusal, startFakeServer } from '@/testing/fakeServer';
import { drawWith } from '@/testing/mapStyle';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { NewMissionAirspaceCheckFooter } from './NewMissionAirspaceCheckFooter';

const PAGES = 'https://desk.example';
const SUMMARY = 'GET /checker/authorisations/NZL_AIRSHARE/operation/summary';
const PLAN = {
  country: 'NZL',
  support: 'AIRSPACE_CHECK',
  flightStatus: 'CAN_FLY',
  isOutOfScope: false,
  mode: 'EMBEDDED',
  workflowCountry: 'NZL',
  isConnected: true,
  id: 812 as number | string,
  airspaceCheckerUrl: null as string | null,
  authorisations: [{ validity: 'VALID' }] as unknown[],
  /** `edits` were made in the open form, `unsentEdits` before it was opened. */
  edits: [] as PlanField[],
  unsentEdits: [] as PlanField[],
};
const USA = { country: 'USA', workflowCountry: 'USA', support: 'AUTHORISATION_CHECK', flightStatus: 'NA' };

const standOn = (name: string) =>
  jest.spyOn(navigation, 'getNavigationState').mockReturnValue({ index: 0, routes: [{ name }] } as never);

const show = async (changes: Partial<typeof PLAN> = {}) => {
  const { id, country, airspaceCheckerUrl, ...plan } = { ...PLAN, ...changes };
  const type = country === 'USA' ? 'USA_LAANC' : 'NZL_AIRSHARE';
  const authorityType = { jurisdiction: { identifier: plan.workflowCountry }, ruleset: { identifier: '102' } };
  const mission = buildMission({
    id,
    location: { airspaceJurisdiction: { airspaceCheckerUrl } },
    missionWorkflowVersion: { delegatedAuthority: { authorityType } },
    airspaceAuthorisationList: plan.authorisations,
  } as Partial<DisplayableMission>);

  const asked: unknown[] = [];
  function* listen() {
    yield* takeEvery(navToWebView, ({ payload }) => asked.push(payload.params));
    yield* takeEvery(refreshMissionInMissionPlanning, () => asked.push('refresh'));
  }
  jest.spyOn(browser, 'open').mockImplementation(async (url) => void asked.push(url));
  standOn('planMission');

  const { newMissionDetails, newMissionLocation } = initialPlanMissionState;
  const app = await startApp([listen], {
    ...signedIn,
    NativeCapabilitiesReducer: { isConnected: plan.isConnected },
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [mission] },
    MissionSelectionReducer: { currentMissionId: id },
    MissionResultsReducer: {
      missionResults: [buildMissionResult({ id, dirty: plan.unsentEdits.length > 0, editedFields: plan.unsentEdits })],
    },
    PlanMissionReducer: {
      editedFields: plan.edits,
      newMissionDetails: {
        ...newMissionDetails,
        missionId: typeof id === 'number' ? id : null,
        missionWorkflowVersionId: 1,
        missionDate: '2030-05-01',
        timeZone: 'UTC',
      },
      newMissionLocation: {
        ...newMissionLocation,
        featureCollection: [],
        centralCoordinate: { longitude: 174.8, latitude: -41.3 },
      },
    },
    AirspaceReducer: {
      airspaceJurisdiction: {
        airspaceCheckSupport: plan.support,
        authorisationSettingsList: [{ type, mobileAuthorisationUiMode: plan.mode, mobileAuthorisationUiUrl: PAGES }],
      } as AirspaceJurisdiction,
    },
  });
  const result = {
    jurisdiction: country,
    flightStatus: plan.flightStatus,
    automatedAuthorisationAvailable: true,
    availableAutomatedAuthorisationList: [type, 'AUS_ASA_FIMS'],
  } as AirspaceCheckResult;
  app.dispatch(updateAirspaceCheckResult(plan.isOutOfScope ? null : result, app.select(getPlannedCheck)));
  jest.useFakeTimers();
  const save = jest.fn();
  drawWith(app, <NewMissionAirspaceCheckFooter authorizationCheckCallback={save} />);
  return { ...app, asked, endSaving: (postedId?: number) => save.mock.calls[0][0](postedId) };
};

const rows = () =>
  screen
    .queryAllByRole('button')
    .map((row) => `${row.getAttribute('aria-label')}${row.getAttribute('aria-disabled') ? ' (off)' : ''}`);
const pressAuthorisation = () => fireEvent.click(screen.getByRole('button', { name: /^Authori/ }));
const wait = (seconds: number) => act(() => pass(seconds));
const comeBack = () =>
  act(() => {
    for (const event of ['pagehide', 'pageshow']) window.dispatchEvent(new Event(event));
  });

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test.each<[Partial<typeof PLAN>, string[]]>([
  [{}, ['Airspace Check, Pass', 'Authorisation, Valid']],
  [{ id: 'unsent' }, ['Airspace Check, Pass', 'Authorisation, Available']],
  [{ edits: ['crewNotes'] }, ['Airspace Check, Pass', 'Authorisation, Valid']],
  [{ edits: ['location'] }, ['Airspace Check, Pass', 'Authorisation, Available']],
  [{ unsentEdits: ['missionDate'] }, ['Airspace Check, Pass', 'Authorisation, Available']],
  [{ authorisations: [] }, ['Airspace Check, Pass', 'Authorisation, NONE']],
  [{ authorisations: [null, { validity: 'PENDING' }] }, ['Airspace Check, Pass', 'Authorisation, Pending']],
  [{ flightStatus: 'CANNOT_FLY' }, ['Airspace Check, Block', 'Authorisation, Valid (off)']],
  [{ flightStatus: 'NA' }, ['Airspace Check, Not Available (off)', 'Authorisation, Valid (off)']],
  [{ country: 'AUS', workflowCountry: 'AUS' }, ['Airspace Check, Pass']],
  [{ isOutOfScope: true, workflowCountry: 'AUS' }, ['Airspace Check, Not Available (off)']],
  [USA, ['Authorization, Valid']],
  [{ ...USA, workflowCountry: 'NZL' }, []],
  [{ support: 'NONE' }, []],
])('the plan %j has the rows %j', async (plan, expected) => {
  await show(plan);
  expect(rows()).toEqual(expected);
});

test.each([
  ['AIRSPACE_CHECK', ['Airspace Check, Pass'], true],
  ['AUTHORISATION_CHECK', [], true],
  ['NONE', [], false],
])('offline with the support %s, the rows are %j; "Offline" is shown: %s', async (support, shown, saysSo) => {
  await show({ support, workflowCountry: 'AUS', isConnected: false });
  expect([rows(), screen.queryByText('Offline') !== null]).toEqual([shown, saysSo]);
});

test.each([
  ['EMBEDDED', 812, [{ url: `${PAGES}/airspace-authorisation/812`, missionId: 812 }]],
  ['EMBEDDED', 'unsent', [{ url: `${PAGES}/airspace-authorisation/900`, missionId: 900 }]],
  ['EXTERNAL', 812, [`${PAGES}/airspace-authorisation/812`]],
  ['NONE', 812, []],
])('%s pages of the draft %s open only once it is saved', async (mode, id, opened) => {
  const { asked, endSaving } = await show({ mode, id });
  pressAuthorisation();
  expect(asked).toEqual([]);
  endSaving(900);
  expect(asked).toEqual(opened);
});

test('a save that ends after the form was left opens nothing', async () => {
  const { asked, endSaving } = await show();
  pressAuthorisation();
  standOn('home');
  endSaving();
  expect(asked).toEqual([]);
});

test('the saving overlay disappears when the user returns to the app', async () => {
  const { dispatch } = await show(USA);
  act(() => void dispatch(startMissionResultsIsDraftSyncingInMissionPlanning()));
  expect(screen.getByText('Checking Airspace Authorization...')).toBeTruthy();
  comeBack();
  expect(screen.queryByText(/^Checking/)).toBeNull();
});

test("a jurisdiction's own checker is asked on each return to the form, and its newest answer counts", async () => {
  const server = startFakeServer({ 'POST /mobileapi/airspace/token': { accessToken: 't' }, [SUMMARY]: refusal(500) });
  const { asked } = await show({ airspaceCheckerUrl: `${PAGES}/checker` });
  await wait(0.3);
  expect(rows()[1]).toBe('Authorisation, Fetch Failed');

  server.on(SUMMARY, after(5000, { validity: 'PENDING' }));
  comeBack();
  await wait(0.4);
  expect([asked, server.asked(SUMMARY).length]).toEqual([['refresh'], 1]);
  await wait(0.1);
  await wait(0.3);
  expect(rows()[1]).toBe('Authorisation, Loading...');

  server.on(SUMMARY, { validity: 'TERMINATED' });
  comeBack();
  await wait(0.5);
  await wait(5);
  expect(rows()[1]).toBe('Authorisation, Terminated');

  standOn('aerowyndWeb');
  comeBack();
  await wait(1);
  expect([asked.length, server.asked(SUMMARY).length]).toEqual([2, 3]);
});

test("a jurisdiction's own checker is asked again once the office has changed the mission", async () => {
  const server = startFakeServer({
    'POST /mobileapi/airspace/token': { accessToken: 't' },
    [SUMMARY]: { validity: 'VALID' },
  });
  const { dispatch, select } = await show({ airspaceCheckerUrl: `${PAGES}/checker` });
  await wait(0.3);
  expect(rows()[1]).toBe('Authorisation, Valid');

  server.on(SUMMARY, { validity: 'INVALID' });
  const mission = select(getCurrentMission) as DisplayableMission;
  act(() => void dispatch(updateSingleMission({ ...mission, modificationTime: '2030-04-01T00:00:00Z' })));
  await wait(0.3);
  expect(rows()[1]).toBe('Authorisation, Invalid');
});
