import { setAccessToken } from '@rnmapbox/maps';
import { once } from 'es-toolkit';
import { config } from '../config';

/** Hands the map service its token, once. */
export const giveMapToken = once(async () => {
  await setAccessToken(config.MAP_ACCESS_TOKEN);
});
