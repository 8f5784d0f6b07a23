export enum StatusCode {
  UNAUTHORISED = 401,
  /** Also the answer to a jurisdiction look-up outside every supported jurisdiction. */
  NO_RESULT = 404,
}

/** Raised in sagas as the error itself, its message or its name. */
export enum CustomErrorName {
  TIMEOUT = 'timeout',
  CANCELLED = 'cancelled',
  AIRSPACE_CHECKER_NOT_AVAILABLE = 'airspace_checker_not_available',
  INSTANT_MISSION_AIRSPACE_CHECKER_NOT_AVAILABLE = 'instant_mission_airspace_checker_not_available',
  PROCESS_DRAFT_MISSION = 'process_draft_mission',
  INVALID_JURISDICTION = 'invalid_jurisdiction',
  OTHER = 'other',
  INVALID_COORDINATES = 'invalid_coordinates',
}

/** Messages of errors whose name is a `CustomErrorName`. */
export enum CustomErrorMessage {
  FETCH_SERVER_DOCUMENTATION = 'fetch_server_documentation',
  FETCH_MISSION_BY_ID = 'fetch_mission_by_id',
  SYNC_MISSION_BY_ID = 'sync_mission_by_id',
  UPDATE_MISSION_PLAN_DOCUMENTATION = 'update_mission_plan_documentation',
}

/** The server's code for a missing form response. */
export const NOT_NULL = 'NotNull';

export const INSTANT_MISSION_ERRORS = { ORG_SETUP_WORKFLOW: 'Error in org setup: workflow' } as const;
