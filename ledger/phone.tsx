// Runs the real app in jsdom, with its screens, sagas and files.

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
import { ANN, BEN, control, createLine, pass, people, renew, type UserId } from './server';

// Alerts end with their app, and so do those that wait behind them.
let alerts: Element[] = [];
const startAlerts = () => {
  for (const alert of alerts) alert.remove();
  alerts = [];
  return oneByOne((alert) => {
    const answer = showDialog(alert);
    alerts.push(document.body.lastElementChild as Element);
    return answer;
  });
};
let mockShow = startAlerts();
jest.mock('@/platform/alerts', () => ({
  alerts: { show: (...alert: Parameters<typeof mockShow>) => mockShow(...alert) },
}));
const tokensOf = (userId: number) => {
  const token = String(userId);
  return { accessToken: token, refreshToken: token, idToken: token };
};
const SIGNED_IN = { isAuthenticated: true, accessTokenExpirationDate: '2036-01-01T00:00:00Z' };

/** Simulates a camera, which jsdom does not have. */
const offerCamera = () => {
  const stream = { getTracks: () => [] };
  const mediaDevices = { getUserMedia: async () => stream };
  Object.defineProperty(navigator, 'mediaDevices', { value: mediaDevices, configurable: true });
  for (const side of ['videoWidth', 'videoHeight'])
    Object.defineProperty(HTMLVideoElement.prototype, side, { get: () => 1, configurable: true });
  HTMLCanvasElement.prototype.toBlob = (done) => done(new Blob(['photo']));
};

const { device } = window;
const line = createLine(BASE_URL);

const adapter: typeof apiClient.defaults.adapter = async (config) => {
  const { AxiosError } = axios;
  const headers = config.headers as unknown as Record<string, string>;
  const request = { method: config.method?.toUpperCase(), headers, body: config.data ?? undefined };
  const reply = await fetch(apiClient.getUri(config), request).catch(() => {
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

configure({ eventWrapper: (fire) => fire() }); // without React's `act`, which the production build does not have

type Slices = Parameters<typeof startApp>[1];
const newPhoneOf = (id: UserId) =>
  ({
    AuthReducer: { user: people[id], authentications: SIGNED_IN },
    NativeCapabilitiesReducer: { isConnected: true, hasBeenLoadedFirstTime: true },
  }) as Slices;
let running: Awaited<ReturnType<typeof startApp>>;
const place = document.createElement('div');
let screen: Root | undefined;
/** The state of the phone after the sign-in, for the next walks. */
let fresh: RootState | undefined;

export const state = (): RootState => running.store.getState();
export const dispatch = (action: { type: string }) => void running.dispatch(action);

const open = async (slices?: Slices) => {
  screen?.unmount();
  mockShow = startAlerts();
  running = await startApp([() => root(async () => {})], slices); // the state has been loaded before they start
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
  Object.assign(line, { isOnline: toNetwork, lag: 0, isReplyLost: false });
  const { fetch } = globalThis;
  device.network.setOffline(!toNetwork);
  globalThis.fetch = fetch;
  await pass(1000);
};

export const isConnected = () => line.isOnline;
export const hasGoodLine = () => line.isOnline && !line.lag && !line.isReplyLost;
/** Delays each request and each reply by this number of milliseconds. */
export const slowDown = (lag: number) => {
  line.lag = lag;
};
/** Loses the reply to the next request, which still reaches the server. */
export const loseReply = () => {
  line.isReplyLost = true;
};
export const route = () => getCurrentRoute()?.name;

/** Refreshes as pulling the list down does. */
export const refresh = async () => {
  dispatch(refreshMissionList());
  await pass(3000);
};

/** Starts the app again, as after the system has ended it in the background. */
export const restart = () => open();

const signIn = async (userId: number, organisationId: number) => {
  await replaceAuthTokens(tokensOf(userId));
  dispatch(updateAuthentications(SIGNED_IN));
  dispatch(userAuthenticated());
  await pass(3000);
  dispatch(changeOrganisation(organisationId, null));
  await pass(5000);
};

/** Switches to a person's phone in this organisation, in its state after the sign-in. */
export const pickUp = async (organisationId: number, userId: UserId = ANN): Promise<void> => {
  if (!fresh) {
    apiClient.defaults.adapter = adapter;
    registersClient.defaults.adapter = adapter;
    offerCamera();
    await loadMainStack();
  }
  line.isOnline = true;
  await replaceAuthTokens(tokensOf(userId));
  await forgetNavigationState();
  device.position.set({ latitude: -35.3, longitude: 149.1 });
  await open(fresh ?? newPhoneOf(userId));
  if (fresh) return;
  await signIn(userId, organisationId);
  fresh = state();
  await pickUp(organisationId, userId); // as all later walks do
};

/** Begins a walk with Ann's phone in this organisation and the original demo data. */
export const begin = async (organisationId: number) => {
  await renew();
  await pickUp(organisationId);
};

const CONTROLS = 'button, [role=button], [role=radio], [role=checkbox], [role=tab], [role=switch], [role=menuitem]';
/** The name of an element, without the characters of the icon fonts. */
const nameOf = (element: Element) =>
  (element.getAttribute('aria-label') ?? element.textContent ?? '').replace(/\p{Co}/gu, '').trim();
/** Whether the element is on the screen in front. The screens below stay rendered. */
const isInFront = (element: Element) => !element.closest('[aria-hidden=true], [inert]');
const isFree = (element: Element) => element.getAttribute('aria-disabled') !== 'true' && isInFront(element);

/** Whether an element has this name. An RPA's entry in a picker also has its status in the name. */
const isCalled = (element: Element, name: string | RegExp) =>
  typeof name === 'string'
    ? nameOf(element) === name || nameOf(element).startsWith(`${name}, `)
    : name.test(nameOf(element));

/**
 * Finds elements of this phone only. Another one may be drawn in the same document; each React marks the elements that
 * it draws in.
 */
const findOwn = (selector: string) => {
  const mark = Object.keys(place).find((key) => key.startsWith('_reactListening')) ?? '';
  const own = [...document.body.children].filter((part) => mark in part || alerts.includes(part));
  return own.flatMap((part) => [...part.querySelectorAll(selector)]);
};

/** The names of all controls that can be pressed. */
export const names = () => findOwn(CONTROLS).filter(isFree).map(nameOf);

/** The controls with this name that can be pressed. The last one is on top. */
const findAll = (name: string | RegExp) =>
  findOwn(CONTROLS).filter((element) => isCalled(element, name) && isFree(element));
const find = (name: string | RegExp) => findAll(name).at(-1);

export const sees = (name: string | RegExp) => find(name) !== undefined;

/** Presses the controls one after the other. Returns false if one is missing or cannot be pressed. */
export const press = async (...names: (string | RegExp)[]) => {
  for (const name of names) {
    const control = find(name);
    if (!control) return false;
    fireEvent.click(control);
    await pass(300);
  }
  return true;
};

/** Presses one of several controls with the same name. */
export const pressOneOf = async (name: RegExp, variant: number) => {
  const controls = findAll(name);
  const control = controls[variant % controls.length];
  if (control) fireEvent.click(control);
  await pass(300);
  return control !== undefined;
};

const isAlerted = () => findOwn('[role=alertdialog]').length > 0;

/** Signs out. Returns false if the user still has something to send, or if an alert cannot be closed. */
const logout = async () => {
  while (isAlerted()) if (!(await press('OK'))) return false;
  await press('Menu', 'Logout');
  await press('Cancel'); // the answer to the warning
  await pass(6000);
  return getCurrentRoute()?.name === 'loginMain';
};

/** Lets another person sign in for a while. */
export const lendToBen = async (organisationId: number) => {
  if (!line.isOnline) return false;
  await refresh();
  if (!(await logout())) return false;
  await signIn(BEN, organisationId);
  await logout();
  await signIn(ANN, organisationId);
  return true;
};

/** Switches the organisation in the menu of the mission list. */
export const switchOrganisation = async (name: string) => {
  const isSwitched = await press('Menu', /^Switch/, name);
  await pass(3000);
  return isSwitched;
};

const findInputs = (selector = 'input, textarea') => findOwn(selector).filter(isInFront);

/** Types into the field with this name. */
export const type = async (field: string, text: string) => {
  const input = findInputs().findLast((element) => nameOf(element) === field);
  if (!input) return false;
  fireEvent.focus(input);
  fireEvent.change(input, { target: { value: text } });
  fireEvent.blur(input);
  await pass(300);
  return true;
};

/** Presses the keyboard's Enter key in a field. */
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
  await pass(300); // until the screen has been redrawn, no button can be pressed
  await press('Yes');
  return press(/Complete$|^Save and Close$/);
};

/** Takes a photo, from the screen that offers it to the end of the gallery. */
export const takePhoto = async () => {
  if (!(await press(/^(Take (a photo|Photo)|Open camera)$/))) return false;
  for (const video of findOwn('video')) fireEvent(video, new Event('loadeddata'));
  await pass(300);
  const isTaken = await press('Capture photo', 'Use Photo');
  await press('Done'); // a plan takes one photo at a time
  return isTaken;
};

export { control, pass };
