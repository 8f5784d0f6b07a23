import { isInTheAir } from '@/features/missions/rules/flights/flightStatus';
import type { ServerSortie } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { nameOf } from './crew';
import type { Diary } from './diary';
import type { MissionServer } from './server';
import { factsOf } from './stepCrew';

/** The last words of a fact that names them after `kind`, as each of the diaries has them. */
const collect = (diaries: Diary[], kind: string) => {
  const facts = new Map<string, { written: string[]; open: string[] }>();
  for (const diary of diaries)
    for (const [name, { written, open }] of diary.facts) {
      if (!name.startsWith(kind)) continue;
      const fact = facts.get(name.slice(kind.length)) ?? { written: [], open: [] };
      facts.set(name.slice(kind.length), fact);
      if (written) fact.written.push(written);
      fact.open.push(...open);
    }
  return facts;
};

/** What is wrong with a mission that several phones have flown, once all have sent what they had. */
export const judgeSharedMission = ({ mission, answers }: MissionServer, diaries: Diary[], addedByOffice: string[]) => {
  const faults = new Set<string>();
  const expect = (isRight: unknown, fault: string) => isRight || faults.add(fault);
  const find = (flight: string) => mission.sorties.filter(({ notes }) => nameOf(notes) === flight);

  for (const diary of diaries)
    for (const name of diary.facts.keys()) {
      if (!name.startsWith('flight')) continue;
      const [found, ...others] = find(name);
      expect(others.length === 0, 'flight twice');
      expect(diary.allows(name, found && factsOf(found)), found ? 'flight changed' : 'flight lost');
    }
  for (const name of addedByOffice) expect(find(nameOf(name)).length === 1, "the office's flight lost or twice");

  expect(!mission.sorties.some(isInTheAir), 'a flight that nobody can land');
  // Of two landings the earlier counts.
  const isTrueEnd = ({ endTime }: ServerSortie, { written, open }: { written: string[]; open: string[] }) =>
    endTime ? [...written, ...open].includes(endTime) && written.every((end) => end >= endTime) : written.length === 0;
  for (const [flight, ends] of collect(diaries, 'end of '))
    for (const found of find(flight))
      expect(isTrueEnd(found, ends), found.endTime ? 'another end' : 'still in the air');

  for (const [place, { written }] of collect(diaries, 'answer of ')) {
    const [, flight, form] = /(.*) (\d+)$/.exec(place) ?? [];
    const [found] = find(String(flight));
    expect(!found || !written.length || answers.get(`flight ${found.id} ${form}`) === flight, 'answer lost');
  }
  const hasAccepted = diaries.some(({ facts }) => facts.get('acceptance')?.written);
  expect(
    !hasAccepted || mission.approvals.every(({ status }) => status === ApprovalStatus.ACCEPTED),
    'acceptance lost',
  );
  return faults;
};
