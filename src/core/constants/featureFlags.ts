/** Keys in an organisation's `featureFlags`. */
export enum FeatureFlag {
  CRP_TOOLS = 'orvaneCrpTools',
  AIRSPACE_CHECK = 'airspaceCheck',
  DUMMY_LOG_FILES = 'dummy-log-files',
  SERVICEABILITY_SIGNOFF = 'serviceabilitySignoff',
  RPA_LOG_COLLECTION = 'rpaLogCollection',
  /** Looked up in the personal organisation. */
  AUTO_BACKUP = 'orvaneAutoBackup',
  POST_FLIGHT_DURATION_EDIT = 'postFlightDurationEdit',
  ORVANE_CLONE_MISSIONS = 'orvaneCloneMissions',
  FEATURE_OFFLINE_MISSION_PLANNING = 'offlineMissionPlanning',
  WORKGROUPS = 'workgroups',
  EQUIPMENT = 'equipment',
  /** Either of the two is enough; looked up in the personal organisation. */
  PUSH_NOTIFICATIONS = 'pushNotifications',
  PUSH_NOTIFICATION = 'pushNotification',
  PROJECT_LIST = 'projects',
  MISSION_OBJECTIVES = 'missionObjectives',
  NOTAMS = 'notams',
  LOTAMS = 'notices',
}
