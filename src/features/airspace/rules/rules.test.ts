import { type AirspaceCheckResult, AirspaceCheckSupport, AuthorisationType, FlightStatus } from '../types';
import { summariseValidity } from './authorisation';
import { chooseRuleset } from './check';
import { getAirspaceAuthorizationCheckUIValue, getAirspaceCheckUIValue } from './displayValues';
import { getAirspaceCheckMessage, getMarkedDownFromRecord } from './texts';
import { toCheckTime } from './window';

test.each([
  [{ offered: ['INCLUDED', 'EXCLUDED'] }, 'EXCLUDED'],
  [{ offered: ['INCLUDED', 'EXCLUDED'], foundOwnChecker: true }, 'INCLUDED'],
  [{ offered: ['101', '102'], stored: '102' }, '102'],
  [{ offered: ['101', '102'], stored: 'EXCLUDED' }, '101'],
  [{ before: ['101'] }, '101'],
  [{ stored: 'EXCLUDED' }, undefined],
])('the ruleset for %j is %s', (choice, chosen) => {
  expect(chooseRuleset({ offered: [], before: [], foundOwnChecker: false, ...choice })).toBe(chosen);
});

test.each([
  [['VALID', 'INVALID', 'PENDING'], 'INVALID'],
  [['VALID', 'TERMINATED'], 'VALID'],
  [['NONE', 'TERMINATED'], 'TERMINATED'],
  [[], 'NONE'],
])('%j sum up to %s', (list, validity) => expect(summariseValidity(list)).toEqual({ validity }));

test.each([
  [FlightStatus.CAN_FLY, 'AUS', 'Pass', 'chevron-right', 'Auto Authorization Unavailable', 'signal-stream'],
  [FlightStatus.CANNOT_FLY, 'USA', 'Block', 'xmark', 'Authorization', 'xmark'],
  [FlightStatus.NA, 'NZL', 'Not Available', 'drone', 'Authorisation', 'signal-stream'],
  ['NEWER', 'NZL', 'Airspace Check', 'drone', 'Authorisation', 'drone'],
])('the rows for %s in %s', (flightStatus, jurisdiction, airspaceCheckLabel, icon, authorizationLabel, progress) => {
  const offer = {
    automatedAuthorisationAvailable: true,
    availableAutomatedAuthorisationList: Object.values(AuthorisationType),
  };
  const result = { flightStatus, jurisdiction, ...offer } as AirspaceCheckResult;
  const record = { airspaceCheckSupport: AirspaceCheckSupport.AUTHORISATION_CHECK };
  const asked = [{ status: 'APPROVED' }, { status: 'PENDING' }];
  expect(getAirspaceCheckUIValue(result, record)).toMatchObject({ airspaceCheckLabel, icon });
  expect(getAirspaceAuthorizationCheckUIValue(result, asked, record)).toMatchObject({
    authorizationLabel,
    icon: progress,
  });
});

test.each([
  [{ notSupported: true }, 'Airspace Check Not Available'],
  [{ notSupported: true, rulesetName: ' ReOC ' }, 'Airspace check not available in this jurisdiction for ruleset ReOC'],
  [{ status: FlightStatus.CAN_FLY, rulesetName: 'ReOC' }, undefined],
])('the message for %j', (check, message) => expect(getAirspaceCheckMessage(check)).toBe(message));

test('only the first link of an announcement becomes markdown', () => {
  expect(getMarkedDownFromRecord('See <a href="https://a/$&" rel="x">this</a>, <a href="b">that</a>')).toBe(
    'See [https://a/$&](https://a/$&), <a href="b">that</a>',
  );
});

test.each([
  ['America/St_Johns', '2026-05-01T07:30:00-02:30'],
  ['Nowhere/Known', '2026-05-01T10:00:00Z'],
])('a time in %s', (zone, text) => expect(toCheckTime('2026-05-01T10:00:00.500Z', zone)).toBe(text));
