import type { AirspaceAuthorisation } from '../types';
import { checkIfInSchedule, getAuthorityLabel, getConditionsText, getVerdict } from './shownAuthorisation';

const HOUR = { startTime: '2030-05-01T00:00:00Z', endTime: '2030-05-01T01:00:00Z' };
const authorisation = (fields: object) => ({ id: 55, ...HOUR, ...fields }) as AirspaceAuthorisation;

afterEach(() => jest.useRealTimers());

test.each([
  ['2030-04-30T23:59:59.999Z', {}, 'UTC', false],
  [HOUR.startTime, {}, 'Australia/Sydney', true],
  [HOUR.endTime, {}, 'UTC', true],
  ['2030-05-01T01:00:00.001Z', {}, 'UTC', false],
  [HOUR.startTime, {}, undefined, false],
  [HOUR.startTime, { startTime: undefined }, 'UTC', false],
  [HOUR.startTime, { endTime: null }, 'UTC', false],
])('at %s with %j in the time zone %s, it is within the authorised times: %s', (now, fields, zone, expected) => {
  jest.useFakeTimers({ now: new Date(now) });
  expect(checkIfInSchedule(authorisation(fields), zone)).toBe(expected);
});

test.each([
  ['APPROVED', ' Good to Fly', true],
  ['DECLARED', ' Good to Fly', true],
  ['PROVISIONAL', ' Good to Fly', true],
  ['CANCELLED', ' CANCELLED', false],
  ['COMPLETED', ' COMPLETED', false],
  ['PENDING', ' PENDING', false],
])('within its times, an authorisation that is %s shows "%s"', (status, text, mayFly) => {
  jest.useFakeTimers({ now: new Date(HOUR.startTime) });
  expect(getVerdict(authorisation({ status }), 'UTC')).toEqual({ text, mayFly });
});

test.each([
  ['AUS_CASA_AUTHORISATION', 'DECLARED', 'CASA Automated Authorisation Instrument Created 55'],
  ['AUS_CASA_AUTHORISATION', 'CANCELLED', 'Automated Authorisation Request Cancelled 55'],
  ['AUS_CASA_AUTHORISATION', 'PENDING', '55'],
  ['NZL_AIRSHARE', 'APPROVED', 'AirShare Authorisation Request Approved (55)'],
  ['NZL_AIRSHARE', 'NEWER_THAN_THE_APP', '55'],
  ['USA_LAANC', 'APPROVED', '55'],
])('%s, %s, is tagged "%s"', (authorisationType, status, label) => {
  expect(getAuthorityLabel(authorisation({ authorisationType, status }))).toBe(label);
});

test('conditions become paragraphs, each with its first anchor as a link', () => {
  const conditionList = ['See <a href="a.pdf">this</a> or <a href="b">that</a>', null, 'Open <a href="c">end'];
  expect(getConditionsText(authorisation({ conditionList }))).toBe(
    'See [a.pdf](a.pdf) or <a href="b">that</a>\n\nOpen <a href="c">end\n\n',
  );
  expect(getConditionsText(authorisation({ conditionList: null }))).toBe('');
});
