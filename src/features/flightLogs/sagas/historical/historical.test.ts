import { waitFor } from '@testing-library/dom';
import { changeOrganisation } from '@/features/missions/actions/list';
import { files } from '@/platform/files';
import { noContent, refusal, silence } from '@/testing/fakeServer';
import { CHECK, type FlightLogPhone, leaveLog, startFlightLogPhone, UPLOAD } from '@/testing/flightLogPhone';
import { endApp } from '@/testing/startApp';
import { cancelHistoricalFlightSearch, searchHistoricalFlightLog, uploadHistoricalFlight } from '../../actions';

let phone: FlightLogPhone;

const search = () => phone.dispatch(searchHistoricalFlightLog('2026-03-01T00:00:00Z', '2026-03-01T23:59:59Z'));
const stage = (historicalFlightsStatus: string, more: object = {}) =>
  phone.until({ bulkFlightLogList: { historicalFlightsStatus, ...more } });

beforeEach(async () => {
  phone = await startFlightLogPhone();
  const times = { early: '00:00:00.4', a: '00:00:01', b: '12:00:00', c: '23:59:58.6', late: '23:59:59' };
  for (const [name, time] of Object.entries(times)) await leaveLog(name, `2026-03-01T${time}Z`);
});
afterEach(async () => {
  await endApp();
  jest.restoreAllMocks();
});

test('the missing logs are sent to the organisation of the search, even if another is selected by then', async () => {
  phone.server.on(CHECK, [null, { fileName: 'DJIFlightRecord_b.txt', exists: true }]);
  search();
  await stage('searched', { total: 2, files: [{ exists: false }, { exists: true }, { exists: false }] });
  phone.dispatch(changeOrganisation(6, 5));
  phone.dispatch(uploadHistoricalFlight());
  await stage('uploaded', { progress: 2 });

  expect(
    phone
      .uploads()
      .map(({ body, query, headers }) => [
        body,
        query.get('organisationId'),
        query.get('collectionTime'),
        headers?.get('Content-Type'),
      ]),
  ).toEqual([
    ['a', '5', '2026-03-01T00:00:01Z', 'application/vnd.dji.txt'],
    ['c', '5', '2026-03-01T23:59:58Z', 'application/vnd.dji.txt'],
  ]);
  expect(phone.slice()).toMatchObject({ flightLogList: [], isUploadingBulkFlightLogs: false });
});

test('the upload stops at the first file that fails', async () => {
  phone.server.on(UPLOAD, refusal(500)).on(UPLOAD, noContent, 1);
  search();
  await stage('searched', { total: 3 });
  phone.dispatch(uploadHistoricalFlight());
  await stage('error', { progress: 1 });
  expect(phone.uploads()).toHaveLength(2);
  expect(phone.slice()).toMatchObject({ isUploadingBulkFlightLogs: false, isBulkFlightUploadSuccess: false });
});

test('cancelling a search aborts the check on the server', async () => {
  phone.server.on(CHECK, silence);
  search();
  await waitFor(() => expect(phone.server.calls).toHaveLength(1));
  phone.dispatch(cancelHistoricalFlightSearch());
  await stage('search');
  await waitFor(() => expect(phone.server.calls).toMatchObject([{ end: 'aborted' }]));
});

test('a search can also be cancelled while it reads the files', async () => {
  const hash = jest.spyOn(files, 'hash').mockReturnValue(new Promise(() => {}));
  search();
  await waitFor(() => expect(hash).toHaveBeenCalled());
  phone.dispatch(cancelHistoricalFlightSearch());
  await stage('search');
});

test.each([
  ['a folder that cannot be listed', () => jest.spyOn(files, 'listStats').mockRejectedValue(new Error('I/O'))],
  ["a portal's page", () => phone.server.on(CHECK, () => '<html>Sign in</html>')],
])('%s fails the search', async (_, spoil) => {
  spoil();
  search();
  await stage('error');
});
