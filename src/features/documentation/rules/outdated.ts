import { orderBy } from 'es-toolkit';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { sameInstant } from '@/features/missions/rules/instants';
import { isPastReadyToFly } from '@/features/missions/rules/status';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import type { ServerDocumentation } from '../types';
import { toDocumentationQuestion } from './question';

/** Adds to the documentation the state of the mission for which it was requested. */
export const withQuestion = (
  documentation: ServerDocumentation,
  mission: DisplayableMission | undefined,
): ServerDocumentation => {
  const question = toDocumentationQuestion(mission);
  return { ...documentation, ...(question && { question }), missionTime: mission?.modificationTime };
};

/**
 * Always false for a draft: its documentation also changes with answers and requests for approval, which leave its
 * modification time as it is.
 */
export const isUpToDate = ({ status, modificationTime }: DisplayableMission, held: ServerDocumentation | undefined) =>
  status !== MissionStatus.DRAFT && Boolean(held?.missionTime) && sameInstant(modificationTime, held?.missionTime);

const ORDER = [STATUS_PRIORITY.STARTED, STATUS_PRIORITY.PENDING, [MissionStatus.DRAFT]];

const rankOf = ({ status }: DisplayableMission): number => {
  const rank = ORDER.findIndex((statuses) => statuses.includes(status));
  return rank < 0 ? ORDER.length : rank;
};

/**
 * Whether the mission may have new checklists. The organisation can change them until a mission has begun, and the
 * mission's modification time does not show it.
 */
const mayLackChecklists = ({ status }: DisplayableMission) => !isPastReadyToFly(status);

/**
 * The missions whose documentation has to be fetched: first those under way, then pending ones, then drafts. In each
 * group, those that are flown nearest to `now` come first.
 */
export const listOutdated = (
  missions: DisplayableMission[],
  held: Record<string, ServerDocumentation>,
  now: number,
): DisplayableMission[] => {
  const distanceOf = ({ missionDate }: DisplayableMission) => {
    const distance = Math.abs(Date.parse(missionDate ?? '') - now);
    return Number.isNaN(distance) ? Number.POSITIVE_INFINITY : distance;
  };
  const outdated = missions.filter((mission) => mayLackChecklists(mission) || !isUpToDate(mission, held[mission.id]));
  return orderBy(outdated, [rankOf, distanceOf], ['asc', 'asc']);
};
