/** Makes a press on a notification open the app on Android. */
export const OPEN_APP = { id: 'default', launchActivity: 'default' } as const;

/** Makes iOS show a notification while the app is in front too. */
export const SHOWN_IN_FOREGROUND = { badge: true, sound: true, banner: true, list: true } as const;

/** The buttons of the reminder of a running flight. */
export const CONTINUE = { id: 'continue-flying', title: 'Continue' };
export const END_FLYING = { id: 'end-flying', title: 'End Flying' };
