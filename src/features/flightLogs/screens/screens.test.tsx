import { act, fireEvent, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { takeEvery } from 'typed-redux-saga';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { checkDeviceConnection } from '@/features/device/actions';
import * as access from '@/features/device/service/filePermissions';
import { locale } from '@/platform/locale';
import { drawWith } from '@/testing/mapStyle';
import { button, isEnabled } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { cancelHistoricalFlightSearch, searchHistoricalFlightLog, storeFlightLog } from '../actions';
import { FlightLogPermissions } from '../components/FlightLogPermissions';
import { getSearchStatus } from '../selectors';
import { type FlightLog, type FlightLoggingState, HistoricalFlightsStatus } from '../types';
import { FlightLoggingView } from './FlightLoggingView';
import { HistoricalFlightView } from './HistoricalFlightView';

const { DISCONNECT, NO_PERMISSION, SEARCH, SEARCHED, SEARCHING, UPLOADING } = HistoricalFlightsStatus;
type Answer = Awaited<ReturnType<typeof access.checkFilesystemPermission>>;

const check = jest.spyOn(access, 'checkFilesystemPermission');
beforeEach(() => check.mockResolvedValue('granted'));

const open = async (shown: ReactNode, FlightLoggingReducer: Partial<FlightLoggingState> = {}) => {
  const sent: unknown[] = [];
  const listen = function* () {
    yield* takeEvery([searchHistoricalFlightLog, cancelHistoricalFlightSearch], (action) => void sent.push(action));
  };
  const app = await startApp([listen], { ...signedIn, FlightLoggingReducer });
  await act(async () => void drawWith(app, shown));
  return { ...app, sent };
};
const returnWith = (answer: Answer) =>
  act(async () => {
    check.mockResolvedValue(answer);
    window.device.appState.set('background');
    window.device.appState.set('active');
  });
const banner = () => screen.queryByText(/Tap to grant permissions/);

describe('access to the files', () => {
  test.each([
    ['granted', false, true],
    ['denied', true, false],
    ['blocked', false, false],
    ['not_supported', false, false],
  ] as const)('%s', async (answer, hasBanner, canStart) => {
    check.mockResolvedValue(answer);
    await open(<FlightLoggingView />);
    expect([Boolean(banner()), isEnabled('Start Flight Logging')]).toEqual([hasBanner, canStart]);
  });

  test('the banner reports only a change from denied to granted', async () => {
    const onGranted = jest.fn();
    await open(<FlightLogPermissions onPermissionGranted={onGranted} />);
    for (const answer of ['denied', 'blocked', 'granted'] as const) await returnWith(answer);
    expect(onGranted).not.toHaveBeenCalled();

    check.mockRejectedValueOnce(new Error('no answer'));
    await returnWith('granted');
    expect(banner()).toBeTruthy();
    await returnWith('granted');
    await returnWith('granted');
    expect(banner()).toBeNull();
    expect(onGranted).toHaveBeenCalledTimes(1);
  });
});

test('flight logging cannot be stopped until every log is completed and on the server', async () => {
  const log = (id: string, status: StoredAttachmentStatus) =>
    ({
      flightLogUnsavedId: id,
      entityType: 'Organisation',
      organisationId: 5,
      description: 'Completed',
      lastModified: Date.now() - 1000,
      status,
    }) as FlightLog;
  const { SYNCED, UPLOADING: UNDER_WAY } = StoredAttachmentStatus;
  const { dispatch } = await open(<FlightLoggingView />, {
    isLoggingDevice: true,
    loggingTaskStartTime: '2020-01-01T00:00:00Z',
    flightLogList: [log('a', SYNCED), log('b', UNDER_WAY)],
  });
  screen.getByLabelText('2 Flight Logs Collected');
  screen.getByLabelText('1 Flight Logs waiting to be Synced');
  expect(isEnabled('Stop Flight Logging')).toBe(false);

  act(() => void dispatch(storeFlightLog(log('b', SYNCED))));
  fireEvent.click(button('Stop Flight Logging'));
  expect(isEnabled('Start Flight Logging')).toBe(true);
  screen.getByText(/Flight logging started from/);
});

describe('historical flights', () => {
  const openAt = (historicalFlightsStatus: HistoricalFlightsStatus, list = {}) =>
    open(<HistoricalFlightView />, { bulkFlightLogList: { historicalFlightsStatus, ...list } });

  test("a period consists of whole days in the device's time zone, and cannot end before it starts", async () => {
    const zone = jest.spyOn(locale, 'timeZone').mockReturnValue('Australia/Sydney');
    const { sent } = await open(<HistoricalFlightView />);
    fireEvent.click(button(/End Date/));
    fireEvent.change(screen.getByLabelText('Date', { selector: 'input' }), { target: { value: '2024-01-01' } });
    fireEvent.click(button('OK'));
    expect(isEnabled('Search')).toBe(false);
    fireEvent.click(button(/Start Date/));
    const { min, max, value } = screen.getByLabelText<HTMLInputElement>('Date', { selector: 'input' });
    expect([min, max, value]).toEqual(['2010-01-01', '2024-01-01', '2024-01-01']);
    fireEvent.click(button('OK'));

    fireEvent.click(button('Search'));
    screen.getByText('Mon Jan 01 2024 - Mon Jan 01 2024');
    fireEvent.click(button('CANCEL'));
    expect(sent).toEqual([
      searchHistoricalFlightLog('2023-12-31T13:00:00.000Z', '2024-01-01T12:59:59.000Z'),
      cancelHistoricalFlightSearch(),
    ]);
    zone.mockRestore();
  });

  test.each([
    [SEARCHING, 'granted', SEARCH],
    [SEARCHING, 'denied', NO_PERMISSION],
    [NO_PERMISSION, 'granted', SEARCH],
    [SEARCHED, 'granted', SEARCHED],
    [SEARCHED, 'not_supported', NO_PERMISSION],
  ] as const)(
    'if the stored stage is "%s" and the access is %s, the screen opens at "%s"',
    async (stored, answer, expected) => {
      check.mockResolvedValue(answer);
      expect((await openAt(stored)).select(getSearchStatus)).toBe(expected);
    },
  );

  test('the stage follows the permission and the connection', async () => {
    const { dispatch, select } = await openAt(SEARCH);
    await returnWith('denied');
    button('Grant Permissions');
    expect(screen.queryByText('Start Date')).toBeNull();
    await returnWith('granted');
    expect(select(getSearchStatus)).toBe(SEARCH);
    for (const isConnected of [false, true]) await act(async () => void dispatch(checkDeviceConnection(isConnected)));
    expect(select(getSearchStatus)).toBe(DISCONNECT);
  });

  test('logs that the server already has are not offered for upload', async () => {
    await openAt(SEARCHED, { files: [{ exists: true }] });
    expect(screen.getByText(/^Found/).textContent).toBe('Found 0 unidentified flight logs for the search period.');
    expect(isEnabled('UPLOAD')).toBe(false);
  });

  test.each([
    [{ progress: 3, total: 8 }, '3 of 8', '37.50%'],
    [{}, '0 of 0', '0.00%'],
  ])('the progress of %j', async (list, count, percent) => {
    await openAt(UPLOADING, list);
    screen.getByText(`${count} Flight Logs Uploaded`);
    screen.getByText(percent);
  });
});
