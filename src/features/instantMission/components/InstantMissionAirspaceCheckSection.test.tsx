import { act, fireEvent, screen } from '@testing-library/react';
import { type AirspaceCheckResult, FlightStatus, RuleOutcome, type RuleReason } from '@/features/airspace/types';
import {
  startInstantMissionAirspaceCheckLoading,
  stopInstantMissionAirspaceCheckLoading,
} from '@/features/asyncState/actions';
import { drawWith } from '@/testing/mapStyle';
import { startApp } from '@/testing/startApp';
import { instantMissionUpdateAirspaceCheckResult } from '../actions';
import type { InstantAirspaceCheckParameters } from '../types';
import { InstantMissionAirspaceCheckSection } from './InstantMissionAirspaceCheckSection';

const { AUTHORISATION_REQUIRED, BLOCK, PASS } = RuleOutcome;
const reason = (fields: Partial<RuleReason>) => [fields as RuleReason];
const RESULT: Partial<AirspaceCheckResult> = {
  flightStatus: FlightStatus.CANNOT_FLY,
  ruleOutcomes: [
    { code: '1', outcome: PASS },
    { code: '9', outcome: BLOCK, reason: reason({ type: 'DAYTIME' }) },
    { code: '2', outcome: BLOCK },
    { code: '9', outcome: BLOCK, reason: [] },
    { code: '9', outcome: BLOCK, reason: reason({ type: 'ADVISORY', name: 'Bats', message: 'They fly at dusk' }) },
    { code: '5', outcome: AUTHORISATION_REQUIRED },
    { code: '6', outcome: AUTHORISATION_REQUIRED },
  ],
  ruleMessages: { 9: { name: 'Night', blockMessage: 'Too dark' }, 5: { name: 'Permit', adviseMessage: 'Ask' } },
  sunsetAndRise: { civilTwilightStart: '2030-05-01T06:00:00Z', civilTwilightEnd: '2030-05-01T06:30:00Z' },
};

const check = (startTime: string) => ({ startTime, duration: 3600 }) as InstantAirspaceCheckParameters;

const show = async (
  result: Partial<AirspaceCheckResult> | null,
  instantMissionAirspaceMessage: string | null = null,
) => {
  const app = await startApp([], {
    AirspaceReducer: { timezone: 'UTC' },
    InstantMissionReducer: {
      airspaceResult: result as AirspaceCheckResult,
      instantMissionAirspaceMessage,
      airspaceCheckParameters: check('2030-05-01T06:00:00Z'),
    },
  });
  drawWith(app, <InstantMissionAirspaceCheckSection />);
  return app;
};
const press = (name: string | RegExp) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1) as Element);
const colourOf = (text: RegExp) => getComputedStyle(screen.getByText(text)).color;

test.each([
  [null, null, 'Airspace Check Unavailable'],
  [null, 'Not here', 'Not here'],
  [{ flightStatus: FlightStatus.CAN_FLY, ruleOutcomes: [] }, null, /different jurisdiction/],
  [{ flightStatus: FlightStatus.CAN_FLY }, null, /^Last updated: 2030-05-01 06:00/],
])('%j with the message %s has no box', async (result, message, text) => {
  await show(result, message);
  expect(screen.getByText(text)).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});

test("the most serious outcome opens all rules, in the checker's order, and their reasons", async () => {
  await show(RESULT);
  press('BLOCK, 2');
  press('BLOCK, 2');
  expect(screen.getAllByRole('button').map((button) => button.textContent?.replace(/[^\w]/g, ''))).toEqual([
    'BLOCK2',
    'BLOCK2',
    '3Night',
    '',
    'ADVISE1',
    'PASS1',
    'Cancel',
    'OK',
  ]);
  press('Night');
  expect(screen.getByText('Too dark')).toBeTruthy();
  expect(colourOf(/Plan Start: 06:00/)).toBe(colourOf(/Day Start/));
  expect(colourOf(/Plan End: 07:00/)).not.toBe(colourOf(/Day End/));
  press(/Bats/);
  expect(screen.getByText('They fly at dusk')).toBeTruthy();
});

test('an open section is open again after the next check', async () => {
  const { dispatch } = await show(RESULT);
  for (const name of ['BLOCK, 2', 'ADVISE, 1', 'Permit', 'View Rule']) press(name);
  act(() => void dispatch(startInstantMissionAirspaceCheckLoading()));
  expect(document.body.textContent).toBe('Airspace CheckChecking Airspace...');
  const result = RESULT as AirspaceCheckResult;
  act(() => {
    dispatch(instantMissionUpdateAirspaceCheckResult(result, 'SUCCESS', check('2030-05-01T06:05:00Z')));
    dispatch(stopInstantMissionAirspaceCheckLoading());
  });
  for (const text of [/Last updated: 2030-05-01 06:05/, 'Permit', 'Operating Rule 5'])
    expect(screen.getByText(text)).toBeTruthy();
});
