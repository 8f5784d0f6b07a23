import { fireEvent, screen } from '@testing-library/react-native/pure';
import { Platform } from 'react-native';
import { control, goHome, navigation, phoneWith, press, see, startSignedIn, store, until } from './walk';

const { page } = phoneWith<{ page: { url: string; received: object[]; stepsBack: number; command(): void } }>();
const isAndroid = Platform.OS === 'android';
const FOREIGN = 'https://elsewhere.example/';
const ASK = 'webview ready to login';

const tokens = () => require('@/core/tokens') as typeof import('@/core/tokens');
const views = () => screen.UNSAFE_queryAllByType('RNCWebView' as never);
const view = () => views()[0]?.props ?? {};
const settled = () => tokens().changeTokens(async () => {});

const report = (url: string, canGoBack = true) => view().onLoadingStart({ nativeEvent: { url, canGoBack } });
const show = (url: string, canGoBack = true) => {
  page.url = url;
  report(url, canGoBack);
};
const say = async (data: string, from = page.url) => {
  view().onMessage({ nativeEvent: { data, url: isAndroid ? new URL(from).origin : from } });
  await settled();
  return page.received.splice(0);
};

beforeAll(async () => {
  jest
    .spyOn(require('react-native/Libraries/ReactNative/RendererProxy'), 'dispatchCommand')
    .mockImplementation(page.command);
  await control('PATCH', 'organisations/12', { featureFlags: ['orvaneCrpTools', 'offlineMissionPlanning'] });
  await startSignedIn();
});

let start = '';

test('the tools get the tokens and the organisation', async () => {
  await press('Menu', 'CRP Tools');
  await until('the web view', () => views().length > 0);
  start = view().newSource.uri;
  expect(start).toBe(`${process.env.EXPO_PUBLIC_BASE_URL}/webview`);
  show(start, false);
  const at = isAndroid ? 'document' : 'window';
  const { getAccessToken, getRefreshToken, getIdToken } = tokens();
  expect(await say(ASK)).toEqual([
    { at, kcToken: await getAccessToken(), kcRefresh: await getRefreshToken(), kcIdToken: await getIdToken() },
  ]);
  expect(await say('webview awaiting params')).toEqual([{ at, webviewParams: { organisationId: expect.any(Number) } }]);
  await see('Loading...');
  await say('{"kcRefresh":"renewed"}');
  await see('CRP Tools');
  expect(await getRefreshToken()).toBe('renewed');
});

test('a foreign frame inside a trusted page is not heard', async () => {
  expect(await say(ASK, FOREIGN)).toEqual([]);
  await say('{"kcRefresh":"x"}', FOREIGN);
  expect(await tokens().getRefreshToken()).toBe('renewed');
});

test('no tokens go to a page that has taken the place of the one that asked, reported or not', async () => {
  const asked = say(ASK);
  show(FOREIGN);
  expect(await asked).toEqual([]);

  report(start);
  expect(await say(ASK, start)).toEqual([]);
});

test('back goes through the history, and closes the screen on the first page', async () => {
  show(`${start}/second`);
  await press('Back');
  expect(page.stepsBack).toBe(1);
  show(start);
  await press('Back');
  await until('the screen to close', () => views().length === 0);
});

test("an authority's page is trusted where the app opened it, and closes the screen once", async () => {
  navigation().navigate('settings');
  await see(/What's New/);
  navigation().navigate('aerowyndWeb', { url: `${FOREIGN}airspace-authorisation/1` });
  await until('the web view', () => views().length > 0);
  show(view().newSource.uri, false);
  expect(await say(ASK)).toHaveLength(1);
  const { onLoadingStart, onLoadingFinish } = view();
  for (const tell of [onLoadingStart, onLoadingFinish]) tell({ nativeEvent: { url: `${FOREIGN}redirect-to-orvane` } });
  await until('the screen to close', () => views().length === 0);
  await see(/What's New/);
});

test('a page that ends below another screen closes only once it is in front', async () => {
  navigation().navigate('aerowyndWeb');
  await until('the web view', () => views().length > 0);
  navigation().navigate('verification');
  await see('Verify Account');
  show(`${start}/redirect-to-orvane`);
  await settled();
  await see('Verify Account');
  expect(navigation().getCurrentRoute()?.name).toBe('verification');
  navigation().goBack();
  await until('the screen to close', () => views().length === 0);
  expect(navigation().getCurrentRoute()?.name).toBe('settings');
});

if (isAndroid)
  test('a view that the system has ended is replaced, and one that has crashed can be left', async () => {
    navigation().navigate('aerowyndWeb');
    await until('the web view', () => views().length > 0);
    const [ended] = views();
    view().onRenderProcessGone({ nativeEvent: { didCrash: false } });
    await until('a new view', () => views()[0] !== ended);
    show(`${start}/second`);
    view().onRenderProcessGone({ nativeEvent: { didCrash: true } });
    await press('Back');
    await until('the screen to close', () => views().length === 0);
  });

test("the planning form's footer opens the authority's page", async () => {
  await goHome();
  const { getCurrentOrgOfflineMissionPlanningReady: isReady } = require('@/features/offlineMode/selectors');
  await until('the workflows, without which a draft is not checked as it opens', () => isReady(store().getState()));
  fireEvent.press(screen.getByRole('tab', { name: 'Drafts' }));
  await press(/Border line/);
  await see('Pass');
  await press('Authorisation, Valid');
  await until('the web view', () => views().length > 0);
  expect(view().newSource.uri).toMatch(/\/authority\/nzl\/airspace-authorisation\/1017$/);
  await press('Back');
  await until('the screen to close', () => views().length === 0);
});

test("a page neither gets nor replaces the next person's tokens", async () => {
  navigation().navigate('aerowyndWeb');
  await until('the web view', () => views().length > 0);
  show(start);
  await tokens().replaceAuthTokens({ accessToken: 'a', refreshToken: 'r', idToken: 'i' });
  expect(await say(ASK)).toEqual([]);
  await say('{"kcRefresh":"x"}');
  expect(await tokens().getRefreshToken()).toBe('r');
});

test('after the verification a new page is served', async () => {
  const [old] = views();
  const { onMessage } = view();
  navigation().navigate('verification');
  await see('Verify Account');
  navigation().goBack();
  await until('a new page', () => views()[0] !== old);
  onMessage({ nativeEvent: { data: '{"kcRefresh":"late"}', url: start } });
  expect(await say(ASK)).toMatchObject([{ kcToken: 'a', kcRefresh: 'r' }]);
});
