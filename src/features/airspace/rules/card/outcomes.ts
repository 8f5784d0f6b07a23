import dayjs from 'dayjs';
import { groupBy } from 'es-toolkit';
import { entriesOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { getTextColorOnFill } from '@/core/textColour';
import {
  type Aerodrome,
  type AirspaceCheckResult,
  type CheckedRule,
  type RuleMessages,
  RuleOutcome,
  type RuleReason,
} from '../../types';

const { black, gray1, rtfColor, exclamationYellow, unserviceableRed: red } = appColors;

export const OUTCOME_BOXES = [
  {
    outcome: RuleOutcome.BLOCK,
    icon: { name: 'xmark', type: 'FontAwesome6ios' },
    fill: red,
    iconColor: getTextColorOnFill(red),
    groupColor: red,
    countColor: red,
  },
  {
    outcome: RuleOutcome.ADVISE,
    icon: { name: 'exclamation', type: 'FontAwesome6' },
    fill: exclamationYellow,
    iconColor: black,
    groupColor: black,
    countColor: gray1,
  },
  {
    outcome: RuleOutcome.PASS,
    icon: { name: 'check', type: 'FontAwesome6' },
    fill: rtfColor,
    iconColor: getTextColorOnFill(rtfColor),
    groupColor: gray1,
    countColor: gray1,
  },
] as const;

export type OutcomeBoxLook = (typeof OUTCOME_BOXES)[number];

export type RuleGroup = {
  code: string;
  messages?: RuleMessages;
  /** One list for each outcome that gives reasons. */
  reasons: RuleReason[][];
};

type Result = AirspaceCheckResult | null | undefined;

/** With `advisesAuthorisation`, a rule that requires an authorisation counts as advice if it has an advice message. */
export const getOutcomesOfBox = (result: Result, box: RuleOutcome, advisesAuthorisation: boolean): CheckedRule[] => {
  const boxOf = ({ outcome, code }: CheckedRule) =>
    advisesAuthorisation &&
    outcome === RuleOutcome.AUTHORISATION_REQUIRED &&
    result?.ruleMessages?.[code]?.adviseMessage
      ? RuleOutcome.ADVISE
      : outcome;
  return entriesOf(result?.ruleOutcomes).filter((rule) => boxOf(rule) === box);
};

/** The rules of one box. Whole numbers come first among their codes, because an object orders its keys like that. */
export const getRuleGroups = (result: Result, box: RuleOutcome): RuleGroup[] => {
  const outcomes = getOutcomesOfBox(result, box, true);
  return Object.entries(groupBy(outcomes, ({ code }) => code)).map(([code, rules]) => ({
    code,
    messages: result?.ruleMessages?.[code],
    reasons: rules.map(({ reason }) => entriesOf(reason)).filter((reasons) => reasons.length > 0),
  }));
};

export const MESSAGE_PREFIXES = { BLOCK: 'block', ADVISE: 'advise', PASS: 'pass' } as const;

export const getRuleHeader = ({ messages }: RuleGroup, { outcome }: OutcomeBoxLook) =>
  messages?.[`${MESSAGE_PREFIXES[outcome]}Message`] ?? '';

export const getReasonTitle = ({ identifier, subClass, type }: RuleReason) =>
  identifier || subClass
    ? `${identifier ?? ''}${type === 'ELECTRICITY_LINE' ? 'KV' : ''}  ${subClass ?? ''}`
    : undefined;

export type ReasonDetails = {
  type: 'aerodrome' | 'advisory';
  header: string;
  rows: { label?: string; content: string }[];
};

const linesOf = <T>(list: T[] | undefined, write: (entry: T) => string) =>
  entriesOf(list)
    .map((entry) => `${write(entry)}\n`)
    .join('') || 'N/A';

const describeAerodrome = ({ code, name, frequencies, contacts, operator }: Aerodrome): ReasonDetails => ({
  type: 'aerodrome',
  header: entriesOf([code, name]).join(' '),
  rows: Object.entries({
    'Aerodrome ID': code,
    'Aerodrome Name': name,
    'Aerodrome Control Hours': '',
    'Aerodrome Type': '',
    'Aerodrome Frequencies': linesOf(frequencies, ({ abbreviation, frequency }) => `${abbreviation} ${frequency}`),
    'Aerodrome Phone': linesOf(contacts, ({ type, contact }) => `${type} ${contact}`),
    'Authority Name': operator,
    'Authority Address': '',
  }).map(([label, content]) => ({ label, content: content ?? '' })),
});

/** The details behind the reasons of one outcome: an aerodrome or else an advisory. */
export const getReasonDetails = (reasons: RuleReason[], result: Result): ReasonDetails | undefined => {
  const first = (wanted: string) => reasons.find(({ type }) => type === wanted);
  const aerodrome = result?.aerodromes?.[first('AERODROME')?.identifier ?? ''];
  if (aerodrome) return describeAerodrome(aerodrome);
  const content = first('ADVISORY')?.message;
  return content ? { type: 'advisory', header: reasons[0]?.name ?? '', rows: [{ content }] } : undefined;
};

/** Whether a time is within the day, including its first and last moment. False if any of the times is unknown. */
export const isInDaylight = (time?: string, dayStart?: string, dayEnd?: string) => {
  const [begin = 0, instant = 0, end = 0] = [dayStart, time, dayEnd].map((text) => dayjs(text ?? null).valueOf());
  return begin <= instant && instant <= end;
};
