import type { Organisation } from '../types';

/** The platform may leave these out; the rest of the app counts on them. */
export const completeOrganisation = (organisation: Organisation): Organisation => ({
  ...organisation,
  name: organisation.name || `Organisation ${organisation.id}`,
  featureFlags: organisation.featureFlags ?? [],
});
