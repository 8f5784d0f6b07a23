import { type DateFormats, formatOrgDateTimeRange } from '@/core/orgDates';
import { type AirspaceCheckParameters, CountryCode, type Ruleset } from '../../types';
import { getRulesetNames, RulesetMappedNames } from '../rulesets';

export type Condition = 'ruleset' | 'height' | 'radius' | 'time';

type Check = {
  parameters?: Partial<AirspaceCheckParameters>;
  jurisdiction?: string;
  /** The rulesets that the server lists. */
  rulesets?: Ruleset[];
  timeZone?: string;
  dateFormats?: Partial<DateFormats>;
};

export const getConditionLabels = ({ parameters = {}, jurisdiction, rulesets, timeZone, dateFormats }: Check) => {
  const { ruleset, maximumHeight, radius, startTime, endTime } = parameters;
  const shortName =
    rulesets?.find(({ identifier }) => identifier === ruleset)?.abbreviation ||
    getRulesetNames(jurisdiction, ruleset)?.shortName;
  return {
    ruleset: ruleset ? (shortName ?? '') : 'Set Category',
    height: maximumHeight ? `${maximumHeight} ft` : 'Set Max Height',
    radius: radius ? `${radius} m` : 'Set Operation Radius',
    time: timeZone ? formatOrgDateTimeRange(startTime, endTime, dateFormats, timeZone) : 'Set Duration',
  } satisfies Record<Condition, string>;
};

export type RulesetChoice = { identifier: string; title: string; record?: Ruleset };

/** The server's rulesets; without any, the built-in ones of the USA or else of Australia. */
export const getRulesetOptionsBasedOnJurisdiction = (jurisdiction?: string, rulesets?: Ruleset[]): RulesetChoice[] => {
  if (rulesets?.length)
    return rulesets.map((record) => ({ identifier: record.identifier, title: record.name, record }));
  const builtIn = RulesetMappedNames[jurisdiction === CountryCode.USA ? CountryCode.USA : CountryCode.AUS];
  return Object.entries(builtIn ?? {}).map(([identifier, { longName }]) => ({ identifier, title: longName }));
};
