import axios, { AxiosError, AxiosHeaders, type InternalAxiosRequestConfig } from 'axios';
import { delay } from 'es-toolkit';
import { runSaga } from 'redux-saga';
import { app } from '@/core/app';
import { BASE_URL } from '@/core/config';
import { ApiError, convertFileTransferError } from '@/core/errors';
import {
  deleteAuthTokens,
  getAccessToken,
  getRefreshToken,
  replaceAuthTokens,
  setAccessToken,
  setRefreshToken,
} from '@/core/tokens';
import { navToInteractionView, setOnVerify, updateAuthentications } from '@/features/login/actions';
import { appState } from '@/platform/appState';
import { oidc } from '@/platform/oidc';
import { secureStorage } from '@/platform/secureStorage';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { refreshAndStoreAccessTokens } from './authentication';
import { apiClient, registersClient } from './client';
import { getRequestHeaders, type RequestHeaders } from './headers';
import { convertQueryFailure } from './queryFailure';
import { registersApi } from './registers';
import { withRenewal } from './renewal';
import { send, sendList } from './send';

const expiry = '2026-12-26T12:00:00Z';
const url = `${BASE_URL}/mobileapi/user/missions`;

/** Functions that run while the next requests are under way, one for each. */
let meanwhile: (undefined | (() => Promise<unknown>))[] = [];

/** Plays the servers behind a client: answers with these statuses in turn, and keeps what was asked. */
const answer = (client: typeof apiClient, ...statuses: (number | 'no reply')[]) => {
  const asked: InternalAxiosRequestConfig[] = [];
  client.defaults.adapter = async (config) => {
    asked.push(config);
    await meanwhile.shift()?.();
    const status = statuses.shift() ?? 200;
    if (status === 'no reply') throw new AxiosError('Network Error', 'ERR_NETWORK', config, {});
    const response = { status, statusText: '', data: { status }, headers: {}, config };
    if (status === 200) return response;
    throw new AxiosError(`Request failed with status code ${status}`, undefined, config, {}, response);
  };
  return asked;
};

const bearers = (asked: InternalAxiosRequestConfig[]) => asked.map(({ headers }) => headers.get('Authorization'));

const dispatch = jest.fn((action) => action);
const refresh = jest.spyOn(oidc, 'refresh');
let renewed = 0;

beforeEach(async () => {
  app.dispatch = dispatch;
  dispatch.mockClear();
  renewed = 0;
  meanwhile = [];
  refresh.mockReset().mockImplementation(async () => {
    renewed += 1;
    const [accessToken, refreshToken] = [`access ${renewed}`, `refresh ${renewed}`];
    return { accessToken, refreshToken, idToken: '', accessTokenExpirationDate: expiry };
  });
  await setAccessToken('old');
  await setRefreshToken('first');
});

const get = async () => send('fetchMissions', { url, headers: await getRequestHeaders() });

it('renews a refused access token once and sends the same request again', async () => {
  const asked = answer(apiClient, 401);
  const body = { name: 'Crane', steps: [1, 2] };
  const headers = await getRequestHeaders();
  const reply = await send('postMission', { method: 'POST', url, params: { id: [1, 2] }, data: body, headers });

  expect(reply).toEqual({ status: 200 });
  expect(bearers(asked)).toEqual(['Bearer old', 'Bearer access 1']);
  expect(asked.map((config) => [config.method, apiClient.getUri(config), JSON.parse(config.data)])).toEqual(
    Array(2).fill(['post', `${url}?id=1&id=2`, body]),
  );
  expect(refresh.mock.calls.map(([, token]) => token)).toEqual(['first']);
  expect([await getAccessToken(), await getRefreshToken()]).toEqual(['access 1', 'refresh 1']);
  const authentications = { isAuthenticated: true, accessTokenExpirationDate: expiry };
  expect(dispatch.mock.calls).toEqual([[updateAuthentications(authentications)]]);
});

it('renews nothing in an app that the system has started for a message alone', async () => {
  jest.spyOn(appState, 'hasBeenInFront').mockReturnValueOnce(false);
  answer(apiClient, 401);
  await expect(get()).rejects.toThrow('before the app has been opened');
  expect(refresh).not.toHaveBeenCalled();
  expect(dispatch).not.toHaveBeenCalled();
});

it('gives up when the new token is refused too', async () => {
  const asked = answer(apiClient, 401, 401);
  await expect(get()).rejects.toMatchObject({ status: 401, type: 'response' });
  expect([asked.length, refresh.mock.calls.length]).toEqual([2, 1]);
  expect(dispatch).not.toHaveBeenCalledWith(navToInteractionView());
});

it('renews for each of two requests that are refused at the same time', async () => {
  const asked = answer(apiClient, 401, 401);
  await Promise.all([get(), get()]);
  expect(bearers(asked).sort()).toEqual(['Bearer access 1', 'Bearer access 2', 'Bearer old', 'Bearer old']);
});

it('sends each refresh token only once, because the sign-on server may refuse a second use', async () => {
  answer(apiClient, 401, 401);
  await Promise.all([get(), refreshAndStoreAccessTokens('first'), refreshAndStoreAccessTokens('first'), get()]);
  expect(refresh.mock.calls.map(([, token]) => token)).toEqual(['first', 'refresh 1', 'refresh 2']);
});

it('lets only one of the waiting requests use the refresh token after a renewal without an answer', async () => {
  const headers = await getRequestHeaders();
  jest.useFakeTimers();
  const renew = refresh.getMockImplementation() as typeof oidc.refresh;
  refresh.mockReturnValueOnce(new Promise(() => {}));
  refresh.mockImplementationOnce((...given) => delay(1000).then(() => renew(...given)));
  answer(apiClient, 401, 401, 401);
  for (const _ of [1, 2, 3]) send('fetchMissions', { url, headers }).catch(() => {});
  await jest.advanceTimersByTimeAsync(12_000);
  jest.useRealTimers();
  expect(refresh.mock.calls.map(([, token]) => token)).toEqual(['first', 'first', 'refresh 1']);
});

it.each([
  ['another host', 'https://checker.example/check', 401 as const],
  ['a host that only begins like the platform', `${BASE_URL}.evil.example/check`, 401 as const],
  ["another service on the platform's host", `${BASE_URL}/map/geocoding`, 401 as const],
  ['another failure', url, 500 as const],
  ['no reply', url, 'no reply' as const],
])('sends nothing again after %s', async (_, address, status) => {
  const asked = answer(apiClient, status);
  await expect(send('check', { url: address })).rejects.toBeInstanceOf(ApiError);
  expect([asked.length, refresh.mock.calls.length]).toEqual([1, 0]);
});

it('asks the user to sign in when the session cannot be renewed', async () => {
  const asked = answer(apiClient, 401);
  refresh.mockRejectedValue(Object.assign(new Error('Session not active'), { code: 'invalid_grant' }));
  await expect(get()).rejects.toMatchObject({ status: 401, message: 'Session not active' });
  expect(dispatch.mock.calls).toEqual([[navToInteractionView()]]);
  expect([asked.length, await getRefreshToken()]).toEqual([1, 'first']);
});

it.each(['Network error', 'The sign-in server answered with status 200'])(
  'does not call a session ended after "%s"',
  async (message) => {
    answer(apiClient, 401, 401);
    refresh.mockRejectedValueOnce(new Error(message));
    await expect(get()).rejects.toThrow(message);
    expect(dispatch).not.toHaveBeenCalled();
    expect(await get()).toEqual({ status: 200 });
  },
);

it('keeps the user signed out after a logout during a renewal', async () => {
  const asked = answer(apiClient, 401);
  const renew = refresh.getMockImplementation();
  refresh.mockImplementation(async (...given) => {
    await deleteAuthTokens();
    return renew?.(...given) as ReturnType<typeof oidc.refresh>;
  });
  await expect(get()).rejects.toThrow('Signed out');
  expect([await getAccessToken(), await getRefreshToken()]).toEqual([null, null]);
  expect(dispatch).not.toHaveBeenCalled();
  expect(asked).toHaveLength(1);
});

it('repeats the request although the renewed tokens cannot be stored', async () => {
  const asked = answer(apiClient, 401);
  jest.spyOn(secureStorage, 'set').mockRejectedValueOnce(new Error('The keychain is locked'));
  expect(await get()).toEqual({ status: 200 });
  expect(bearers(asked)).toEqual(['Bearer old', 'Bearer access 1']);
  expect(dispatch).not.toHaveBeenCalled();
});

/** The actions that follow when a saga ends with this failure. */
const reactionTo = async (failure: unknown) => {
  await runSaga({ dispatch }, handleErrorCode, failure).toPromise();
  return dispatch.mock.calls.map(([{ type }]) => type);
};
const failureOf = (call: Promise<unknown>) => call.then(() => 'no failure').catch((failure) => failure);

const benSignsIn = () => replaceAuthTokens({ accessToken: 'ben', refreshToken: 'refresh ben', idToken: '' });
const changePerson = () => deleteAuthTokens().then(benSignsIn);

const viaClient = (headers: RequestHeaders, address = url) => send('upload', { method: 'PUT', url: address, headers });
/** Sends the request without `apiClient`, as a file transfer does. */
const asFile = (headers: RequestHeaders, address = url) =>
  withRenewal(address, headers, async (given) => {
    const transport = axios.create({ adapter: apiClient.defaults.adapter });
    const { status, data } = await transport.put(address, null, { headers: given }).catch(({ response }) => response);
    if (status === 200) return data;
    throw await convertFileTransferError({ url: address, status, json: () => data, text: () => '' });
  });

describe.each([
  ['a call', viaClient],
  ['a file transfer', asFile],
])('%s that is refused', (_, upload) => {
  it('is repeated with a new token', async () => {
    const asked = answer(apiClient, 401);
    expect(await upload(await getRequestHeaders())).toEqual({ status: 200 });
    expect(bearers(asked)).toEqual(['Bearer old', 'Bearer access 1']);
  });

  it.each([
    ['a logout', deleteAuthTokens],
    ['a change of person', changePerson],
    ['a sign-in over the tokens that were left', benSignsIn],
  ])('after %s is neither repeated nor shown to the user', async (_, change) => {
    const asked = answer(apiClient, 401);
    meanwhile = [change];
    expect(await reactionTo(await failureOf(upload(await getRequestHeaders())))).toEqual([]);
    expect(bearers(asked)).toEqual(['Bearer old']);
    expect(refresh).not.toHaveBeenCalled();
  });

  it.each([
    ['before', () => getRequestHeaders().finally(changePerson)],
    ['during', async () => (await Promise.all([benSignsIn(), getRequestHeaders()]))[1]],
  ])('is not repeated if its headers were made %s a change of the user', async (_, build) => {
    const asked = answer(apiClient, 401);
    await expect(upload(await build())).rejects.toThrow('Signed out');
    expect(asked).toHaveLength(1);
  });

  it('again after a change of the user does not ask the next one to sign in', async () => {
    answer(apiClient, 401, 401);
    meanwhile = [undefined, changePerson];
    expect(await reactionTo(await failureOf(upload(await getRequestHeaders())))).not.toContain(
      navToInteractionView.type,
    );
  });

  it.each([
    [url, true],
    ['https://maps.example/mobileapi/search', false],
    [`${BASE_URL}/map/geocoding`, false],
  ])('for good by %s opens the verification: %p', async (address, opens) => {
    answer(apiClient, 401, 401);
    const actions = await reactionTo(await failureOf(upload(await getRequestHeaders(), address)));
    expect(actions.includes(navToInteractionView.type)).toBe(opens);
  });
});

it('reports the refusal of a background request as one that the user did not make', async () => {
  answer(apiClient, 401, 401);
  const headers = await getRequestHeaders();
  await reactionTo(await failureOf(sendList('documents', { url, headers }, { isBackground: true })));
  expect(dispatch).toHaveBeenCalledWith(navToInteractionView({ isBackground: true }));
  expect(dispatch).not.toHaveBeenCalledWith(navToInteractionView());
});

it('asks the user to sign in when a query is refused', async () => {
  const refused = Object.assign(new Error('Refused'), { name: 'ServerError', statusCode: 401 });
  expect(await reactionTo(convertQueryFailure(refused))).toContain(navToInteractionView.type);
});

it('writes "null" for a missing token, and prefers a given token to the stored one', async () => {
  expect((await getRequestHeaders('given')).Authorization).toBe('Bearer given');
  await deleteAuthTokens();
  expect((await getRequestHeaders()).Authorization).toBe('Bearer null');
});

describe('the register statuses', () => {
  const { fetchRpaRegisterStatuses } = registersApi;
  const params = { authorityId: [1, 2], rpaId: [7, 8, 9], at: 'now', managingOrganisationId: 5 };

  it('ask with repeated keys, and with a token only when there is one', async () => {
    const asked = answer(registersClient);
    await fetchRpaRegisterStatuses(params);
    await deleteAuthTokens();
    await fetchRpaRegisterStatuses(params);
    expect(registersClient.getUri(asked[0])).toBe(
      `${BASE_URL}/mobileapi/organisationAuthorities/rpaRegisterStatuses?authorityId=1&authorityId=2&rpaId=7&rpaId=8&rpaId=9&at=now&managingOrganisationId=5`,
    );
    expect(asked.map(({ headers }) => AxiosHeaders.from(headers).has('Authorization'))).toEqual([true, false]);
  });

  it('do not ask the next user to sign in after a late refusal', async () => {
    answer(registersClient, 401);
    meanwhile = [changePerson];
    expect(await reactionTo(await failureOf(fetchRpaRegisterStatuses(params)))).toEqual([]);
  });

  it('send the user to the verification at once when refused', async () => {
    answer(registersClient, 401);
    await expect(fetchRpaRegisterStatuses(params)).rejects.toMatchObject({ status: 401 });
    expect(dispatch.mock.calls).toEqual([[setOnVerify(true)], [navToInteractionView({ isBackground: true })]]);
    expect(refresh).not.toHaveBeenCalled();
  });
});
