/** Also the default duration of a mission or an airspace check. */
export const SECONDS_IN_AN_HOUR = 3600;
/** The mission list shows a notice while more missions than this are being cloned. */
export const CLONING_MISSION_LIMIT = 2;
/** Missions of a higher feature level need a newer app. */
export const SUPPORTED_MISSION_FEATURE_LEVEL = 2;
/** Between two reminders of a running flight. */
export const MISSION_NOTIFICATION_INTERVAL_IN_MINUTES = 20;

/** Mission statuses in the order of the mission list; a mission in `STARTED` is in progress. */
export const STATUS_PRIORITY: Record<'STARTED' | 'PENDING' | 'DONE', readonly string[]> = {
  STARTED: ['FLYING', 'ON_SITE', 'DONE_FLYING'],
  PENDING: ['PREPARED', 'ACTIVATED', 'READY_TO_FLY'],
  DONE: ['COMPLETED', 'CANCELLED'],
};

/** Workflow steps that do not post the mission while automatic sync is off. */
export const MANUAL_MODE_EXCLUDED_MISSION_STEPS: readonly string[] = [
  'pre-departure',
  'pre-mission',
  'pre-flight',
  'flying',
  'post-flight',
  'post-mission',
];

export const BACK_UP_MODAL_TITLE = 'Unable To Sync Mission';
export const DRAFT_AGAIN = {
  title: 'Mission Status Has Changed',
  text: 'The mission status has changed. The Mission is no longer Ready to Fly.',
};

export const BACK_UP_MODAL_MESSAGE = [
  "Mission may have been deleted/cancelled on the server or you're not the RPIC anymore.",
  'See the Tamsell for more information.',
  'You may delete this mission or create a backup of it.',
].join('\n');
export const BACK_UP_MODAL_MESSAGE_IN_DETAILS_VIEW =
  '\n\nDeleting this mission will navigate you to Mission List screen while creating a backup will let you proceed with flying this mission.';
export const BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION =
  'The mission is no longer available for update, would you like to create a backup?';
export const BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION =
  'You no longer have access to this mission. Would you like to create a backup?';
export const BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED =
  'The mission has been changed and is no longer compatible with the copy stored in the Orvane. Would you like to create a backup, or use the server copy?';

export const CLONING_MISSION_PROMPT_TEXT =
  "Looks like you're cloning several missions. The app is currently computing your records. Please wait a moment.";
