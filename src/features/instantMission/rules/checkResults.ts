import dayjs from 'dayjs';
import { uniq } from 'es-toolkit';
import { entriesOf } from '@/core/general';
import {
  getOutcomesOfBox,
  MESSAGE_PREFIXES,
  OUTCOME_BOXES,
  type OutcomeBoxLook,
  type RuleGroup,
} from '@/features/airspace/rules/card/outcomes';
import { type AirspaceCheckResult, type CheckedRule, FlightStatus, type RuleMessages } from '@/features/airspace/types';
import type { InstantAirspaceCheckParameters } from '../types';

/** The differences between showing the results of an instant mission's check and those of a plan's check. */
export type ResultReading = {
  /** A rule that requires an authorisation counts as advice if it has a message for that. */
  advisesAuthorisation: boolean;
  getRuleOutcome: (messages: RuleMessages | undefined, box: OutcomeBoxLook['outcome']) => string;
  getRuleAWDescription: (messages?: RuleMessages) => string;
  /** Whether the reasons of a rule with advice show a chevron even if they cannot be opened. */
  marksAdvice: boolean;
};

export const INSTANT_READING: ResultReading = {
  advisesAuthorisation: true,
  getRuleOutcome: (messages, box) => messages?.[`${MESSAGE_PREFIXES[box]}Message`] ?? '',
  getRuleAWDescription: (messages) => messages?.aerowyndDescription ?? '',
  marksAdvice: false,
};

/** Whether the result has no rules. That is the checker's answer for a place in another jurisdiction. */
export const hasNoRules = (result: AirspaceCheckResult | null | undefined): boolean =>
  result?.flightStatus === FlightStatus.CAN_FLY && result.ruleOutcomes?.length === 0;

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

export const getPlanEnd = (parameters: Partial<InstantAirspaceCheckParameters> | null): string | undefined => {
  const { startTime, endTime, duration = 0 } = parameters ?? {};
  const end = dayjs.utc(startTime ?? null).add(duration, 'second');
  return endTime || (end.isValid() ? end.toISOString() : undefined);
};
