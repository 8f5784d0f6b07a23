import { isEqual } from 'es-toolkit';
import { hasUnsentAnswers } from '@/features/documentation/rules/unsentAnswers';
import { hasLanded } from '@/features/missions/rules/flights/flightStatus';
import { findTwin } from '@/features/missions/rules/flights/sortieTwins';
import { hasMissionEnded } from '@/features/missions/rules/status';
import { type MissionResult, MissionStatus, type ServerSortie, type Sortie } from '@/features/missions/types';
import { buildServerSortie } from '../builders';
import { nameOf } from './crew';
import type { Random } from './random';
import type { MissionServer } from './server';

type Fields = Partial<Pick<ServerSortie, 'pilotId' | 'startTime' | 'endTime'>>;
type Correction = {
  flight: string;
  before: Fields;
  after: Fields;
  /** Whether the correction must stay: no device has unsent work that contradicts it. */
  isBinding: boolean;
};
type Device = { held: () => MissionResult | undefined; refresh: () => void };

/**
 * Milliseconds from a phone's last refresh before a post until the post arrives. Each take-off in between adds a
 * second.
 */
const POST_TIME = 20_000;

const has = (flight: Sortie | ServerSortie | undefined, fields: Fields) => isEqual({ ...flight, ...fields }, flight);
const moved = (time: string | null | undefined, seconds: number) =>
  new Date(Date.parse(time ?? '') + seconds * 1000).toISOString();

/** Plays the office of a mission that several devices fly. */
export const createSharedOffice = ({ next, pick, chance }: Random, server: MissionServer, devices: Device[]) => {
  const corrections: Correction[] = [];
  const isUpToDate = ({ held }: Device) =>
    held()?.modificationTime === server.mission.modificationTime && !held()?.dirty && !held()?.syncing;

  const addFlight = () => {
    const { sorties } = server.mission;
    const notes = `office${office.added.length}`;
    office.added.push({ notes, time: Date.now(), isKnown: true });
    const number = Math.max(0, ...sorties.map((sortie) => sortie.number)) + 1;
    server.edit({ sorties: [...sorties, buildServerSortie({ id: 5000 + office.added.length, number, notes })] });
  };
  const correct = (flight: ServerSortie) => {
    const { pilotId, startTime, endTime } = flight;
    const [before, after] = pick<[Fields, Fields]>([
      [{ pilotId }, { pilotId: 100 + corrections.length }],
      [{ endTime }, { endTime: moved(endTime, pick([-1, 90])) }],
      [{ startTime }, { startTime: moved(startTime, -90) }],
    ]);
    corrections.push({ flight: nameOf(flight.notes), before, after, isBinding: true });
    server.correct(flight, after);
    for (const { refresh } of devices) refresh(); // otherwise the devices would seldom see it in time
  };

  const isOf = ({ notes }: Sortie, removal: { flight: string }) => nameOf(notes) === removal.flight;
  const isChanged = (flight: Sortie) => flight.dirty || hasUnsentAnswers(flight.formResponses);
  /**
   * Whether the office can remove a flight for good. A device that has flown it sends it again until it knows of the
   * mission's end, and unsent work keeps any flight.
   */
  const isRemovable = (flight: ServerSortie) =>
    server.mission.status === MissionStatus.COMPLETED &&
    devices.every(({ held }) => {
      const { status, dirty = true, syncing, sorties = [], actualEndTime } = held() ?? {};
      if (syncing) return false; // the office edits only some minutes after a post
      const known = findTwin(sorties, flight);
      const knowsEnd = hasMissionEnded(status) && !dirty && actualEndTime === server.mission.actualEndTime;
      return known?.takeOff ? knowsEnd : !known || !isChanged(known);
    });
  const hasFlown = ({ held }: Device, name: string) =>
    held()?.sorties.some(({ takeOff, notes }) => takeOff && nameOf(notes) === name);
  let lastPost: { sender?: Device; time: number } = { time: Number.NEGATIVE_INFINITY };
  /**
   * Whether a device that has flown the flight will take its removal for the effect of another device's post, which
   * may have been on its way until now.
   */
  const isMistaken = (flight: ServerSortie) =>
    lastPost.time > Date.now() - POST_TIME &&
    devices.some((device) => device !== lastPost.sender && hasFlown(device, nameOf(flight.notes)));
  const remove = (flight: ServerSortie) => {
    office.removed.push({ flight: nameOf(flight.notes), time: Date.now(), isKnown: !isMistaken(flight) });
    server.remove(flight);
    for (const { refresh } of devices) refresh();
  };

  /**
   * Whether the server has every flight that was sent. If another phone's post has wiped one out, an edit by the
   * office would make its own phone believe that the office has removed it.
   */
  const isWhole = () =>
    devices.every(({ held }) =>
      held()?.sorties.every((flight) => flight.takeOff !== 'sent' || findTwin(server.mission.sorties, flight)),
    );

  const office = {
    /** The flights that the office has added. */
    added: [] as { notes: string; time: number; isKnown: boolean }[],
    /** The flights that the office has removed. */
    removed: [] as { flight: string; time: number; isKnown: boolean }[],
    /** Whether the mission accepts no more posts. Work that waits on a phone may then need a backup. */
    hasClosed: false,

    act: () => {
      const { status, sorties } = server.mission;
      const flown = sorties.filter((flight) => hasLanded(flight) && flight.endTime);
      const removable = flown.filter(isRemovable);
      if (!isWhole()) return;
      if (status === MissionStatus.READY_TO_FLY) server.edit({ name: `Survey ${next()}` });
      else if (removable.length > 0 && chance(0.5)) remove(pick(removable));
      else if (flown.length > 0 && devices.every(isUpToDate)) correct(pick(flown));
      else if (status !== MissionStatus.CANCELLED) addFlight();
    },
    end: (status: MissionStatus.CANCELLED | MissionStatus.COMPLETED) => {
      if (![MissionStatus.FLYING, MissionStatus.DONE_FLYING].includes(server.mission.status)) return;
      server.edit({ status, actualEndTime: new Date().toISOString() });
      office.hasClosed = status === MissionStatus.CANCELLED;
    },
    finalise: () => {
      if (server.mission.status !== MissionStatus.COMPLETED) return;
      server.edit({ status: MissionStatus.FINALISED });
      office.hasClosed = true;
    },
    /** Called when a post arrives. Its phone cannot know what was added or removed since its last refresh. */
    receivePost: (seen: number, sender: Device) => {
      lastPost = { sender, time: Date.now() };
      for (const change of [...office.added, ...office.removed])
        if (change.time >= seen && seen > Date.now() - POST_TIME) change.isKnown = false;
      // A phone that has flown a removed flight, and has not refreshed since, takes the removal for the effect of this
      // post.
      for (const removal of office.removed)
        for (const device of devices)
          if (device !== sender && hasFlown(device, removal.flight)) removal.isKnown = false;
    },
    /** Call it when a crew has done something: its unsent work wins over an edit that the device has not seen. */
    giveWay: ({ held }: Device) => {
      for (const removal of office.removed)
        if (held()?.sorties.some((flight) => isOf(flight, removal) && isChanged(flight))) removal.isKnown = false;
      for (const correction of corrections) {
        const flight = held()?.sorties.find(({ notes }) => nameOf(notes) === correction.flight);
        if (!has(flight, correction.after)) correction.isBinding = false;
      }
    },
    /** The flight as it was before its corrections; undefined if one of them has been undone. */
    withoutCorrections: <F extends Sortie | ServerSortie>(flight: F): F | undefined => {
      let original = flight;
      for (const { flight: name, before, after, isBinding } of corrections.toReversed()) {
        if (name !== nameOf(flight.notes)) continue;
        if (has(original, after)) original = { ...original, ...before };
        else if (isBinding) return undefined;
      }
      return original;
    },
  };
  return office;
};

export type SharedOffice = ReturnType<typeof createSharedOffice>;
