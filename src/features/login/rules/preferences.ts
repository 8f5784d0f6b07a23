/** What the server keeps for a user of this app, by the name of its component. */
export const ORVANE_PREFERENCES = { ONBOARDING_DONE: 'orvane_onboardingDone' } as const;
export const { ONBOARDING_DONE } = ORVANE_PREFERENCES;
