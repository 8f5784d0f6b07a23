import { BASE_URL } from '@/core/config';
import type { MapServicePlaces, RawMapStyle } from '@/features/map/types';
import type { RequestHeaders } from './headers';
import { isRecordWith } from './replies';
import { send } from './send';

/** A style is never asked for again once it is stored, so a record with nothing of a style in it must not pass. */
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
