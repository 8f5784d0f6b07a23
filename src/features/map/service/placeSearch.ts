import { withTimeout } from 'es-toolkit';
import { getRequestHeaders } from '@/api/headers';
import { searchForMapboxLocations, searchForMissionLocations } from '@/api/missionPlanning';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { accessToken, MapboxBaseUrl } from '@/features/planMission/rules/constants';
import { toPlaceResults } from '../rules/locationSearch';
import type { LngLat, LocationSearchResult } from '../types';

const MOST_SAVED_LOCATIONS = 2;
const MOST_PLACES = 5;

/** Returns an empty list if the search fails or takes too long. The endpoints report the failure themselves. */
const orNone = (search: () => Promise<LocationSearchResult[]>) =>
  withTimeout(search, API_REQUEST_TIMEOUT).catch((): LocationSearchResult[] => []);

export const getPlacesUrl = (text: string) =>
  `${MapboxBaseUrl}${encodeURIComponent(text)}.json?access_token=${accessToken}`;

export const findSavedLocations = (text: string, orgId: number) =>
  orNone(async () =>
    (await searchForMissionLocations(text, orgId, await getRequestHeaders()))
      .filter(({ features }) => features?.length)
      .slice(0, MOST_SAVED_LOCATIONS)
      .map(({ id, name, derivedFromId, features }) => ({
        type: 'aerowynd_location',
        id,
        placeName: name,
        derivedFromId: derivedFromId ?? null,
        features: features ?? [],
      })),
  );

export const findPlaces = (text: string, near?: LngLat) =>
  orNone(async () => {
    const proximity = near ? `&proximity=${encodeURIComponent(near.join())}` : '';
    const { features } = await searchForMapboxLocations(`${getPlacesUrl(text)}&limit=${MOST_PLACES}${proximity}`);
    return toPlaceResults(features.filter((place) => place?.center?.length === 2));
  });
