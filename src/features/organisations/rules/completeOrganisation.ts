import type { Organisation } from '../types';

/** Fills in what the server may leave out but the app relies on. */
export const completeOrganisation = (organisation: Organisation): Organisation => ({
  ...organisation,
  name: organisation.name || `Organisation ${organisation.id}`,
  featureFlags: organisation.featureFlags ?? [],
});
