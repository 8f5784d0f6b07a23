import { MESSAGE_PREFIXES } from '@/features/airspace/rules/card/outcomes';
import type { ResultReading } from '@/features/airspace/rules/missionOutcomes';
import { type AirspaceCheckResult, FlightStatus } from '@/features/airspace/types';

export const INSTANT_READING: ResultReading = {
  advisesAuthorisation: true,
  getRuleOutcome: (messages, box) => messages?.[`${MESSAGE_PREFIXES[box]}Message`] ?? '',
  getRuleAWDescription: (messages) => messages?.aerowyndDescription ?? '',
  marksAdvice: false,
};

/** Whether the result has no rules. That is the checker's answer for a place in another jurisdiction. */
export const hasNoRules = (result: AirspaceCheckResult | null | undefined): boolean =>
  result?.flightStatus === FlightStatus.CAN_FLY && result.ruleOutcomes?.length === 0;
