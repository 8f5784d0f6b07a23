import type { Geometry, MultiPolygon, Point, Polygon } from 'geojson';
import type { LngLat, MapFeature } from '@/features/map/types';
import type { Craft } from '@/features/planMission/types';

export enum FlightStatus {
  CAN_FLY = 'CAN_FLY',
  CAN_FLY_CONDITIONS = 'CAN_FLY_CONDITIONS',
  CANNOT_FLY = 'CANNOT_FLY',
  NA = 'NA',
  NOT_RUN = 'NOT_RUN',
}

export enum RuleOutcome {
  BLOCK = 'BLOCK',
  AUTHORISATION_REQUIRED = 'AUTHORISATION_REQUIRED',
  ADVISE = 'ADVISE',
  PASS = 'PASS',
  NA = 'NA',
  NONE = 'NONE',
}

export enum AirspaceCheckSupport {
  NONE = 'NONE',
  AUTHORISATION_CHECK = 'AUTHORISATION_CHECK',
  AIRSPACE_CHECK = 'AIRSPACE_CHECK',
}

export enum AuthorisationType {
  AUS_CASA_AUTHORISATION = 'AUS_CASA_AUTHORISATION',
  AUS_ASA_FIMS = 'AUS_ASA_FIMS',
  NZL_AIRSHARE = 'NZL_AIRSHARE',
  USA_LAANC = 'USA_LAANC',
}

export enum AuthorisationStatus {
  PENDING = 'PENDING',
  APPROVED = 'APPROVED',
  REJECTED = 'REJECTED',
  CANCELLED = 'CANCELLED',
  COMPLETED = 'COMPLETED',
  PROVISIONAL = 'PROVISIONAL',
  DECLARED = 'DECLARED',
}

export enum Validity {
  NONE = 'NONE',
  INVALID = 'INVALID',
  PENDING = 'PENDING',
  VALID = 'VALID',
  TERMINATED = 'TERMINATED',
}

/** The jurisdictions that have rules of their own in the app. */
export enum CountryCode {
  AUS = 'AUS',
  NZL = 'NZL',
  USA = 'USA',
}

/** The way in which a map reacts to a tap. */
export enum TapResponse {
  AirspaceChecker = 'AirspaceChecker',
}

export const DefaultDurationInHour = 1;
export const DefaultFlyHeightInFeet = 400;
export const DefaultFeatureSearchRadiusInMeter = 0;
export const EXTERNAL_TOKEN_VALIDITY_IN_MINUTES = 30;
export { DEFAULT_FLIGHT_AREA_RADIUS_METRES as DefaultAirspaceCheckRadiusInMeter } from '@/features/map/types';

// ---- Jurisdictions

export type Ruleset = { id: number; identifier: string; name: string; abbreviation: string };

export type AuthorisationSettings = {
  type: AuthorisationType;
  mobileAuthorisationUiMode: 'NONE' | 'EMBEDDED' | 'EXTERNAL';
  mobileAuthorisationUiUrl: string;
};

export type AirspaceJurisdiction = {
  id: number;
  identifier: string;
  name: string;
  boundary: Polygon | MultiPolygon;
  hasAirspaceChecker: boolean;
  /** Null if the jurisdiction uses the platform's checker. */
  airspaceCheckerUrl: string | null;
  rulesetList: Ruleset[];
  airspaceCheckSupport: AirspaceCheckSupport;
  authorisationSettingsList: AuthorisationSettings[];
};

export type CachedJurisdiction = {
  /** Its identifier, the key of the cache. */
  jurisdiction: string;
  boundary: Polygon | MultiPolygon;
  hasAirspaceChecker: boolean;
  airspaceCheckerUrl?: string | null;
  rulesetIdentifiers: string[];
  updatedAt: string;
};

// ---- The check

/** An RPA of the mission being planned. Has only its id if the planning details do not know it. */
export type AirspaceCheckRpa = Partial<Craft> & { id: number };

export type AirspaceCheckParameters = {
  ruleset?: string;
  jurisdiction?: string;
  /** Feet. */
  maximumHeight: number;
  /** The first is null while a plan has only additional RPAs. */
  rpaList: (AirspaceCheckRpa | null)[];
  startTime: string;
  endTime: string;
  /** Hours of a "Next" choice, which begins anew with each tap; null for a window picked by hand. */
  duration: number | null;
  /** Metres; null if the area is not a single circle. */
  radius: number | null;
  nearestFeatureSearch: boolean;
  nearestFeatureSearchRadiusMeters: number;
  /** The ruleset that the user picked. */
  record?: Ruleset;
};

export type AirspaceCheckCommand = Omit<AirspaceCheckParameters, 'duration' | 'radius' | 'record'> & {
  location: Polygon | MultiPolygon | Point;
};

/** The parts of the open plan that its verdict depends on. */
export type PlannedCheck = {
  location: AirspaceCheckCommand['location'];
  /** The ruleset of the plan's workflow. */
  ruleset?: string;
  /** Feet. */
  maximumHeight: number;
  missionDate: string | null;
  /** Seconds. */
  missionEstimatedTime: number | null;
  craftIds: (number | null)[];
};

/** The last verdict on the open plan. The result is null if the place is out of scope. */
export type PlanVerdict = { plan: PlannedCheck; result: AirspaceCheckResult | null; time: string };

export type RuleReason = {
  /** Such as AERODROME, ADVISORY, ELECTRICITY_LINE. */
  type: string;
  identifier: string;
  subClass: string;
  name: string;
  message: string;
  state?: 'ACTIVATED' | 'DEACTIVATED';
};

export type CheckedRule = {
  code: string;
  outcome: RuleOutcome;
  message?: string;
  intersectingGeometry?: Geometry | null;
  reason?: RuleReason[];
};

export type RuleMessages = {
  name: string;
  blockMessage?: string;
  adviseMessage?: string;
  passMessage?: string;
  blockOutcome?: string;
  adviseOutcome?: string;
  passOutcome?: string;
  aerowyndDescription?: string;
  regulatorDescription?: string;
};

export type Aerodrome = {
  code: string;
  name: string;
  operator: string;
  contacts: { type: string; contact: string }[];
  frequencies: { abbreviation: string; frequency: string }[];
};

export type SunsetAndRise = {
  sunrise?: string;
  sunset?: string;
  civilTwilightStart?: string;
  civilTwilightEnd?: string;
  results?: { civil_twilight_begin: string; civil_twilight_end: string };
};

export type AirspaceDataset = { identifier: string; version?: string };

/** The answer of an airspace checker. A jurisdiction may have its own checker, which omits what it does not know. */
export type AirspaceCheckResult = {
  flightStatus: FlightStatus;
  ruleOutcomes?: CheckedRule[];
  /** By rule code. */
  ruleMessages?: Record<string, RuleMessages>;
  /** By the identifier that a reason names. */
  aerodromes?: Record<string, Aerodrome>;
  /** Each may hold one HTML link. */
  announcementList?: string[];
  sunsetAndRise?: SunsetAndRise;
  timeZone: string;
  jurisdiction?: string;
  ruleset?: string;
  automatedAuthorisationAvailable?: boolean;
  availableAutomatedAuthorisationList?: AuthorisationType[];
  airspaceDatasetList?: AirspaceDataset[];
  /** Dataset identifiers by group. */
  automatedAuthorisationLayerGroups?: Record<string, string[]>;
};

// ---- The slice

/** Settings of a jurisdiction's own checker. The token itself lies in secure storage. */
export type AirspaceCheckExternalParams = { url: string | null; token: null; timestamp: string | null };

export type ValidDataset = { datasetIdentifier: string; value: string };

/** The features of an airspace layer that the user tapped last. */
export type MapLayersInfo = { properties: Record<string, unknown>[]; coordinates: LngLat };

export type AirspaceState = {
  airspaceInfoButton: boolean;
  jurisdictions: CachedJurisdiction[];
  validDatasets: ValidDataset[];
  mapLayersInfo?: MapLayersInfo;
  externalParams: AirspaceCheckExternalParams;
  /** The last record that was received, perhaps for a draft. The checkpoint's jurisdiction is in `jurisdiction`. */
  airspaceJurisdiction: AirspaceJurisdiction | null;
  errorMessage: string | null;
  lastLotamSearchGeometry: Geometry | null;
  /** The checked place while the search for its LOTAMs is running or has failed. */
  missedNoticeArea?: Geometry;
  timezone?: string;
  queryFeatures?: MapFeature[];
  nearbyFeatures?: MapFeature[];
  jurisdiction?: string;
  /** Incomplete when a setting was chosen before the first check. */
  airspaceCheckParameters?: Partial<AirspaceCheckParameters>;
  /** Null if the place is out of scope; absent before the first check and after a failed or cancelled one. */
  airspaceResult?: AirspaceCheckResult | null;
  /** Identifies the place and the conditions that the result was made for (`getCheckKey`). */
  resultKey?: number;
  /** The last verdict on a plan. Failed checks and checks of other places do not change it. */
  planVerdict?: PlanVerdict;
};

export const initialAirspaceState: AirspaceState = {
  airspaceInfoButton: false,
  jurisdictions: [],
  validDatasets: [],
  externalParams: { url: null, token: null, timestamp: null },
  airspaceJurisdiction: null,
  errorMessage: null,
  lastLotamSearchGeometry: null,
};

// ---- Display

export type AirspaceCheckUIValue = {
  airspaceCheckLabel: string;
  authorizationLabel: string;
  color: string;
  backgroundColor: string;
  borderColor: string;
  borderStyle: 'solid';
  borderWidth: number;
  disabled?: boolean;
  icon: string;
};
