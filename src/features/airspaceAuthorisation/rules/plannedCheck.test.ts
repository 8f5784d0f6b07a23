import { getAirspaceCheckOutcomesByType } from '@/features/airspace/rules/missionOutcomes';
import { type AirspaceCheckResult, RuleOutcome } from '@/features/airspace/types';
import { DAM } from '@/testing/mapStyle';
import { mergeOutcomes, PLANNED_READING } from './plannedCheck';

const { ADVISE, AUTHORISATION_REQUIRED, BLOCK, PASS } = RuleOutcome;

test("a plan's check does not show rules that require an authorisation", () => {
  const result: Partial<AirspaceCheckResult> = {
    ruleOutcomes: [{ code: '5', outcome: AUTHORISATION_REQUIRED }],
    ruleMessages: { 5: { name: 'Permit', adviseMessage: 'Ask' } },
  };
  expect(getAirspaceCheckOutcomesByType(result as AirspaceCheckResult, PLANNED_READING)).toEqual([]);
});

test('a missing text of a rule is replaced by one of its other texts', () => {
  const messages = { name: '', blockOutcome: 'Blocked', adviseMessage: 'Mind', regulatorDescription: 'The law' };
  expect(PLANNED_READING.getRuleOutcome(messages, BLOCK)).toBe('Blocked');
  expect(PLANNED_READING.getRuleOutcome(messages, PASS)).toBe('Mind');
  expect(PLANNED_READING.getRuleAWDescription(messages)).toBe('The law');
});

test('the last outcome of a rule decides whether it has a map; a passed rule has none', () => {
  const point = { type: 'Point' as const, coordinates: DAM };
  const bare = { code: '3', outcome: ADVISE, message: ' ' };
  const placed = { ...bare, message: 'Near', intersectingGeometry: point };
  expect(mergeOutcomes([placed, bare, placed])).toEqual({ message: 'Near', intersectingGeometries: [point, point] });
  expect(mergeOutcomes([placed, bare])).toEqual({});
  expect(mergeOutcomes([{ ...placed, outcome: PASS }])).toEqual({ message: 'Near' });
});
