/** User preferences that the app writes on the server. */
export const ORVANE_PREFERENCES = { ONBOARDING_DONE: 'orvane_onboardingDone' } as const;

/** Screens of the server's help entries. */
export enum ENHANCED_HELP_SCREEN {
  MISSION_COMPLETION_DIALOGUE = 'mission-completion-dialogue',
  BATTERY_SET_ADD_DIALOGUE = 'battery-set-add-dialogue',
  BATTERY_SET_EDIT = 'battery-set-edit',
  MISSION_EDIT_V2_DIALOGUE = 'mission-edit-v2-dialogue',
  BATTERY_ADD_DIALOGUE = 'battery-add-dialogue',
  BATTERY_EDIT = 'battery-edit',
  PERSONNEL_REGISTER = 'personnel-register',
  RPA_ADD_DIALOGUE = 'rpa-add-dialogue',
}
