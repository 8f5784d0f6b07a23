import { act, fireEvent, screen } from '@testing-library/react';
import { useSelector } from 'react-redux';
import { takeLatest } from 'typed-redux-saga';
import { checkDeviceConnection } from '@/features/device/actions';
import { postUserGenericCredentials } from '@/features/login/actions';
import { doPostUserGenericCredentials } from '@/features/login/sagas/user/doPostUserGenericCredentials';
import type { AuthenticatedUser } from '@/features/login/types';
import { fetchMissionAdditionalNotams } from '@/features/missions/actions/list';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { type DisplayableMission, type MissionLocation, MissionStatus } from '@/features/missions/types';
import { buildMission } from '@/testing/builders';
import { refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { changeMissionNotam } from '../actions';
import { doFetchMissionAdditionalNotams } from '../sagas/doFetchMissionAdditionalNotams';
import { missionNotamsRoot } from '../sagas/root';
import type { MissionNotam } from '../types';
import { MissionNotamsSection } from './MissionNotamsSection';

const NOTAMS = '/mobileapi/user/missions/1/notams';
const LOGIN = 'POST /mobileapi/user/credentials';
const NO_LOGIN = refusal(400, '', { code: 'NOT_SETUP', integration: 'ASA' });
const runway: MissionNotam = {
  id: 'A1',
  location: 'YBBB',
  fir: 'YBBB',
  entity: 'MR',
  completeMessage: 'RWY 01 CLSD',
  position: { type: 'Point', coordinates: [DAM[0], DAM[1] + 0.1] },
};
const location = { airspaceJurisdiction: { id: 1 }, features: [{ geometry: squareAround(DAM) }] } as MissionLocation;

function* watch() {
  yield* takeLatest(fetchMissionAdditionalNotams, doFetchMissionAdditionalNotams);
  yield* takeLatest(postUserGenericCredentials, doPostUserGenericCredentials);
}

const Host = () => <MissionNotamsSection mission={useSelector(getCurrentMission)} themeColor="#000" notamsEnabled />;

const start = async (mission: Partial<DisplayableMission> = {}, available = true) => {
  const server = startFakeServer({ [`GET ${NOTAMS}`]: [runway], [LOGIN]: {} });
  const activeJurisdictions = [{ id: 1, notamAccess: { available, integration: 'ASA', credentialsConfigured: true } }];
  const app = await startApp([missionNotamsRoot, watch], {
    ...signedIn,
    AuthReducer: { user: { ...signedIn.AuthReducer.user, activeJurisdictions } as AuthenticatedUser },
    MissionListReducer: {
      missionList: [buildMission({ location, ...mission })],
      additionalDataMissionList: [{ id: 1 }],
    },
    MissionSelectionReducer: { currentMissionId: 1 },
  });
  jest.useFakeTimers();
  drawWith(app, <Host />);
  return { ...app, server, connect: (isOnline: boolean) => act(() => app.dispatch(checkDeviceConnection(isOnline))) };
};

const wait = (seconds = 1) => act(() => pass(seconds));
const press = (name: string | RegExp) => {
  fireEvent.click(screen.getByRole('button', { name }));
  return wait();
};
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });
const search = async () => {
  await press('Search');
  type('Search Aerodrome Code', 'ybbb');
  await wait();
};
const logIn = () => {
  type('Username', 'ada');
  type('Password', 'secret');
  return press('Login');
};

afterEach(() => jest.useRealTimers());

test('a search without a login asks for it until it is accepted, then runs again', async () => {
  const { server, connect } = await start();
  server.on(`GET ${NOTAMS}`, NO_LOGIN, 1).on(LOGIN, refusal(400), 1);
  await search();
  await logIn();
  screen.getByText("That username or password wasn't accepted. Check them and try again.");
  screen.getByDisplayValue('secret');

  connect(false);
  await press('Login');
  screen.getByText("Couldn't save your login. Check your connection and try again.");

  connect(true);
  await press('Login');
  screen.getByText('Airservices Australia login saved. Checking it with a search…');
  screen.getByText('A1 YBBBMR RUNWAY');
  screen.getByText('6.00nm 180°');
  expect(server.asked()).toEqual([`GET ${NOTAMS}`, LOGIN, LOGIN, `GET ${NOTAMS}`]);
  expect(server.calls[3]?.query.get('location')).toBe('YBBB');
});

test('a search that is not answered says so, and runs again when the connection returns', async () => {
  const { server, connect } = await start();
  server.on(`GET ${NOTAMS}`, silence, 1);
  await search();
  await wait(60);
  screen.getByText('Server Error');
  connect(false);
  screen.getByText('No connection');
  connect(true);
  await wait();
  await press(/RUNWAY/);
  screen.getByText('RWY 01 CLSD');
  await press('Done');
  screen.getByDisplayValue('YBBB');
});

test.each([
  ['No NOTAMs for YBBB', []],
  ['Check the code: a wrong one has none.', []],
  ['Server Error', refusal(500)],
  ['Invalid Aerodrome Code', refusal(422, '', { fields: { location: { code: 'Invalid' } } })],
])('a search that finds nothing says why: %s', async (text, reply) => {
  const { server } = await start();
  server.on(`GET ${NOTAMS}`, reply);
  await search();
  screen.getByText(text);
});

test('each change that fails without a login opens the login form once', async () => {
  const { server, dispatch } = await start({ notams: [runway] });
  server.on(`DELETE ${NOTAMS}`, NO_LOGIN);
  for (const _ of ['first', 'again']) {
    act(() => dispatch(changeMissionNotam(1, 'remove', runway)));
    await wait();
    screen.getByLabelText('Username');
    await press('Close');
    expect(screen.queryByLabelText('Username')).toBeNull();
  }
  screen.getByText('Airservices Australia login missing or not working. Log in, then try again.');
});

test.each([
  ['a mission that has ended', { status: MissionStatus.COMPLETED }, true, /This mission can no longer be changed/],
  ['a user without access', {}, false, /^NOTAMA1/],
])('%s shows its NOTAMs and lets none be removed', async (_, mission, available, text) => {
  await start({ notams: [runway], ...mission }, available);
  expect(document.body.textContent).toMatch(text);
  screen.getByText('A1 YBBBMR RUNWAY');
  expect(screen.queryByRole('button', { name: /Remove/ })).toBeNull();
});
