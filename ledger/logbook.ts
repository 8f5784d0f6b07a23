// Records what a crew has flown and entered on several phones, to check the server's record.

import { isEqual } from 'es-toolkit';
import type { FormResponsesByStep, ServerDocumentation } from '@/features/documentation/types';
import { type DisplayableMission, MissionStatus, type Sortie } from '@/features/missions/types';
import type { Difference } from './explore';

export type Sent = {
  mission: DisplayableMission;
  documentation: ServerDocumentation;
  /** The backups that phones have made of work that the mission no longer accepted. */
  backups?: Sent[];
};

/** A flight as the crew has flown it. */
export type Flight = Partial<Pick<Sortie, 'pilotId' | 'craftId'>> & {
  /** The time of the take-off; undefined while the flight is being prepared. */
  start?: number;
  /** Set for a flight that the office has added. No phone has flown it. */
  isOffices?: true;
  /** The time of the landing, as it was first declared or as the office has corrected it. */
  end?: number;
  /** The time at which the crew declared the landing. */
  landed?: number;
  /** The time at which another phone stopped the timer too, without knowing of the landing. */
  landedAgain?: number;
  status?: SortieStatus;
};
type SortieStatus = Sortie['status'];

/** Answers, notes and photos, by their kind. */
type Papers = Record<string, unknown>;
type Entry = { flight: Flight | undefined; kind: string; value: unknown; by: string };

export const timeOf = (time: string | null | undefined) => Date.parse(time ?? '') || 0;
export const isNear = (a = 0, b = 0) => Math.abs(a - b) < 1500;
const shown = (time: number) => new Date(time).toISOString();

/** Collects answers, photos and a note. Of several answers to one form the first counts. */
export const papersIn = (
  responses: FormResponsesByStep | null | undefined,
  photos: readonly { name: string }[] = [],
  note?: string | null,
): Papers => {
  const answers = Object.entries(responses ?? {}).flatMap(([step, list]) =>
    list.map(({ formId, relatedEntityId, values }) => [`${step} ${formId} ${relatedEntityId ?? ''}`, values]),
  );
  // A photo whose reply was lost may be listed twice.
  const taken = photos.filter(({ name }) => name.includes('IMG')).map(({ name }) => [name, true]);
  return {
    ...Object.fromEntries(answers.toReversed()),
    ...Object.fromEntries(taken),
    ...(note && { note }),
  };
};

export const openLogbook = () => {
  let flights: Flight[] = [];
  let entries: Entry[] = [];
  /** Flights that the office has changed or removed. They must not come back. */
  const past: { start: number; field: string }[] = [];
  const find = (time: string | null | undefined) => flights.find(({ start }) => isNear(start, timeOf(time)));

  const papersOf = ({ mission, documentation }: Sent, flight: Flight | undefined): Papers => {
    if (!flight) return papersIn(documentation.missionDocumentation.formResponses, mission.attachments);
    const sortie = mission.sorties.find(({ startTime }) => find(startTime) === flight);
    return papersIn(sortie?.formResponses, mission.flightAttachments?.[sortie?.id ?? 0], sortie?.notes);
  };

  const audit = (record: Sent, isAborted: boolean): Difference[] => {
    const { mission, backups = [] } = record;
    const saved = backups.flatMap((backup) => backup.mission.sorties);
    const found: Difference[] = [];
    const report = (field: string, was: unknown, is: unknown) => isEqual(was, is) || found.push({ field, was, is });
    const reportTime = (field: string, isRight: boolean, was: number, is: string | null | undefined) =>
      isRight || report(field, shown(was), is);

    const checkPapers = (flight?: Flight) => {
      const held = [record, ...backups].map((one) => papersOf(one, flight));
      const own = entries.filter((entry) => entry.flight === flight);
      for (const kind of new Set(own.map((entry) => entry.kind))) {
        const given = own.filter((entry) => entry.kind === kind).map(({ value }) => value);
        // Two notes on one flight are joined.
        const stands = (value: unknown, is: unknown) =>
          kind === 'note' ? String(is).includes(String(value)) : isEqual(value, is);
        if (held.some((papers) => given.some((value) => stands(value, papers[kind])))) continue;
        const name = kind.includes('IMG') ? 'photo' : kind;
        report(`${name} of ${flight ? 'a flight' : 'the mission'}`, given, held[0]?.[kind]);
      }
    };

    for (const flight of flights) {
      const [own = [], copies = []] = [mission.sorties, saved].map((all) =>
        all.filter((one) => find(one.startTime) === flight),
      );
      const both = [...own, ...copies];
      const sortie = both.find(({ endTime }) => endTime) ?? both[0];
      if (own.length > 1 || !sortie) report(sortie ? 'doubled flight' : 'lost flight', 1, own.length);
      if (!sortie) continue;
      report('status of a flight', flight.status, sortie.status);
      report('pilot', flight.pilotId, sortie.pilotId);
      report('RPA', flight.craftId, sortie.craftId);
      const { end, landedAgain } = flight;
      // If the mission was aborted, the server may have only the second landing.
      const ends = isAborted && landedAgain ? [end, landedAgain] : [end];
      const isRight = ends.some((time) => isNear(time, timeOf(sortie.endTime)));
      if (end) reportTime('landing', isRight, end, sortie.endTime);
      else report('flight that nobody could land', undefined, sortie.startTime);
      checkPapers(flight);
    }
    checkPapers();

    const { actualStartTime, actualEndTime } = mission;
    const isClosedByOffice = isAborted && !actualEndTime;
    for (const { status, startTime } of mission.sorties) {
      if (find(startTime) || (isClosedByOffice && !startTime)) continue;
      const nobodys = startTime ? 'flight that nobody flew' : 'prepared flight that nobody flew';
      const former = past.find(({ start }) => isNear(start, timeOf(startTime)));
      report(former?.field ?? nobodys, undefined, `${status} ${startTime}`);
    }
    if (!isAborted || mission.status !== MissionStatus.CANCELLED)
      report('status', MissionStatus.COMPLETED, mission.status);
    if (!flights.length || saved.length || isClosedByOffice) return found;
    const first = Math.min(...flights.map(({ start = 0 }) => start));
    const last = Math.max(...flights.map(({ landed = 0 }) => landed));
    reportTime('start', timeOf(actualStartTime) < first + 1500, first, actualStartTime);
    reportTime('end', timeOf(actualEndTime) > last - 1500, last, actualEndTime);
    return found;
  };

  return {
    find,
    audit,
    takeOff: (flight: Flight) => flights.push(flight),
    /**
     * Adds an entry. Until it has reached the server, others may answer the same form without knowing of it: then
     * either answer is right.
     */
    enter: (entry: Entry, isUnsent: (by: string) => boolean) => {
      if (entries.some(({ kind }) => kind === entry.kind && kind.includes('IMG'))) return;
      const isReplaced = ({ flight, kind, by }: Entry) =>
        flight === entry.flight && kind === entry.kind && (by === entry.by || !isUnsent(by));
      entries = [...entries.filter((one) => !isReplaced(one)), entry];
    },
    /** Records a correction by the office. */
    correct: (flight: Flight, change: Partial<Flight>) => {
      if (change.start)
        past.push({ start: flight.start ?? 0, field: 'flight as it was before the office corrected it' });
      Object.assign(flight, change);
    },
    remove: (removed: Flight) => {
      past.push({ start: removed.start ?? 0, field: 'flight that the office removed' });
      flights = flights.filter((flight) => flight !== removed);
    },
  };
};
