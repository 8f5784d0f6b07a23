import dayjs from 'dayjs';
import { uniqBy } from 'es-toolkit';
import { fullNameOf } from '@/core/general';
import { sameInstant } from '@/features/missions/rules/instants';
import type { DisplayableMission, Sortie } from '@/features/missions/types';
import type { IncidentReport } from '../types';

export type Choice = { id: number; label: string };

export const pilotChoices = (mission: DisplayableMission | null): Choice[] =>
  uniqBy(
    (mission?.missionCrewDetails ?? []).flatMap(({ person }) =>
      person?.id ? { id: person.id, label: fullNameOf(person) } : [],
    ),
    ({ id }) => id,
  );

export const craftChoices = (mission: DisplayableMission | null): Choice[] =>
  (mission?.crafts ?? []).map(({ id, nickname }) => ({ id, label: nickname }));

/** The pilot, RPA and flight with which a report was submitted, with the same field names as a flight. */
export const submittedPicks = ({ pilotId, rpaId, incidentTime }: IncidentReport['body'], sorties: Sortie[] | null) => ({
  pilotId,
  craftId: rpaId,
  number: sorties?.find(({ startTime }) => sameInstant(startTime, incidentTime))?.number,
});

/** The flights by their numbers, with their start in the device's time zone. */
export const flightChoices = (sorties: Sortie[] | null): Choice[] =>
  (sorties ?? []).map(({ number, startTime }) => ({
    id: number,
    label: `Flight ${number}${startTime ? ` - ${dayjs(startTime).format('MMMM D, YYYY h:mm A')}` : ''}`,
  }));
