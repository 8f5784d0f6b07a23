import { getHasAirspaceAuthorisation } from '@/features/missions/rules/authorities';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import type { DisplayableMission } from '@/features/missions/types';

const PANELS = [
  'Airspace Notices',
  'Mission Details',
  'Authorities',
  'Mission Approval',
  'Mission Notes',
  'Mission Comms',
  'Mission Documentation',
  'Maintenance',
] as const;

export type PanelTitle = (typeof PANELS)[number];

/** The titles of the cards about a mission, in order. Includes the maintenance if the feature flags are not known. */
export const validatedPanels = (
  {
    latestApproval,
    airspaceAuthorisationList,
  }: Pick<DisplayableMission, 'latestApproval' | 'airspaceAuthorisationList'>,
  featureFlags?: string[] | null,
): PanelTitle[] =>
  PANELS.filter((title) => {
    if (title === 'Mission Approval') return latestApproval || getHasAirspaceAuthorisation(airspaceAuthorisationList);
    return title !== 'Maintenance' || !featureFlags || findSpecificOrgFeatureFlag(featureFlags, 'maintenance');
  });
