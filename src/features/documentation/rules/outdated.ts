import { orderBy } from 'es-toolkit';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { sameInstant } from '@/features/missions/rules/instants';
import { isPastReadyToFly } from '@/features/missions/rules/status';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import type { ServerDocumentation } from '../types';
import { toDocumentationQuestion } from './question';

/** Notes with the documentation what it was asked for: the mission as it was then. */
export const withQuestion = (
  documentation: ServerDocumentation,
  mission: DisplayableMission | undefined,
): ServerDocumentation => {
  const question = toDocumentationQuestion(mission);
  return { ...documentation, ...(question && { question }), missionTime: mission?.modificationTime };
};

/** Answers and requests for approval change a draft's documentation, but not its time. */
export const isUpToDate = ({ status, modificationTime }: DisplayableMission, held: ServerDocumentation | undefined) =>
  status !== MissionStatus.DRAFT && Boolean(held?.missionTime) && sameInstant(modificationTime, held?.missionTime);

const ORDER = [STATUS_PRIORITY.STARTED, STATUS_PRIORITY.PENDING, [MissionStatus.DRAFT]];

const rankOf = ({ status }: DisplayableMission): number => {
  const rank = ORDER.findIndex((statuses) => statuses.includes(status));
  return rank < 0 ? ORDER.length : rank;
};

/** The organisation may change its checklists, which leaves the missions that go by them as they are. */
const mayLackChecklists = ({ status }: DisplayableMission) => !isPastReadyToFly(status);

/** The missions whose documentation has to be fetched. What runs comes first, then what is flown nearest to `now`. */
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
