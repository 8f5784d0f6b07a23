import { isServerId } from '@/features/missions/rules/ids';
import type { DisplayableMission } from '@/features/missions/types';
import type { NotamId } from '../types';

export const toNotamId = ({ id, location, fir }: NotamId): NotamId => ({ id, location, fir });

/** As the server takes a mission's NOTAMs. */
export const toNotamIds = (notams?: NotamId[] | null): NotamId[] => (notams ?? []).map(toNotamId);

/** They are added to the server's record, never to the plan. */
export const getNotamIds = (listed: DisplayableMission | undefined, plan: { notams: NotamId[] }) =>
  listed?.notams && isServerId(listed.id) ? toNotamIds(listed.notams) : plan.notams;
