import { BASE_URL } from '@/core/config';
import type { MapServicePlaces, RawMapStyle } from '@/features/map/types';
import type { RequestHeaders } from './headers';
import { isRecordWith } from './replies';
import { send } from './send';

/** Whether the reply holds a map style. A stored style is never fetched again, so nothing else may pass. */
const isMapStyle = (body: unknown) =>
  isRecordWith({ jurisdictions: Array.isArray })(body) || isRecordWith({ dataLayers: Array.isArray })(body);

export const fetchMapStyle = (orgId: number, headers: RequestHeaders) =>
  send<RawMapStyle>(
    'fetchMapStyle',
    { url: `${BASE_URL}/mobileapi/user/organisations/${orgId}/mapStyle`, headers },
    { isReply: isMapStyle, isBackground: true },
  );

/** Asks the map service; `url` is the whole address. */
export const reverseGeocoding = (url: string) => send<MapServicePlaces>('reverseGeocoding', { url });
