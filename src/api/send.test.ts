import 'fake-indexeddb/auto';
import { runSaga } from 'redux-saga';
import { deleteAuthTokens, setAccessToken } from '@/core/tokens';
import { crashReporter } from '@/platform/crashReporter';
import { callServer } from '@/store/sagas/callServer';
import { fetchAuthenticatedUser } from './authentication';
import { apiClient } from './client';
import { getRequestHeaders, type RequestHeaders } from './headers';
import { send, sendList } from './send';

afterEach(() => jest.restoreAllMocks());

/** A server that takes the request and never answers; `signals` tells whether it was told to stop. */
const silent = () => {
  const signals: AbortSignal[] = [];
  const wait = (signal: AbortSignal) =>
    new Promise<never>((_, reject) => {
      signals.push(signal);
      signal.addEventListener('abort', () => reject(signal.reason));
    });
  apiClient.defaults.adapter = ({ signal }) => wait(signal as AbortSignal);
  jest.spyOn(global, 'fetch').mockImplementation((_, options) => wait(options?.signal as AbortSignal));
  return signals;
};

it.each([
  ['REST', (headers: RequestHeaders) => send('upload', { method: 'PUT', url: '/late', headers })],
  ['GraphQL', fetchAuthenticatedUser],
])('aborts a %s call that takes too long, and does not report that', async (_, request) => {
  const capture = jest.spyOn(crashReporter, 'captureException');
  await setAccessToken('token');
  const signals = silent();
  const headers = await getRequestHeaders();
  const saga = runSaga({ onError: () => {} }, () => callServer<unknown>(() => request(headers), { limit: 50 }));
  await expect(saga.toPromise()).rejects.toThrow('timeout');
  expect(signals.map(({ aborted }) => aborted)).toEqual([true]);
  expect(capture).not.toHaveBeenCalled();
});

it.each([
  [
    'a web page',
    '\n<!DOCTYPE html><html><p>Back soon</p></html>',
    () => send('upload', { method: 'PUT', url: '/mission' }),
  ],
  ['a redirection', '<meta http-equiv="refresh" content="0; url=/login">', () => send('cancel', { url: '/mission' })],
  ['a record', { message: 'Back soon' }, () => sendList('fetch', { url: '/missions' })],
  ['a list of nothing', [null], () => sendList('fetch', { url: '/missions' })],
])('does not take %s for the reply of the platform', async (_, data, ask) => {
  apiClient.defaults.adapter = async (config) => ({ data, status: 200, statusText: 'OK', headers: {}, config });
  await expect(ask()).rejects.toMatchObject({ type: 'request' });
});

it('sends a query only while somebody is signed in', async () => {
  const user = {
    __typename: 'CurrentUser',
    id: 7,
    firstName: 'Ada',
    lastName: 'Wing',
    email: 'ada@example.com',
    phoneNumber: null,
    personalOrganisationId: 1,
    defaultOrganisationId: 1,
    activeJurisdictions: [],
  };
  const asked = jest
    .spyOn(global, 'fetch')
    .mockImplementation(async () => Response.json({ data: { findCurrentUser: user } }));
  await setAccessToken('token');
  expect(await fetchAuthenticatedUser(await getRequestHeaders())).toEqual(user);
  expect(asked.mock.calls[0]).toMatchObject([
    expect.stringMatching(/\/graphql$/),
    { headers: { authorization: 'Bearer token' } },
  ]);
  await deleteAuthTokens();
  await expect(fetchAuthenticatedUser(await getRequestHeaders())).rejects.toThrow('no access token');
  expect(asked).toHaveBeenCalledTimes(1);
});
