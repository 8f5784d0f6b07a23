import type { Geometry } from 'geojson';
import { entriesOf } from '@/core/general';
import { MESSAGE_PREFIXES } from '@/features/airspace/rules/card/outcomes';
import type { ResultReading } from '@/features/airspace/rules/missionOutcomes';
import { type CheckedRule, RuleOutcome } from '@/features/airspace/types';

export const PLANNED_READING: ResultReading = {
  advisesAuthorisation: false,
  getRuleOutcome: (messages, box) => {
    const text = messages?.[`${MESSAGE_PREFIXES[box]}Outcome`];
    return typeof text === 'string' ? text : messages?.adviseMessage || messages?.blockMessage || '';
  },
  getRuleAWDescription: (messages) => messages?.aerowyndDescription || messages?.regulatorDescription || '',
  marksAdvice: true,
};

/** The last outcome of a rule gives the message and decides whether there is a map; the map shows all of them. */
export const mergeOutcomes = (outcomes: CheckedRule[]): { message?: string; intersectingGeometries?: Geometry[] } => {
  const last = outcomes.at(-1);
  const hasMap = last?.intersectingGeometry && last.outcome !== RuleOutcome.PASS;
  return {
    message: last?.message?.trim() || undefined,
    intersectingGeometries: hasMap ? entriesOf(outcomes.map((one) => one.intersectingGeometry ?? null)) : undefined,
  };
};
