/** Label of a notice's audience; any other audience has none. */
export const LOTAM_AUDIENCE: Record<string, string> = {
  GENERAL: 'General Notice',
  FLIGHT_OPERATIONS: 'LOTAM',
};

/** Display name of a NOTAM integration; any other shows its code. */
export const GENERIC_INTEGRATION_CODE: Record<string, string> = { ASA: 'Airservices Australia' };
