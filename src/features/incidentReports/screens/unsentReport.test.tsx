import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { selectMission } from '@/features/missions/actions/list';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { alerts } from '@/platform/alerts';
import { files } from '@/platform/files';
import { buildMission, buildMissionResult, buildSortie, DEVICE_ID, minute } from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { OnPhone, pressAndSettle } from '@/testing/screens';
import { endApp, signedIn, startApp } from '@/testing/startApp';
import { UnsentReportButton } from '../components/UnsentReportButton';
import { incidentReportsRoot } from '../sagas/root';
import { getNewIncidentReport } from '../selectors';
import { Impacts, type IncidentReport, initialIncidentReportState } from '../types';
import { IncidentDetailView } from './IncidentDetailView';
import { IncidentInvolvementView } from './IncidentInvolvementView';
import { IncidentObservationView } from './IncidentObservationView';
import { IncidentReportView } from './IncidentReportView';

const mockNavigate = jest.fn();
jest.mock('@/navigation/service/navigation', () => ({
  ...jest.requireActual('@/navigation/service/navigation'),
  navigate: (name: string) => mockNavigate(name),
  goBack: () => mockNavigate('back'),
}));
jest.mock('@/navigation/service/hooks', () => ({ useBackButton: () => {} }));

const PHOTO = 'file:///cache/gull.jpg';
const UNSENT: IncidentReport['body'] = {
  impacts: Impacts.RPA_PAYLOAD_LOST,
  report: 'A gull',
  missionId: 1,
  pilotId: 7,
  rpaId: 41,
  incidentTime: minute(1),
  photos: [{ uri: PHOTO }],
};

/** Opens a screen while mission 1 has a report that could not be sent, and whose flight has been corrected since. */
const open = async (Screen: React.ComponentType, currentMissionId: number, answer?: string, body = UNSENT) => {
  mockNavigate.mockClear();
  const server = startFakeServer({
    'POST /mobileapi/user/incidentReports/new': { id: 100 },
    'POST /mobileapi/user/incidentReports/*/attachments': { id: 9 },
  });
  const show = jest.spyOn(alerts, 'show').mockImplementation(async (_title, _message, buttons) => {
    buttons?.find(({ text }) => text === answer)?.onPress?.();
    return null;
  });
  const { store, select, dispatch } = await startApp([incidentReportsRoot], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [buildMission()] },
    MissionResultsReducer: {
      missionResults: [buildMissionResult({ sorties: [buildSortie({ startTime: minute(2) })] })],
    },
    MissionSelectionReducer: { currentMissionId },
    IncidentReportReducer: {
      ...initialIncidentReportState,
      newIncidentReport: { id: null, body },
      begunIn: { missionId: 1 },
    },
  });
  await files.makeFolder('/cache');
  await files.writeText(PHOTO, 'gull');
  const draw = () =>
    render(
      <OnPhone store={store}>
        <Screen />
      </OnPhone>,
    );
  draw();
  return { server, show, draw, dispatch, held: () => select(getNewIncidentReport).body };
};

afterEach(async () => {
  jest.restoreAllMocks();
  await endApp();
});

const EMPTY = initialIncidentReportState.newIncidentReport.body;

test.each([
  ['Cancel', UNSENT, [], 0],
  ['Send It', EMPTY, [UNSENT, 'gull'], 0],
  ['Discard It', EMPTY, [], 1],
])(
  "before a report for another mission, the user is asked about the unsent one: '%s'",
  async (answer, left, sent, starts) => {
    const { server, show, held } = await open(IncidentReportView, 2, answer);
    await pressAndSettle('Start an Incident Report');
    expect(show.mock.calls[0]?.[1]).toContain('Bridge inspection');
    await waitFor(() => expect(held()).toEqual(left));
    expect(server.calls.map(({ body }) => body)).toEqual(sent);
    expect(mockNavigate).toHaveBeenCalledTimes(starts);
    if (starts) await waitFor(async () => expect(await files.exists(PHOTO)).toBe(false));
  },
);

test('an unsent report can be sent even if its mission gets its server id while the user is being asked', async () => {
  const { server, show, dispatch } = await open(IncidentReportView, 2, undefined, { ...UNSENT, missionId: 'offline' });
  await pressAndSettle('Start an Incident Report');
  act(() => void dispatch(updatePostedOfflineMissionCandidate('offline', buildMission({ id: 7 }), DEVICE_ID)));
  act(() => show.mock.lastCall?.[2]?.find(({ text }) => text === 'Send It')?.onPress?.());
  await waitFor(() => expect(server.calls[0]?.body).toEqual({ ...UNSENT, missionId: 7 }));
});

const PHOTOGRAPHED = { ...EMPTY, photos: UNSENT.photos };
const DESCRIBED = { ...EMPTY, report: 'A gull' };

test.each([
  [2, 'Cancel', PHOTOGRAPHED, PHOTOGRAPHED, 1, 0],
  [2, 'Discard It', PHOTOGRAPHED, EMPTY, 1, 1],
  [2, 'Discard It', DESCRIBED, EMPTY, 1, 1],
  [1, undefined, PHOTOGRAPHED, PHOTOGRAPHED, 0, 1],
])(
  'a report of mission %j contains nothing of an unfinished report of another mission; the answer is %j',
  async (missionId, answer, left, kept, questions, starts) => {
    const { show, held } = await open(IncidentReportView, missionId, answer, left);
    await pressAndSettle('Start an Incident Report');
    expect(held()).toEqual(kept);
    expect([show, mockNavigate].map(({ mock }) => mock.calls.length)).toEqual([questions, starts]);
  },
);

test.each([
  ['submitted', 1, UNSENT, 1],
  ['begun', 1, PHOTOGRAPHED, 1],
  ['not begun', 1, EMPTY, 0],
  ['begun for another mission', 2, PHOTOGRAPHED, 0],
])('whether there is a button to finish a report that was %s', async (_, missionId, left, buttons) => {
  await open(UnsentReportButton, missionId, undefined, left);
  expect(screen.queryAllByText('Finish Unsent Incident Report')).toHaveLength(buttons);
});

test.each([
  ['submitted', UNSENT, 2],
  ['begun', PHOTOGRAPHED, null],
])('a report that was %s can be finished in the backup of its mission', async (_, left, missionId) => {
  const { show, held, dispatch } = await open(IncidentReportView, 1, undefined, left);
  act(() => {
    dispatch(updateFlightLogOnBackup(2, 1));
    dispatch(selectMission(2));
  });
  await pressAndSettle('Start an Incident Report');
  expect([show.mock.calls, mockNavigate.mock.calls]).toEqual([[], [['incidentReportProcess']]]);
  expect(held()).toEqual({ ...left, missionId });
});

test('marked impacts are kept for their mission without "NEXT", and discarded only after a question', async () => {
  const Both = () => (
    <>
      <IncidentObservationView />
      <IncidentReportView />
    </>
  );
  const { draw, dispatch, show } = await open(Both, 1, 'Discard It', EMPTY);
  const marked = () => screen.queryAllByRole('checkbox', { checked: true }).map(({ textContent }) => textContent);
  const names = ['Minor Injury to Person', 'Consequential Loss'];
  for (const name of names) fireEvent.click(screen.getByRole('checkbox', { name }));
  cleanup();
  draw();
  expect(marked()).toEqual(names);

  act(() => void dispatch(selectMission(2)));
  expect(marked()).toEqual([]);
  await pressAndSettle('Start an Incident Report');
  expect(show).toHaveBeenCalledTimes(1);
  act(() => void dispatch(selectMission(1)));
  expect(marked()).toEqual([]);
});

test.each([
  ['was left for a while', true, false],
  ['was open all the time', false, false],
  ['was opened before others began a new flight', true, true],
])(
  'a report that %s belongs to the flight after which it was begun, even if that has a new number',
  async (_, isLeft, isLate) => {
    const Both = () => (
      <>
        <IncidentObservationView />
        <IncidentInvolvementView />
      </>
    );
    const { held, dispatch, draw } = await open(Both, 1, undefined, EMPTY);
    const theirs = buildSortie({ number: 1, id: 9, startTime: minute(4) });
    const ours = buildSortie({ number: 2, unsavedId: 'own', startTime: minute(2), takeOff: 'unsent' });
    const last = buildSortie({ number: 3, id: 10, startTime: minute(6) });
    const flyOn = () =>
      act(() => void dispatch(updateMissionResult(buildMissionResult({ sorties: [theirs, ours, last] }))));
    if (isLate) flyOn();
    fireEvent.click(screen.getByRole('checkbox', { name: 'Consequential Loss' }));
    await pressAndSettle('NEXT');
    if (isLeft) cleanup();
    flyOn();
    if (isLeft) draw();
    await pressAndSettle('Submit an Incident Report');
    expect(held()).toMatchObject({ incidentTime: minute(2) });
  },
);

test('the description is still there when the user goes back and returns', async () => {
  const { draw } = await open(IncidentDetailView, 1, undefined, EMPTY);
  fireEvent.change(screen.getByLabelText('What happened?'), { target: { value: 'A kite' } });
  await pressAndSettle('BACK');
  cleanup();
  draw();
  screen.getByDisplayValue('A kite');
});

test.each([
  ['Cancel', UNSENT.photos],
  ['Yes', []],
])('"Back" deletes the photos only after a "Yes": %s', async (answer, photos) => {
  const { held } = await open(IncidentDetailView, 1, answer);
  await pressAndSettle('Take Photos');
  await pressAndSettle('Back');
  expect(held().photos).toEqual(photos);
});

test('in its own mission, an unsent report is continued without a question', async () => {
  const { show } = await open(IncidentReportView, 1);
  await pressAndSettle('Start an Incident Report');
  expect([show.mock.calls, mockNavigate.mock.calls]).toEqual([[], [['incidentReportProcess']]]);
});

test('an unsent report keeps its time even if no flight begins at that time any more', async () => {
  const { server, held } = await open(IncidentInvolvementView, 1);
  await pressAndSettle('Submit an Incident Report');
  await waitFor(() => expect(held()).toEqual(EMPTY));
  expect(server.calls[0]?.body).toEqual(UNSENT);
});
