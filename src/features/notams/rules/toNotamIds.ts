import type { NotamId } from '../types';

/** As the server takes a mission's NOTAMs. */
export const toNotamIds = (notams: NotamId[] = []): NotamId[] =>
  notams.map(({ id, location, fir }) => ({ id, location, fir }));
