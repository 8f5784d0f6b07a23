import { uniqBy } from 'es-toolkit';
import { hasTakenOff, isInTheAir } from '@/features/missions/rules/flights/flightStatus';
import { isLater } from '@/features/missions/rules/instants';
import { countPositions } from '@/features/missions/rules/merge/mergeSorties';
import { type MissionResult, MissionStatus, type ServerSortie, type Sortie } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { nameOf } from './crew';
import type { Diary } from './diary';
import type { Photos } from './photos';
import type { MissionServer } from './server';
import type { SharedOffice } from './sharedOffice';
import { factsOf } from './stepCrew';

type Holder = { diary: Diary; photos: Photos; result?: MissionResult };

/**
 * Returns the faults of a mission that several phones have flown, after all have sent their work. If a phone keeps a
 * copy for a backup, its crew's work must be there instead of on the server.
 */
export const judgeSharedMission = (
  { mission, answers, positions }: MissionServer,
  holders: Holder[],
  office: SharedOffice,
) => {
  const faults = new Set<string>();
  const expect = (isRight: unknown, fault: string) => isRight || faults.add(fault);
  const allEnds = (flight: string) =>
    holders.flatMap(({ diary }) => {
      const { written = [], open = [] } = diary.facts.get(`end of ${flight}`) ?? {};
      return [written, open].flat();
    });

  // If a post was on its way while the office removed a flight, it has brought the flight back, and the office must
  // remove it again.
  const isRemoved = ({ notes }: ServerSortie) => office.removed.some(({ flight }) => flight === nameOf(notes));
  const broughtBack = mission.sorties.filter(isRemoved);
  for (const { flight, mustStay } of office.removed)
    expect(!mustStay || !broughtBack.some(({ notes }) => nameOf(notes) === flight), "the office's removal undone");
  mission.sorties = mission.sorties.filter((flight) => !isRemoved(flight));

  for (const { diary, photos, result } of holders) {
    const kept = result?.forBackup ? result : undefined;
    expect(!kept || office.hasClosed, 'backup without cause');
    expect(kept || !result?.dirty, 'never finished');
    for (const fault of photos.judge(kept)) faults.add(fault);

    const find = (flight: string): (Sortie | ServerSortie)[] =>
      (kept ?? mission).sorties.filter(({ notes }) => nameOf(notes) === flight);
    const hasAnswer = ({ id, formResponses }: Sortie | ServerSortie, form: string, value: string) =>
      answers.get(`flight ${id} ${form}`) === value ||
      (kept &&
        Object.values(formResponses ?? {}).some((given) => given?.some(({ formId }) => String(formId) === form)));

    for (const [name, { written }] of diary.facts) {
      const [, kind, flight = '', form = ''] = /^(end of |answer of |)(flight \S+) ?(\d*)$/.exec(name) ?? [];
      const [found, ...others] = find(flight);
      if (office.removed.some((one) => one.flight === flight)) continue;
      const original = found && office.withoutCorrections(found);
      if (kind === '') {
        expect(others.length === 0, 'flight twice');
        expect(!found || original, 'office correction undone');
        expect(diary.allows(name, original && factsOf(original)), original ? 'flight changed' : 'flight lost');
      }
      if (kind === 'end of ' && original) {
        const { endTime } = original;
        expect(endTime ? allEnds(flight).includes(endTime) : !written, endTime ? 'another end' : 'still in the air');
      }
      if (kind === 'answer of ' && found && written) expect(hasAnswer(found, form, written), 'answer lost');
    }
    if (!kept && diary.facts.get('acceptance')?.written)
      expect(
        mission.approvals.every(({ status }) => status === ApprovalStatus.ACCEPTED),
        'acceptance lost',
      );
  }
  for (const { flight, mustStay } of office.added) {
    const { length } = mission.sorties.filter(({ notes }) => nameOf(notes) === flight);
    expect(length === 1 || (length === 0 && !mustStay), "the office's flight lost or twice");
  }
  expect(office.hasClosed || !mission.sorties.some(isInTheAir), 'a flight that nobody can land');
  if (!office.hasClosed) {
    const flown = mission.sorties.map((flight) => office.withoutCorrections(flight) ?? flight);
    const { status, actualStartTime, actualEndTime } = mission;
    expect(!flown.some(({ startTime }) => startTime && isLater(actualStartTime, startTime)), 'mission starts late');
    if (status === MissionStatus.COMPLETED) {
      expect(!flown.some(({ endTime }) => isLater(endTime, actualEndTime)), 'mission ends before its last landing');
      expect(flown.every(hasTakenOff), 'a flight that nobody flew');
    }
  }
  for (const flight of mission.sorties)
    expect(countPositions(flight) >= (positions.get(flight.notes) ?? 0), 'positions lost');
  expect(uniqBy(mission.sorties, ({ number }) => number).length === mission.sorties.length, 'two with one number');
  return faults;
};
