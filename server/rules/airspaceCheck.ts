import distance from '@turf/distance';
import { aerodromes, clear, datasets, ruleMessages, tooHigh, ZONE_RADIUS, zones } from '../demo/airspace';
import { places } from '../demo/places';
import { centreOf, type Place } from '../geometry';
import type { AirspaceJurisdiction, CheckCommand, CheckResult } from '../types';
import { jurisdictionAt } from './jurisdictions';
import { sunTimes } from './sun';

const MAXIMUM_HEIGHT = 400;

/** The part of a check command that decides on its result. */
export type AirspaceQuestion = Pick<
  CheckCommand,
  'startTime' | 'endTime' | 'location' | 'maximumHeight' | 'jurisdiction' | 'ruleset'
>;
type Findings = Pick<CheckResult, 'flightStatus' | 'ruleOutcomes' | 'announcementList'>;

const findingsAt = (place: Place, jurisdiction: AirspaceJurisdiction | null, height: number): Findings => {
  if (jurisdiction?.airspaceCheckSupport !== 'AIRSPACE_CHECK') {
    return { flightStatus: 'NA', ruleOutcomes: [], announcementList: [] };
  }
  const zone = zones.find((one) => distance(one.place, place, { units: 'meters' }) <= ZONE_RADIUS);
  const found = zone ?? { flightStatus: 'CAN_FLY', ruleOutcomes: clear, announcementList: [] };
  const { flightStatus, ruleOutcomes, announcementList } = found;
  if (jurisdiction.identifier !== 'AUS' || height <= MAXIMUM_HEIGHT) {
    return { flightStatus, ruleOutcomes, announcementList };
  }
  const others = ruleOutcomes.filter(({ code }) => code !== tooHigh.code);
  return { flightStatus: 'CANNOT_FLY', ruleOutcomes: [...others, tooHigh], announcementList };
};

/** The result of an airspace check; undefined if the place is not in the jurisdiction `only`. */
export const checkAirspace = (command: AirspaceQuestion, only?: string): CheckResult | undefined => {
  const place = centreOf([command.location]) ?? places.outside;
  const jurisdiction = jurisdictionAt(place);
  if (only && jurisdiction?.identifier !== only) return undefined;

  const sun = sunTimes(new Date(command.startTime), place);
  const kinds = jurisdiction?.authorisationSettingsList.map(({ type }) => type) ?? [];
  return {
    ...findingsAt(place, jurisdiction, command.maximumHeight),
    ruleMessages,
    aerodromes,
    timeZone: 'Australia/Sydney',
    jurisdiction: jurisdiction?.identifier ?? command.jurisdiction ?? '',
    ruleset: command.ruleset ?? jurisdiction?.rulesetList[0]?.identifier ?? '',
    sunsetAndRise: {
      ...sun,
      results: { civil_twilight_begin: sun.civilTwilightStart, civil_twilight_end: sun.civilTwilightEnd },
    },
    automatedAuthorisationAvailable: kinds.length > 0,
    availableAutomatedAuthorisationList: kinds,
    airspaceDatasetList: Object.entries(datasets).map(([identifier, version]) => ({ identifier, version })),
    automatedAuthorisationLayerGroups: { AUS: ['aus_airspace'] },
  };
};
