import type { OperatorType } from '@/features/notifications/types';
import { AuthorisationType, CountryCode } from '../types';

/** The authorisation that the app can request automatically in each jurisdiction. */
export const JURISDICTION_WITH_AUTOMATED_AIRSPACE_AUTHORIZATION: { [jurisdiction: string]: AuthorisationType } = {
  [CountryCode.NZL]: AuthorisationType.NZL_AIRSHARE,
  [CountryCode.USA]: AuthorisationType.USA_LAANC,
};

type RulesetNames = { shortName: string; longName: string };

/** By jurisdiction, then by ruleset. The empty key is for no choice. */
export const RulesetMappedNames: { [jurisdiction: string]: { [ruleset: string]: RulesetNames } } = {
  [CountryCode.AUS]: {
    RECREATIONAL: { shortName: 'For Fun', longName: 'For Fun - Model Aircraft' },
    EXCLUDED: { shortName: 'Ex-Cat', longName: 'Ex-Cat - Excluded RPA' },
    INCLUDED: { shortName: 'ReOC', longName: 'ReOC - Included RPA' },
  },
  [CountryCode.NZL]: {
    101: { shortName: '101', longName: '101 - NZL' },
    102: { shortName: '102', longName: '102 - NZL' },
  },
  [CountryCode.USA]: {
    PART_107: { shortName: 'PART_107', longName: 'USA - Part 107' },
  },
  '': { '': { shortName: 'NA', longName: 'NA' } },
};

export const getRulesetNames = (jurisdiction?: string | null, ruleset?: string | null): RulesetNames | undefined =>
  RulesetMappedNames[jurisdiction ?? '']?.[ruleset ?? ''];

export const DEFAULT_RULESET = 'EXCLUDED';

const OPERATOR_TYPES: { [ruleset: string]: OperatorType } = {
  RECREATIONAL: 'AU_RECREATIONAL',
  EXCLUDED: 'AU_COMMERCIAL_EXCLUDED',
  INCLUDED: 'AU_REOC',
};

export const rulesetToOperatorType = (ruleset?: string | null): OperatorType | undefined =>
  OPERATOR_TYPES[ruleset ?? ''];

/** Whether a pilot under this ruleset still has notifications of the jurisdiction to read. */
export const hasUnreadFor = (
  ruleset: string | null | undefined,
  notifications?: Partial<Record<OperatorType, boolean>>[] | null,
): boolean => {
  const type = rulesetToOperatorType(ruleset);
  return Boolean(type && notifications?.some((notification) => notification[type] === false));
};

/** Whether a notification for these operator types applies to a pilot under this ruleset. */
export const matchRuleset = (ruleset?: string | null, operatorTypes?: string[] | null): boolean => {
  const type = rulesetToOperatorType(ruleset);
  return !type || !operatorTypes?.length || operatorTypes.includes(type);
};
