import type { Point } from 'geojson';

/** Everything that the server needs to find a NOTAM again. */
export type NotamId = { id: string; location: string; fir: string };

export type MissionNotam = NotamId & {
  /** The subject: second and third letter of the Q-code. */
  entity?: string;
  completeMessage: string;
  position?: Point | null;
};

export type NotamAccessState =
  { state: 'unknown' | 'readOnly' | 'search'; integration?: undefined } | { state: 'login'; integration: string };

export enum NotamFailure {
  CREDENTIALS = 'CREDENTIALS',
  REJECTED = 'REJECTED',
  INVALID_REQUEST = 'INVALID_REQUEST',
  NOT_FOUND = 'NOT_FOUND',
  NO_RESPONSE = 'NO_RESPONSE',
  SERVER = 'SERVER',
}

export const NOTAM_CHANGE_TIMEOUT_MESSAGE = 'Change mission NOTAM timeout';

/** The message in the user's credentials log for an integration that has rejected the login. */
export const INVALID_CREDENTIALS_MESSAGE = 'INVALID_CREDENTIALS';

/**
 * The error code of a search that failed for another reason than a wrong aerodrome code. Shown to the user as it is.
 */
export const SEARCH_FAILED = 'Server Error';

export type NotamChange = 'add' | 'remove';

export type NotamRow = {
  /** Absent when only the success is known. */
  change?: NotamChange;
  /** `settling`: succeeded, shown for a moment longer. */
  status: 'busy' | 'settling' | 'failed';
  failure?: NotamFailure;
  detail?: string;
};

export type MissionNotamsState = {
  /** By `notamRowKey`. Without a row, nothing is pending. */
  rows: Record<string, NotamRow>;
  /** By mission id. */
  missionUpdatesInFlight: Record<string, number>;
};

export const INITIAL_MISSION_NOTAMS_STATE: MissionNotamsState = { rows: {}, missionUpdatesInFlight: {} };
