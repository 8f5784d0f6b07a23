import { VisualLineOfSight } from '@/features/missions/types';
import { config } from '@/platform/config';
import { locale } from '@/platform/locale';

export const NEW_MISSION_FORM_ERROR_MESSAGES = {
  GPS_NOT_AVAILABLE: 'GPS Not Available',
  OFFLINE: 'Offline',
  REQUIRED: 'Required',
  AIRSPACE_CHECK_NOT_AVAILABLE: 'Airspace Check Not Available',
} as const;

// Why a draft can no longer be edited.
export const BEFORE_MISSION_IMPLEMENTATION_MESSAGE = 'The mission planning was completed on another device';
export const ON_MISSION_IMPLEMENTATION_MESSAGE = 'The mission is being flown on another device';
export const CANCELLED_MISSION_MESSAGE = 'The mission was cancelled on another device';
export const DONE_MISSION_MESSAGE = 'The mission was completed on another device';
export const UNHANDLED_MISSION_MESSAGE = 'The mission was changed on another device';

export const timeZonePickerItems = [{ id: 1, label: locale.timeZone() }];
export const timeOfDayPickerItems = [
  { id: 1, label: 'Day' },
  { id: 2, label: 'Night' },
];
export const visualLineOfSightPickerItems = [
  { id: 1, label: VisualLineOfSight.VLOS },
  { id: 2, label: VisualLineOfSight.EVLOS },
  { id: 3, label: VisualLineOfSight.BVLOS },
];

// The addresses of the map service. Requests carry its public token.
export const MapboxBaseUrl = `${config.MAP_BASE_URL}/geocoding/v5/mapbox.places/`;
/** @public No airspace check asks for tiles yet. */
export const MapboxTilequeryUrl = `${config.MAP_BASE_URL}/v4/`;
export const accessToken = config.MAP_ACCESS_TOKEN;
