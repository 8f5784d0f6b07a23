import { fullNameOf } from '@/core/general';
import { formatFlightDuration } from '@/features/missions/rules/flights/durations';
import { getCraftById, getCrewById } from '@/features/missions/rules/lookups';
import type { DisplayableMission, MissionResult, Sortie } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';

export type SummaryNames = Partial<Pick<DisplayableMission, 'missionCrewDetails' | 'crafts'>> &
  Pick<MissionResult, 'unlistedPersonnel' | 'unlistedRpas'>;

const unlisted = (name = 'Unknown') => `${name} (Unlisted)`;

const pilotOf = ({ pilotId, unlistedPilotId }: Sortie, names: SummaryNames) => {
  const id = unlistedPilotId ?? pilotId;
  if (typeof id === 'number') return fullNameOf(getCrewById(id, names.missionCrewDetails)).trim();
  const person = names.unlistedPersonnel?.find((entry) => entry.id === id);
  return unlisted(person && fullNameOf(person));
};

const rpaNameOf = ({ craftId, unlistedRpaId }: Sortie, names: SummaryNames) => {
  const id = unlistedRpaId ?? craftId;
  if (typeof id === 'number') return getCraftById(id, names.crafts)?.nickname ?? '';
  return unlisted(names.unlistedRpas?.find((entry) => entry.id === id)?.name);
};

const durationOf = (sortie: Sortie) => {
  const duration = formatFlightDuration(sortie);
  return sortie.status === SortieStatus.ABORTED ? `${duration}\nAborted` : duration;
};

export const summariseFlight = (sortie: Sortie, names: SummaryNames) => ({
  pilot: pilotOf(sortie, names),
  rpa: rpaNameOf(sortie, names),
  duration: durationOf(sortie),
});
