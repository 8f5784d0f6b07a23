export const AIRSPACE_LABEL = 'Airspace Check';
export const AIRSPACE_CHECK_LOADING_LABEL = 'Checking Airspace';
export const AIRSPACE_CHECK_FAILED_LABEL = 'Airspace could not be checked';
export const NO_CURRENT_CHECK_LABEL = 'No current airspace check';

export const BLOCK_LABEL = 'Block';
export const ADVISE_LABEL = 'Advise';
export const PASS_LABEL = 'Pass';
export const NOT_AVAILABLE_LABEL = 'Not Available';
export const INCOMPLETE_LABEL = 'Incomplete';

export const AIRSPACE_AUTHORIZATION_AVAILABLE = 'Authorization Available';
export const AIRSPACE_AUTHORIZATION_UNAVAILABLE = 'Auto Authorization Unavailable';
export const AIRSPACE_AUTHORIZATION_DEFAULT_LABEL = 'Authorisation';
export const AIRSPACE_AUTHORIZATION_DEFAULT_LABEL_US = 'Authorization';

/** `width` is relative to the other buttons. */
export type TabButton = { title: string; width: number; index: number };

export const AIRSPACE_TAB_BUTTONS: TabButton[] = [
  { title: 'AIRSPACE CHECK', width: 1, index: 0 },
  { title: 'INFO', width: 0.5, index: 1 },
];

export const NOTIFICATIONS_TAB_BUTTONS: TabButton[] = [
  { title: 'NOTIFICATIONS', width: 1, index: 0 },
  { title: 'HELP AND RESOURCES', width: 1, index: 1 },
];
