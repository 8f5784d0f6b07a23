// Tests of what the facilities do when the system refuses or the user cancels. No app runs here.
import { render, screen } from '@testing-library/react-native/pure';
import { noop } from 'es-toolkit';
import { Platform, View } from 'react-native';
import { phoneWith, until } from './walk';

const phone = phoneWith<{
  pickers: { answer(result: object | Promise<never>): void }[];
  locationTasks: Map<string, object>;
  move(...steps: [latitude: number, time: number][]): void;
}>();
const isAndroid = Platform.OS === 'android';

/** A function of the native side, for a test to give it another answer. */
const native = (module: string, name: string) =>
  jest.spyOn(require('expo-modules-core').requireNativeModule(module), name);
const never = () => new Promise(noop);

beforeAll(() => void render(<View />));

test('a write that fails on a full disk leaves no partial file, and a file that was not used is set aside', async () => {
  const { stateFiles } = require('@/platform/stateFiles') as typeof import('@/platform/stateFiles');
  const held = () =>
    [...phone.files].flatMap(([uri, text]) => (uri.includes('/state/notes.') ? `${/[a-z]*$/.exec(uri)} ${text}` : []));
  await stateFiles.write('notes', 'first');
  native('ExponentFileSystem', 'moveAsync').mockRejectedValueOnce(new Error('No space left on device'));
  await expect(stateFiles.write('notes', 'second')).rejects.toThrow('No space');
  expect(held()).toEqual([' first']);

  stateFiles.keep('notes');
  await stateFiles.write('notes', 'third');
  expect(held()).toEqual([' third', 'kept first']);
});

test('a download that is given up is ended on the native side', async () => {
  const { fileTransfer } = require('@/platform/fileTransfer') as typeof import('@/platform/fileTransfer');
  const running = new Map<unknown, (reply: null) => void>();
  native('ExponentFileSystem', 'downloadResumableStartAsync').mockImplementationOnce(
    (_url, _uri, id) => new Promise((end) => running.set(id, end)),
  );
  native('ExponentFileSystem', 'networkTaskCancelAsync').mockImplementationOnce(async (id) => running.get(id)?.(null));
  const wish = new AbortController();
  const download = fileTransfer.download({ url: '', headers: {}, path: '/a', signal: wish.signal, onProgress: noop });
  await until('the download', () => running.size > 0);
  wish.abort();
  await expect(download).rejects.toThrow('given up');
});

test.each([
  [isAndroid ? 'ERR_FAILED_TO_READ_DOCUMENT' : 'ERR_INVALID_FILE', true],
  ['ERR_PICKING_IN_PROGRESS', false],
])("the file picker's %s says whether the file is to blame", async (code, isUnreadable) => {
  native('ExpoDocumentPicker', 'getDocumentAsync').mockRejectedValueOnce(Object.assign(new Error(), { code }));
  await expect(require('@/platform/pickers').pickers.pickFile()).rejects.toMatchObject({ isUnreadable });
});

test('a sign-in page that the person closes counts as cancelled', async () => {
  if (isAndroid)
    native('ExpoWebBrowser', 'openBrowserAsync').mockImplementationOnce(async () => {
      phone.setAppState('background');
      setTimeout(phone.setAppState, 0, 'active');
      return { type: 'opened' };
    });
  else native('ExpoWebBrowser', 'openAuthSessionAsync').mockResolvedValueOnce({ type: 'cancel' });
  const issuer = `${process.env.EXPO_PUBLIC_BASE_URL}/sso`;
  const config = { issuer, clientId: 'app', redirectUrl: 'orvane://back', scopes: [] };
  await expect(require('@/platform/oidc').oidc.authorize(config)).rejects.toThrow('cancelled');
});

test('a camera that does not start says why', async () => {
  const { Camera } = require('@/platform/camera');
  const failed = jest.fn();
  render(<Camera onReady={noop} onFailure={failed} />);
  const [view] = screen.UNSAFE_root.findAll(({ type, props }) => typeof type === 'string' && props.onMountError);
  view?.props.onMountError({ nativeEvent: { message: 'In use by another app' } });
  expect(failed.mock.calls).toEqual([[new Error('In use by another app'), false]]);
});

describe('the position', () => {
  const position = () => (require('@/platform/position') as typeof import('@/platform/position')).position;

  test('is not waited for beyond its limit', async () => {
    native('ExpoLocation', 'getLastKnownPositionAsync').mockImplementationOnce(never);
    await expect(position().current({ timeout: 0 })).rejects.toMatchObject({ code: 3 });
  });

  test('is tracked by a watch when the system refuses the task', async () => {
    phone.granted.add(isAndroid ? 'android.permission.ACCESS_BACKGROUND_LOCATION' : 'background');
    const start = native('ExpoLocation', 'startLocationUpdatesAsync').mockRejectedValueOnce(new Error('Refused'));
    const watch = native('ExpoLocation', 'watchPositionImplAsync');
    const latitudes: number[] = [];
    const options = { distanceFilter: 5, notice: { title: 'Flying', body: '' } };
    const stop = position().track(({ coords }) => latitudes.push(coords.latitude), noop, options);
    await until('the watch', () => watch.mock.calls.length > 0);
    expect(start).toHaveBeenCalled();
    phone.move([-33, 1], [-33.00001, 2], [-33.001, 3]);
    stop();
    expect(latitudes).toEqual([-33, -33.001]);
  });
});

if (isAndroid) {
  test('an alert that is closed without a button lets the next one come', async () => {
    const { alerts } = require('@/platform/alerts') as typeof import('@/platform/alerts');
    jest
      .spyOn(require('react-native').NativeModules.DialogManagerAndroid, 'showAlert')
      .mockImplementationOnce((_config, _onError, answer) => (answer as (action: string) => void)('dismissed'));
    expect(await Promise.all([alerts.show('First'), alerts.show('Second')])).toEqual([null, 'OK']);
  });

  test.each([
    ['is closed', () => ({ action: 'dismissedAction' })],
    ['cannot be shown', () => Promise.reject(new Error('No activity'))],
  ])('a date dialog that %s counts as cancelled', async (_, answer) => {
    const { DateTimePicker } = require('@/platform/dateTimePicker');
    const cancelled = jest.fn();
    render(<DateTimePicker mode="date" value={new Date()} onConfirm={noop} onCancel={cancelled} />);
    await until('the dialog', () => phone.pickers.length > 0);
    phone.pickers.shift()?.answer(answer());
    await until('the cancellation', () => cancelled.mock.calls.length > 0);
  });
} else
  test('a page whose process the system has ended is loaded again', () => {
    const command = jest.spyOn(require('react-native/Libraries/ReactNative/RendererProxy'), 'dispatchCommand');
    command.mockImplementation(noop); // set before the library is loaded, because that keeps the function
    const { WebView } = require('@/platform/webView');
    render(<WebView url="https://tools.example/" label="Tools" onNavigate={noop} onMessage={noop} />);
    screen.UNSAFE_getByType('RNCWebView' as never).props.onContentProcessDidTerminate({ nativeEvent: {} });
    expect(command.mock.calls.map(([, name]) => name)).toEqual(['reload']);
  });
