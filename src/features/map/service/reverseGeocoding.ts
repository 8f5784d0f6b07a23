import { reverseGeocoding } from '@/api/map';
import type { Coordinate } from '../types';
import { getPlacesUrl } from './placeSearch';

/** Asks the map service which places are at a position. */
export const queryUserPosition = (longitude: number, latitude: number) =>
  reverseGeocoding(getPlacesUrl(`${longitude},${latitude}`));

/** The name of the street, or else of the locality. Null if there is neither, or if the service cannot be reached. */
export const getReverseGeocodingName = async ({ longitude, latitude }: Coordinate): Promise<string | null> => {
  try {
    const { features } = await queryUserPosition(longitude, latitude);
    const nameOf = (kind: string) => features.find((place) => place?.place_type?.[0] === kind)?.text;
    return nameOf('address') || nameOf('locality') || null;
  } catch {
    return null;
  }
};

export const getDefaultName = async ({ longitude, latitude }: { [axis in keyof Coordinate]?: number | null }) =>
  typeof longitude === 'number' && typeof latitude === 'number'
    ? getReverseGeocodingName({ longitude, latitude })
    : null;
