import { jurisdictions } from '../demo/jurisdictions';
import { boundsOf, centreOf, type Place, touch } from '../geometry';
import type { AirspaceJurisdiction, LocationFeature } from '../types';

/** The jurisdiction of a place, with paths instead of addresses: see `withAddresses`. */
export const jurisdictionAt = ([longitude, latitude]: Place): AirspaceJurisdiction | null =>
  jurisdictions.find(({ boundary }) => {
    const bounds = boundsOf([boundary]);
    return bounds && touch(bounds, [longitude, latitude, longitude, latitude]);
  }) ?? null;

export const jurisdictionOf = (features: LocationFeature[]): AirspaceJurisdiction | null => {
  const centre = centreOf(features.map(({ geometry }) => geometry));
  return centre && jurisdictionAt(centre);
};

export const withAddresses = (jurisdiction: AirspaceJurisdiction, publicUrl: string): AirspaceJurisdiction => ({
  ...jurisdiction,
  airspaceCheckerUrl: jurisdiction.airspaceCheckerUrl && `${publicUrl}${jurisdiction.airspaceCheckerUrl}`,
  authorisationSettingsList: jurisdiction.authorisationSettingsList.map((settings) => ({
    ...settings,
    mobileAuthorisationUiUrl: `${publicUrl}${settings.mobileAuthorisationUiUrl}`,
  })),
});
