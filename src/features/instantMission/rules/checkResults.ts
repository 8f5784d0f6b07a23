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

/** Where the results of an instant mission's check and those of a planned mission's are read differently. */
export type ResultReading = {
  /** A rule that requires an authorisation counts as advice if it has a message for that. */
  advisesAuthorisation: boolean;
  getRuleOutcome: (messages: RuleMessages | undefined, box: OutcomeBoxLook['outcome']) => string;
  getRuleAWDescription: (messages?: RuleMessages) => string;
  /** The reasons of a rule with an advise message show a chevron even where nothing lies behind them. */
  marksAdvice: boolean;
};

export const INSTANT_READING: ResultReading = {
  advisesAuthorisation: true,
  getRuleOutcome: (messages, box) => messages?.[`${MESSAGE_PREFIXES[box]}Message`] ?? '',
  getRuleAWDescription: (messages) => messages?.aerowyndDescription ?? '',
  marksAdvice: false,
};

/** The checker answers so for a place in another jurisdiction. */
export const hasNoRules = (result: AirspaceCheckResult | null | undefined): boolean =>
  result?.flightStatus === FlightStatus.CAN_FLY && result.ruleOutcomes?.length === 0;

export type ShownRule = RuleGroup & { outcomes: CheckedRule[] };
export type ShownType = { look: OutcomeBoxLook; rules: ShownRule[] };

/** The boxes that hold anything, the gravest first, each with its rules in the order in which the checker names them. */
export const getAirspaceCheckOutcomesByType = (
  result: AirspaceCheckResult | null | undefined,
  { advisesAuthorisation }: ResultReading,
): ShownType[] =>
  OUTCOME_BOXES.map((look) => {
    const ofBox = getOutcomesOfBox(result, look.outcome, advisesAuthorisation);
    const rules = uniq(ofBox.map(({ code }) => code)).map((code) => {
      const outcomes = ofBox.filter((outcome) => outcome.code === code);
      // An empty list of reasons counts too.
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
