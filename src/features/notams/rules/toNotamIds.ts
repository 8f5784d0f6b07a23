import { isServerId } from '@/features/missions/rules/ids';
import type { DisplayableMission } from '@/features/missions/types';
import type { NotamId } from '../types';

export const toNotamId = ({ id, location, fir }: NotamId): NotamId => ({ id, location, fir });

/** The NOTAMs in the form that the server expects. */
export const toNotamIds = (notams?: NotamId[] | null): NotamId[] => (notams ?? []).map(toNotamId);

/** A saved mission's NOTAMs come from its list record, because changes of them never go into the plan. */
export const getNotamIds = (listed: DisplayableMission | undefined, plan: { notams: NotamId[] }) =>
  listed?.notams && isServerId(listed.id) ? toNotamIds(listed.notams) : plan.notams;
