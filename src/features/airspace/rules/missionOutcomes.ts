import dayjs from 'dayjs';
import { uniq } from 'es-toolkit';
import { entriesOf } from '@/core/general';
import type { AirspaceCheckResult, CheckedRule, RuleMessages } from '../types';
import { getOutcomesOfBox, OUTCOME_BOXES, type OutcomeBoxLook, type RuleGroup } from './card/outcomes';

/** The differences between showing the results of an instant mission's check and those of a plan's check. */
export type ResultReading = {
  /** A rule that requires an authorisation counts as advice if it has a message for that. */
  advisesAuthorisation: boolean;
  getRuleOutcome: (messages: RuleMessages | undefined, box: OutcomeBoxLook['outcome']) => string;
  getRuleAWDescription: (messages?: RuleMessages) => string;
  /** Whether the reasons of a rule with advice show a chevron even if they cannot be opened. */
  marksAdvice: boolean;
};

export type ShownRule = RuleGroup & { outcomes: CheckedRule[] };
export type ShownType = { look: OutcomeBoxLook; rules: ShownRule[] };

/** The boxes that are not empty, the most serious first, each with its rules in the checker's order. */
export const getAirspaceCheckOutcomesByType = (
  result: AirspaceCheckResult | null | undefined,
  { advisesAuthorisation }: ResultReading,
): ShownType[] =>
  OUTCOME_BOXES.map((look) => {
    const ofBox = getOutcomesOfBox(result, look.outcome, advisesAuthorisation);
    const rules = uniq(ofBox.map(({ code }) => code)).map((code) => {
      const outcomes = ofBox.filter((outcome) => outcome.code === code);
      // An outcome with an empty list of reasons still gets its row.
      const reasons = outcomes.flatMap(({ reason }) => (reason ? [entriesOf(reason)] : []));
      return { code, messages: result?.ruleMessages?.[code], outcomes, reasons };
    });
    return { look, rules };
  }).filter(({ rules }) => rules.length > 0);

/** The end of the time for which a check was made. The duration is in seconds. */
export const getPlanEnd = (
  parameters: { startTime?: string; endTime?: string; duration?: number } | null,
): string | undefined => {
  const { startTime, endTime, duration = 0 } = parameters ?? {};
  const end = dayjs.utc(startTime ?? null).add(duration, 'second');
  return endTime || (end.isValid() ? end.toISOString() : undefined);
};
