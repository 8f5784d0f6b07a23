import type { FormResponsesByStep } from '@/features/documentation/types';
import { Serviceability } from '@/features/maintenance/types';
import { hasTakenOff } from '@/features/missions/rules/flights/flightStatus';
import { type MissionResult, MissionStatus, type ServerSortie, type Sortie } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { FORMS, nameOf, TEXTS } from './crew';
import type { Diary } from './diary';
import type { Office } from './office';
import type { MissionServer } from './server';

type Run = {
  diary: Diary;
  server: MissionServer;
  result?: MissionResult;
  office: Office;
};

/**
 * Returns the faults after the last successful sync. If the device keeps a copy for a backup, the crew's work must be
 * there instead of on the server.
 */
export const judge = ({
  diary,
  server: { mission, answers, firstNotes },
  result,
  office: { corrections, hasCancelled: cancelledByOffice },
}: Run): string[] => {
  const wrong: string[] = [];
  const expect = (isRight: boolean, fault: string) => !isRight && wrong.push(fault);
  const factsOf = (kind: string) => [...diary.facts.keys()].filter((name) => name.startsWith(kind));
  if (!result) return ['no working copy'];

  const { forBackup } = result;
  const holder = forBackup ? result : mission;
  // If the reply to a post was lost, a later change by the crew cannot be told from a correction by the office.
  const isCorrected = (held: Sortie) =>
    mission.sorties.some((one) => one.id === held.id && one.pilotId !== held.pilotId);
  expect(!forBackup || cancelledByOffice || result.sorties.some(isCorrected), 'own post taken for a conflict');
  expect(forBackup || !result.dirty, 'never finished');

  // If the office has cancelled the mission, the server may still have a flight that was prepared and then skipped.
  const isOnlyPrepared = (flight: Sortie | ServerSortie) => cancelledByOffice && !hasTakenOff(flight);
  for (const name of factsOf('flight')) {
    const isSkipped = diary.facts.get(name)?.written === 'skipped';
    const found = holder.sorties.filter((one) => nameOf(one.notes) === name && !(isSkipped && isOnlyPrepared(one)));
    const wasMade = diary.facts.get(name)?.written !== undefined;
    expect(found.length <= 1, 'flight twice');
    expect(
      diary.allows(name, found[0]?.notes ?? (wasMade ? 'skipped' : undefined)),
      found[0] ? 'flight changed or back' : 'flight lost',
    );
  }
  expect(
    new Set(mission.sorties.map(({ number }) => number)).size === mission.sorties.length,
    'two flights with one number',
  );

  for (const { id, pilotId, notes } of mission.sorties) {
    expect((pilotId ?? 0) >= (corrections.get(id) ?? 0), 'office correction undone');
    expect(nameOf(notes) === nameOf(firstNotes.get(id)), 'flight under the id of another');
  }

  for (const name of factsOf('unlisted'))
    expect(diary.allows(name, holder.unlistedRpas?.find(({ id }) => id === name)?.name), 'unlisted RPA lost');

  const expectAnswers = (name: string, place: string, responses?: FormResponsesByStep) => {
    for (const form of FORMS) {
      const kept = Object.values(responses ?? {}).flat();
      const own = forBackup ? kept.find(({ formId }) => formId === form)?.values[1]?.[0] : undefined;
      expect(diary.allows(`answer of ${name} ${form}`, own ?? answers.get(`${place} ${form}`)), 'answer lost');
    }
  };
  expectAnswers('mission', 'mission', result.formResponses);
  for (const flight of holder.sorties)
    if (!isOnlyPrepared(flight)) expectAnswers(nameOf(flight.notes), `flight ${flight.id}`, flight.formResponses);

  const end = diary.facts.get('end');
  if (!cancelledByOffice) {
    const status = mission.status === MissionStatus.FINALISED ? MissionStatus.COMPLETED : mission.status;
    if (end?.written) expect(diary.allows('end', status), 'end of mission lost');
    const hasDefect = diary.facts.get('sign-off')?.written === Serviceability.UNSERVICEABLE;
    if (status === MissionStatus.COMPLETED || (status === MissionStatus.CANCELLED && hasDefect))
      expect(diary.allows('sign-off', mission.serviceabilitySignoffs[0]?.serviceability ?? undefined), 'sign-off lost');
    if (end?.written && diary.facts.get('acceptance')?.written)
      expect(
        mission.approvals.every((approval) => approval.status === ApprovalStatus.ACCEPTED),
        'acceptance lost',
      );
    if (!end?.written && !end?.open.length && diary.facts.get('phase')?.written)
      expect(diary.allows('phase', status) && diary.allows('phase', result.status), 'thrown out of its phase');
  }

  const messages = mission.discussions ?? [];
  for (const body of TEXTS) {
    const written = factsOf('message').map((name) => diary.facts.get(name));
    const sent = messages.filter((message) => message.body === body).length;
    expect(sent >= written.filter((fact) => fact?.written === body).length, 'message lost');
    expect(
      sent <= written.filter((fact) => fact?.written === body || fact?.open.includes(body)).length,
      'message twice',
    );
  }
  expect(
    result.discussions?.length === messages.length && result.discussions.every(({ status }) => !status),
    'messages differ',
  );
  return [...new Set(wrong)];
};
