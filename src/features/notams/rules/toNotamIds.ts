import type { NotamId } from '../types';

export const toNotamId = ({ id, location, fir }: NotamId): NotamId => ({ id, location, fir });

/** As the server takes a mission's NOTAMs. */
export const toNotamIds = (notams?: NotamId[] | null): NotamId[] => (notams ?? []).map(toNotamId);
