import { getMissionResultsMissionSyncing } from '@/features/asyncState/selectors';
import { getIsDocumentationUpToDate } from '@/features/documentation/selectors';
import type { ServerDocumentation } from '@/features/documentation/types';
import { getWorkUnderWay } from '@/features/home/selectors/body';
import { logoutUser } from '@/features/login/actions';
import { changeOrganisation, selectMission, showMissionDetails } from '@/features/missions/actions/list';
import { getCurrentMissionBatterySets } from '@/features/missions/selectors/currentMission';
import { getCurrentMission, getIsForInstantMission, getSelectedOrg } from '@/features/missions/selectors/list';
import { type DisplayableMission, type MissionResult, MissionStatus, MissionType } from '@/features/missions/types';
import { updateOrgBatterySets } from '@/features/organisations/actions';
import { Permissions } from '@/features/organisations/types';
import type { BatterySet } from '@/features/planMission/types';
import { updateIsAutoSync } from '@/features/settings/actions';
import { SortieStatus } from '@/features/sortie/types';
import * as navigation from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import { buildDeviceEntry, buildMission, buildMissionResult, buildOrganisation, buildSortie } from '@/testing/builders';
import { after, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { MISSION } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { DOCUMENTATION } from '@/testing/replay/backups';
import { signedIn, startApp } from '@/testing/startApp';
import { fetchBatterySets } from '../actions/screen';
import { missionDetailsRoot } from './root';

jest.mock('@/navigation/service/navigation', () => ({
  ...jest.requireActual('@/navigation/service/navigation'),
  navigate: jest.fn(),
  getCurrentRoute: jest.fn(),
}));
const navigate = jest.mocked(navigation.navigate);
const alert = jest.spyOn(alerts, 'show').mockImplementation();
const documentation = { missionId: 1, missionRequiredDocumentation: {} } as ServerDocumentation;

type Given = {
  isOffline?: boolean;
  isManual?: boolean;
  isStored?: boolean;
  mission?: Partial<DisplayableMission>;
  result?: Partial<MissionResult>;
  others?: MissionResult[];
  hasInstantWorkflow?: boolean;
  answers?: Parameters<typeof startFakeServer>[0];
};

const start = async ({
  isOffline,
  isManual,
  isStored,
  hasInstantWorkflow = false,
  answers,
  others = [],
  ...given
}: Given) => {
  jest.clearAllMocks();
  const mission = buildMission(given.mission);
  const server = startFakeServer({ [MISSION]: mission, [DOCUMENTATION]: documentation, ...answers });
  const { settings, permissions } = buildOrganisation();
  const organisation = buildOrganisation({
    permissions: [...permissions, Permissions.MISSION_INSTANT_MISSION],
    settings: settings && { ...settings, instantMissionWorkflowId: 3, instantMissionWorkflowValid: hasInstantWorkflow },
  });
  const phone = await startApp([missionDetailsRoot], {
    ...signedIn,
    NativeCapabilitiesReducer: { ...signedIn.NativeCapabilitiesReducer, isConnected: !isOffline },
    MissionListReducer: {
      organisationList: [organisation],
      orgSelected: 6,
      missionList: [mission, ...others.map(({ id }) => buildMission({ id }))],
    },
    MissionResultsReducer: {
      missionResults: [buildMissionResult({ status: mission.status, ...given.result }), ...others],
    },
    ServerDocumentationReducer: { serverDocumentation: isStored ? { 1: documentation } : {} },
  });
  if (isManual) phone.dispatch(updateIsAutoSync(false));
  jest.useFakeTimers();
  phone.dispatch(showMissionDetails(1, 5));
  return { ...phone, server };
};

afterEach(() => {
  jest.useRealTimers();
});

const failing = { [DOCUMENTATION]: refusal(500) };

test.each<[string, Given, string[]]>([
  ['online', {}, ['1', '1/documentation']],
  ['offline with its documentation', { isOffline: true, isStored: true }, []],
  [
    'with its documentation when the download fails',
    { isStored: true, answers: failing },
    ['1/documentation', '1', '1/documentation'],
  ],
  ['when its sync fails', { answers: { [MISSION]: refusal(500) } }, ['1', '1/documentation']],
  ['without automatic sync', { isManual: true, isStored: true }, []],
  ['without automatic sync, once its documentation is there', { isManual: true }, ['1/documentation']],
  [
    'as a standard one without a workflow for instant missions',
    { mission: { type: MissionType.INSTANT_MISSION } },
    ['1', '1/documentation'],
  ],
])('a mission opens %s', async (_, given, asked) => {
  const { server, select } = await start(given);
  await pass(1);
  expect(server.asked().map((name) => name.split('missions/')[1])).toEqual(asked);
  expect(navigate.mock.calls).toEqual([['missionDetail', { missionId: 1 }]]);
  expect([select(getSelectedOrg), select(getMissionResultsMissionSyncing)]).toEqual([5, false]);
  expect(alert).not.toHaveBeenCalled();
});

test.each<[string, Given]>([
  ['Mission Documentation Not Available', { isOffline: true }],
  ['Mission Documentation Download Failed', { answers: failing }],
  ['Mission Documentation Download Failed', { answers: failing, isManual: true }],
  ['Mission Documentation Download Timeout', { answers: { [DOCUMENTATION]: silence } }],
  ['Mission Status Has Changed', { mission: { status: MissionStatus.DRAFT } }],
])('a mission stays closed: %s', async (title, given) => {
  const { select } = await start(given);
  await pass(61);
  expect(alert.mock.calls).toEqual([[title, expect.any(String)]]);
  expect(navigate).not.toHaveBeenCalled();
  expect(select(getMissionResultsMissionSyncing)).toBe(false);
});

test.each([MissionStatus.READY_TO_FLY, MissionStatus.FLYING])(
  'a mission that lies on the phone opens without the server, and shuts nothing behind it: %s',
  async (status) => {
    const { select } = await start({ result: { status }, isStored: true, answers: { [MISSION]: silence } });
    expect(navigate.mock.calls).toEqual([['missionDetail', { missionId: 1 }]]);
    expect([select(getWorkUnderWay), select(getSelectedOrg)]).toEqual([undefined, 5]);
  },
);

test('changes by the office arrive in the open mission, with the forms that are now required', async () => {
  const changed = buildMission({ name: 'Pier inspection', modificationTime: '2026-12-02T00:00:00Z' });
  const { select, server } = await start({ isStored: true, answers: { [MISSION]: after(2000, changed) } });
  expect(navigate).toHaveBeenCalledTimes(1);
  await pass(3);
  expect(server.asked().map((name) => name.split('missions/')[1])).toEqual(['1/documentation', '1', '1/documentation']);
  expect(select(getCurrentMission)?.name).toBe('Pier inspection');
  expect(select((state) => getIsDocumentationUpToDate(state, 1))).toBe(true);
  expect(navigate).toHaveBeenCalledTimes(1);
});

test.each([
  [SortieStatus.STARTED, 1],
  [SortieStatus.COMPLETED, 0],
])('an instant mission continues from the merged copy, unless it is in the air: %s', async (status, opened) => {
  const mission = { type: MissionType.INSTANT_MISSION };
  const result: Partial<MissionResult> = {
    status: MissionStatus.FLYING,
    sorties: [buildSortie({ status })],
    localPrimaryDeviceInfo: { ...buildDeviceEntry(), status: 'SYNCED' },
  };
  const answers = { [MISSION]: after(2000, buildMission(mission)) };
  await start({ mission, result, isStored: true, hasInstantWorkflow: true, answers });
  await pass(1);
  expect(navigate).toHaveBeenCalledTimes(opened);
  await pass(2);
  expect(navigate.mock.calls).toEqual([['home']]);
});

test('an instant mission does not open while a planned mission is being flown on this device', async () => {
  const mission = { type: MissionType.INSTANT_MISSION };
  const flown = buildMissionResult({
    id: 2,
    status: MissionStatus.DONE_FLYING,
    localPrimaryDeviceInfo: { ...buildDeviceEntry(), status: 'SYNCED' },
  });
  await start({ mission, isStored: true, hasInstantWorkflow: true, others: [flown] });
  await pass(1);
  expect([navigate.mock.calls, alert.mock.lastCall?.[0]]).toEqual([[], 'Please complete flying mission!']);
});

test('an instant mission waits for its sync, but not for forms that are already on the phone', async () => {
  const mission = { type: MissionType.INSTANT_MISSION };
  await start({ mission, isStored: true, hasInstantWorkflow: true, answers: { [DOCUMENTATION]: silence } });
  await pass(1);
  expect(navigate.mock.calls).toEqual([['home']]);
});

test('a mission that the server does not know yet opens under its own organisation', async () => {
  const { dispatch, select } = await start({ isOffline: true });
  dispatch(changeOrganisation(6, 5));
  dispatch(showMissionDetails('local', 5));
  await pass(1);
  expect([navigate.mock.calls, select(getSelectedOrg)]).toEqual([[['missionDetail']], 5]);
});

test('the backup of an instant mission opens on the home screen, even if it only has to be ended', async () => {
  const mission = { type: MissionType.ORVANE_BACKUP, originalMissionType: MissionType.INSTANT_MISSION };
  const claim = { ...buildDeviceEntry(), status: 'SYNCED' as const };
  const result = { status: MissionStatus.DONE_FLYING, localPrimaryDeviceInfo: claim };
  const { select } = await start({ mission, result, hasInstantWorkflow: true });
  await pass(1);
  expect([navigate.mock.calls, select(getIsForInstantMission)]).toEqual([[['home']], true]);
});

test.each([
  ['a logout', logoutUser(), []],
  ['a change of organisation', changeOrganisation(6, 5), []],
  ['the opening of another mission', showMissionDetails('local', 5), [['missionDetail']]],
])('a mission that is slow to open is no longer opened after %s', async (_, action, opened) => {
  const { dispatch } = await start({ answers: { [DOCUMENTATION]: after(2000, documentation) } });
  await pass(1);
  dispatch(action);
  await pass(3);
  expect(navigate.mock.calls).toEqual(opened);
});

test('a mission that is slow to open does not replace a screen that was opened since', async () => {
  await start({ answers: { [DOCUMENTATION]: after(2000, documentation) } });
  jest.mocked(navigation.getCurrentRoute).mockReturnValueOnce({ key: 'settings-1', name: 'settings' });
  await pass(3);
  expect(navigate).not.toHaveBeenCalled();
});

test('battery sets that arrive after a mission was opened can be chosen in it', async () => {
  const { dispatch, select } = await start({});
  dispatch(selectMission(1));
  dispatch(fetchBatterySets(1));
  expect(select(getCurrentMissionBatterySets)).toEqual([]);
  dispatch(updateOrgBatterySets(5, [{ id: 41, isDummy: false } as BatterySet]));
  expect(select(getCurrentMissionBatterySets)).toMatchObject([{ id: 41 }]);
});
