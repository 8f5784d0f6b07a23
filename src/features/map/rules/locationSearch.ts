import type { LocationSearchResult, MapServicePlace } from '../types';

/** Whether the result is a saved location of the organisation. All others are places of the map service. */
export const isAerowyndLocation = (
  result: LocationSearchResult,
): result is Extract<LocationSearchResult, { type: 'aerowynd_location' }> => result.type === 'aerowynd_location';

const NUMBER = String.raw`(-?\d+(?:\.\d*)?)`;
const PAIR = new RegExp(String.raw`^\s*(?:Lat: )?${NUMBER}[,\s]+(?:Lng: )?${NUMBER}\s*$`, 'i');

const isLatitude = (value: number) => Math.abs(value) <= 90;

/** The places that a typed pair of coordinates can mean: one for each possible order of latitude and longitude. */
export const spacialGeocoder = (text: string): MapServicePlace[] => {
  const [, first, second] = PAIR.exec(text) ?? [];
  if (!first || !second) return [];
  const a = Number(first);
  const b = Number(second);
  const readings = [
    { latitude: a, longitude: b },
    { latitude: b, longitude: a },
  ];
  return readings
    .filter(({ latitude }) => isLatitude(latitude))
    .map(({ latitude, longitude }) => {
      const label = `Lat: ${latitude} Long: ${longitude}`;
      return {
        type: 'Feature',
        id: `latlng-${first}-${second}`,
        text: label,
        place_name: label,
        place_type: ['coordinate'],
        center: [longitude, latitude],
        geometry: { type: 'Point', coordinates: [longitude, latitude] },
        properties: {},
        bbox: null,
        relevance: null,
        address: null,
        context: null,
      };
    });
};

export const toPlaceResults = (places: MapServicePlace[]): LocationSearchResult[] =>
  places.map(({ id, center, place_name }) => ({ type: 'mapbox_location', id, center, placeName: place_name }));
