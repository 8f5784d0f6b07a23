// The real app in jsdom, with its screens, sagas and files, against the demo server in the same process.

import { setImmediate as nextTurn } from 'node:timers/promises';
// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { configure, fireEvent } from '@testing-library/react/pure';
import axios from 'axios';
import { createRoot, type Root } from 'react-dom/client';
import { apiClient, registersClient } from '@/api/client';
import { BASE_URL } from '@/core/config';
import { replaceAuthTokens } from '@/core/tokens';
import { DeviceInfoWrapper } from '@/features/device/components/DeviceInfoWrapper';
import { updateAuthentications, userAuthenticated } from '@/features/login/actions';
import { changeOrganisation, refreshMissionList } from '@/features/missions/actions/list';
import { AppContent } from '@/navigation/AppContent';
import { loadMainStack } from '@/navigation/navigators/loadMainStack';
import { getCurrentRoute } from '@/navigation/service/navigation';
import { forgetNavigationState } from '@/navigation/service/savedState';
import { showDialog } from '@/platform/alerts/dialog';
import { oneByOne } from '@/platform/alerts/oneByOne';
import { root } from '@/store/rootSaga';
import type { RootState } from '@/store/rootState';
import { OnPhone } from '@/testing/screens';
import { startApp } from '@/testing/startApp';
import { createServer } from '../server/app';

const ANN = 7;
const BEN = 8;
let mockCaller = ANN;
// The pages of the sign-in are no part of a walk.
jest.mock('../server/signOn/tokens', () => ({
  newSignOnState: () => ({}),
  createTokens: () => ({
    state: {},
    caller: async () => ({ userId: mockCaller }),
    issueChecker: async () => 'checker',
  }),
}));
// An alert ends with its app, and so does the queue of those behind it.
let mockShow = oneByOne(showDialog);
jest.mock('@/platform/alerts', () => ({
  alerts: { show: (...alert: Parameters<typeof mockShow>) => mockShow(...alert) },
}));
const TOKENS = { accessToken: 'any', refreshToken: 'any', idToken: 'any' };
const SIGNED_IN = { isAuthenticated: true, accessTokenExpirationDate: '2036-01-01T00:00:00Z' };

/** A camera, which jsdom lacks. */
const offerCamera = () => {
  const stream = { getTracks: () => [] };
  Object.defineProperty(navigator, 'mediaDevices', { value: { getUserMedia: async () => stream } });
  for (const side of ['videoWidth', 'videoHeight'])
    Object.defineProperty(HTMLVideoElement.prototype, side, { get: () => 1 });
  HTMLCanvasElement.prototype.toBlob = (done) => done(new Blob(['photo']));
};

const realFetch = globalThis.fetch;
let url = '';
let underWay = 0;
let isOnline = true;

const lost = () => {
  throw new TypeError('fetch failed');
};

/** Whatever address the app was built for, the demo server answers. */
const serve: typeof fetch = async (address, request) => {
  underWay += 1;
  try {
    if (!isOnline) lost();
    const reply = await realFetch(String(address).replace(BASE_URL, url), { ...request, signal: undefined });
    const body = await reply.arrayBuffer();
    if (!isOnline) lost();
    const { status, headers } = reply;
    return new Response([204, 304].includes(status) ? null : body, { status, headers });
  } finally {
    underWay -= 1;
  }
};

const adapter: typeof apiClient.defaults.adapter = async (config) => {
  const { AxiosError } = axios;
  const headers = config.headers as unknown as Record<string, string>;
  const request = { method: config.method?.toUpperCase(), headers, body: config.data ?? undefined };
  const reply = await serve(apiClient.getUri(config), request).catch(() => {
    throw new AxiosError('Network Error', AxiosError.ERR_NETWORK, config, {});
  });
  const text = await reply.text();
  const isJson = text && /json/.test(reply.headers.get('content-type') ?? '');
  const response = {
    status: reply.status,
    statusText: '',
    data: isJson ? JSON.parse(text) : text,
    headers: {},
    config,
  };
  if (reply.status < 400) return response;
  throw new AxiosError(`Request failed with status code ${reply.status}`, undefined, config, {}, response);
};

configure({ eventWrapper: (fire) => fire() }); // React's `act`, which wraps them else, is missing in what users run

/** The demo server's control interface. */
export const control = async (method: string, path: string, body?: object) => {
  const headers: HeadersInit = body ? { 'content-type': 'application/json' } : {};
  const reply = await realFetch(`${url}/control/${path}`, { method, headers, body: body && JSON.stringify(body) });
  if (!reply.ok) throw new Error(`${method} ${path}: ${reply.status} ${await reply.text()}`);
  return reply.json();
};

/** Until nothing goes on that needs no time. */
const settle = async () => {
  for (let idle = 0; idle < 25; idle = underWay > 0 ? 0 : idle + 1) await nextTurn();
};

export const pass = async (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 100) {
    await settle();
    jest.advanceTimersByTime(100);
  }
  await settle();
};

type Slices = Parameters<typeof startApp>[1];
const NEW_PHONE = {
  AuthReducer: {
    user: { id: 7, firstName: 'Ann', lastName: 'Lee' },
    authentications: SIGNED_IN,
  },
  NativeCapabilitiesReducer: { isConnected: true, hasBeenLoadedFirstTime: true },
} as Slices;
let running: Awaited<ReturnType<typeof startApp>>;
const place = document.createElement('div');
let screen: Root | undefined;
/** The phone after the sign-in, for the next walks. */
let fresh: RootState | undefined;

export const state = (): RootState => running.store.getState();
export const dispatch = (action: { type: string }) => void running.dispatch(action);

const open = async (slices?: Slices) => {
  screen?.unmount();
  document.body.replaceChildren();
  mockShow = oneByOne(showDialog);
  running = await startApp([() => root(async () => {})], slices); // the state is there before they start
  screen = createRoot(document.body.appendChild(place));
  screen.render(
    <OnPhone store={running.store}>
      <DeviceInfoWrapper>
        <AppContent />
      </DeviceInfoWrapper>
    </OnPhone>,
  );
  await pass(1000);
};

export const connect = async (toNetwork: boolean) => {
  isOnline = toNetwork;
  const { fetch } = globalThis;
  window.device.network.setOffline(!toNetwork);
  globalThis.fetch = fetch;
  await pass(1000);
};

export const isConnected = () => isOnline;

/** As pulling the list down does. */
export const refresh = async () => {
  dispatch(refreshMissionList());
  await pass(3000);
};

/** The system ends the app some time after it was left. */
export const restart = () => open();

const signIn = async (userId: number, organisationId: number) => {
  mockCaller = userId;
  await replaceAuthTokens(TOKENS);
  dispatch(updateAuthentications(SIGNED_IN));
  dispatch(userAuthenticated());
  await pass(3000);
  dispatch(changeOrganisation(organisationId, null));
  await pass(5000);
};

/** Ann's phone in this organisation, and the office's side as it was at first. */
export const begin = async (organisationId: number): Promise<void> => {
  jest.useFakeTimers({ now: Date.now(), doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
  if (!url) {
    url = (await createServer({ port: 0 })).url;
    globalThis.fetch = serve;
    apiClient.defaults.adapter = adapter;
    registersClient.defaults.adapter = adapter;
    offerCamera();
    await loadMainStack();
  }
  isOnline = true;
  await control('POST', 'reset');
  await control('PATCH', 'users/7', { onboardingDone: true });
  mockCaller = ANN;
  await replaceAuthTokens(TOKENS);
  await forgetNavigationState();
  window.device.position.set({ latitude: -35.3, longitude: 149.1 });
  await open(fresh ?? NEW_PHONE);
  if (fresh) return;
  await signIn(ANN, organisationId);
  fresh = state();
  await begin(organisationId); // as all later ones do
};

const CONTROLS = 'button, [role=button], [role=radio], [role=checkbox], [role=tab], [role=switch], [role=menuitem]';
/** Without the signs of the icon fonts. */
const nameOf = (element: Element) =>
  (element.getAttribute('aria-label') ?? element.textContent ?? '').replace(/\p{Co}/gu, '').trim();
/** The screens below stay drawn. */
const isInFront = (element: Element) => !element.closest('[aria-hidden=true], [inert]');
const isFree = (element: Element) => element.getAttribute('aria-disabled') !== 'true' && isInFront(element);

/** An RPA's entry in a picker is called by its status too. */
const isCalled = (element: Element, name: string | RegExp) =>
  typeof name === 'string'
    ? nameOf(element) === name || nameOf(element).startsWith(`${name}, `)
    : name.test(nameOf(element));

/** What can be pressed by this name, the last one on top. */
const findAll = (name: string | RegExp) =>
  [...document.querySelectorAll(CONTROLS)].filter((element) => isCalled(element, name) && isFree(element));
const find = (name: string | RegExp) => findAll(name).at(-1);

export const sees = (name: string | RegExp) => find(name) !== undefined;

/** In turn. Gives up with false where a control is missing or takes no press. */
export const press = async (...names: (string | RegExp)[]) => {
  for (const name of names) {
    const control = find(name);
    if (!control) return false;
    fireEvent.click(control);
    await pass(300);
  }
  return true;
};

/** One of several controls with the same name. */
export const pressOneOf = async (name: RegExp, variant: number) => {
  const controls = findAll(name);
  const control = controls[variant % controls.length];
  if (control) fireEvent.click(control);
  await pass(300);
  return control !== undefined;
};

const isAlerted = () => document.querySelector('[role=alertdialog]') !== null;

/** Nobody leaves who still has something to send, or reaches the menu behind an alert. */
const logout = async () => {
  while (isAlerted()) if (!(await press('OK'))) return false;
  await press('Menu', 'Logout');
  await press('Cancel'); // the answer to the warning
  await pass(6000);
  return getCurrentRoute()?.name === 'loginMain';
};

/** Another person signs in for a while. */
export const lendToBen = async (organisationId: number) => {
  if (!isOnline) return false;
  await refresh();
  if (!(await logout())) return false;
  await signIn(BEN, organisationId);
  await logout();
  await signIn(ANN, organisationId);
  return true;
};

/** In the menu of the mission list. */
export const switchOrganisation = async (name: string) => {
  const isSwitched = await press('Menu', /^Switch/, name);
  await pass(3000);
  return isSwitched;
};

const findInputs = (selector = 'input, textarea') => [...document.querySelectorAll(selector)].filter(isInFront);

/** Into the field of this name. */
export const type = async (field: string, text: string) => {
  const input = findInputs().findLast((element) => nameOf(element) === field);
  if (!input) return false;
  fireEvent.focus(input);
  fireEvent.change(input, { target: { value: text } });
  fireEvent.blur(input);
  await pass(300);
  return true;
};

/** The keyboard's key that ends the writing. */
export const enter = async (field: string) => {
  const input = findInputs().findLast((element) => nameOf(element) === field);
  if (input) fireEvent.keyDown(input, { key: 'Enter' });
  await pass(300);
  return input !== undefined;
};

/** Writes into every empty field of the open form, answers yes and closes it. */
export const fillForm = async (text: string) => {
  while (await press('Acknowledge'));
  for (const field of findInputs('input:not([type]), input[type=text], textarea')) await type(nameOf(field), text);
  for (const box of findInputs('[role=checkbox]:not([aria-checked=true])')) fireEvent.click(box);
  await pass(300); // until the screen is drawn anew, no button takes a press
  await press('Yes');
  return press(/Complete$|^Save and Close$/);
};

/** From the screen that offers it to the gallery's end. */
export const takePhoto = async () => {
  if (!(await press(/^(Take (a photo|Photo)|Open camera)$/))) return false;
  for (const video of document.querySelectorAll('video')) fireEvent(video, new Event('loadeddata'));
  await pass(300);
  const isTaken = await press('Capture photo', 'Use Photo');
  await press('Done'); // a plan takes one photo at a time
  return isTaken;
};
