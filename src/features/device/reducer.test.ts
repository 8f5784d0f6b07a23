import {
  checkDeviceConnection,
  enableLocationServices,
  startLocation,
  storeCurrentLocation,
  updateGlobalErrorCode,
} from './actions';
import { nativeCapabilitiesReducer as reduce } from './reducer';
import { initialNativeCapabilitiesState as initial } from './types';

afterEach(() => jest.useRealTimers());

test('the log of disconnections keeps the last thirty, one for each report', () => {
  jest.useFakeTimers({ now: Date.parse('2026-12-26T00:00:00Z') });
  let state = reduce(initial, checkDeviceConnection(true));
  expect(state.disconnectionLogs).toEqual([]);
  for (let minute = 0; minute < 31; minute++) {
    jest.setSystemTime(Date.parse('2026-12-26T00:00:00Z') + minute * 60000);
    state = reduce(state, checkDeviceConnection(false));
  }
  expect(state.isConnected).toBe(false);
  expect(state.disconnectionLogs).toHaveLength(30);
  expect(state.disconnectionLogs[0]).toEqual({ timestamp: '2026-12-26T00:01:00.000Z' });
  expect(state.disconnectionLogs[29]).toEqual({ timestamp: '2026-12-26T00:30:00.000Z' });
});

test('a permission that is left out of a report stays as it is', () => {
  const both = reduce(
    reduce(initial, startLocation()),
    enableLocationServices({ enabled: true, backgroundEnabled: true }),
  );
  expect(reduce(both, enableLocationServices({ enabled: false })).locationActive).toEqual({
    active: true,
    enabled: false,
    backgroundEnabled: true,
  });
});

test('a position is stored, and its coordinates separately too', () => {
  const coordinates = {
    latitude: -33,
    longitude: 151,
    accuracy: 4,
    altitude: 1,
    altitudeAccuracy: 1,
    heading: 0,
    speed: 0,
  };
  expect(reduce(initial, storeCurrentLocation(coordinates, 5))).toMatchObject({
    location: { position: coordinates, timeStamp: 5, coordinates: { latitude: -33, longitude: 151 } },
    coordinates: { latitude: -33, longitude: 151 },
  });
});

test('an error code is stored only once, but each report renders the screens again', () => {
  jest.useFakeTimers({ now: 1000 });
  const raised = reduce(initial, updateGlobalErrorCode('401', true));
  jest.setSystemTime(2000);
  const again = reduce(raised, updateGlobalErrorCode('401', true));
  expect(again.globalErrorCodes).toEqual(['401']);
  expect(again.globalRenderKey).not.toBe(raised.globalRenderKey);
  jest.setSystemTime(3000);
  const other = reduce(again, updateGlobalErrorCode('500', false));
  expect(other.globalErrorCodes).toEqual(['401']);
  expect(other.globalRenderKey).not.toBe(again.globalRenderKey);
  expect(reduce(other, updateGlobalErrorCode('401', false)).globalErrorCodes).toEqual([]);
});
