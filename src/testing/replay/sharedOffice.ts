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
/** A change by the office. It must stay unless a device could not know of it, or has unsent work on the flight. */
type Change = { flight: string; time: number; mustStay: boolean };
type Correction = Change & { before: Fields; after: Fields };
type Device = { held: () => MissionResult | undefined; refresh: () => void };

/**
 * The longest time in milliseconds from a phone's refresh to the arrival of its next post. Each take-off in between
 * adds a second.
 */
const POST_TIME = 20_000;

const has = (flight: Sortie | ServerSortie | undefined, fields: Fields) => isEqual({ ...flight, ...fields }, flight);
const moved = (time: string | null | undefined, seconds: number) =>
  new Date(Date.parse(time ?? '') + seconds * 1000).toISOString();

const toChange = ({ notes }: Pick<Sortie, 'notes'>) => ({ flight: nameOf(notes), time: Date.now(), mustStay: true });

/** Plays the office of a mission that several devices fly. */
export const createSharedOffice = ({ next, pick, chance }: Random, server: MissionServer, devices: Device[]) => {
  const added: Change[] = [];
  const removed: Change[] = [];
  const corrections: Correction[] = [];
  const isUpToDate = ({ held }: Device) =>
    held()?.modificationTime === server.mission.modificationTime && !held()?.dirty && !held()?.syncing;

  const addFlight = () => {
    const { sorties } = server.mission;
    const notes = `office${added.length}`;
    added.push(toChange({ notes }));
    const number = Math.max(0, ...sorties.map((sortie) => sortie.number)) + 1;
    server.edit({ sorties: [...sorties, buildServerSortie({ id: 5000 + added.length, number, notes })] });
  };
  const correct = (flight: ServerSortie) => {
    const { pilotId, startTime, endTime } = flight;
    const edit = pick<Pick<Correction, 'before' | 'after'>>([
      { before: { pilotId }, after: { pilotId: 100 + corrections.length } },
      { before: { endTime }, after: { endTime: moved(endTime, pick([-1, 90])) } },
      { before: { startTime }, after: { startTime: moved(startTime, -90) } },
    ]);
    corrections.push({ ...toChange(flight), ...edit });
    server.correct(flight, edit.after);
    for (const { refresh } of devices) refresh(); // otherwise the devices would seldom see it in time
  };

  const isOf = ({ notes }: Sortie, { flight }: Change) => nameOf(notes) === flight;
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
  let lastPost: { sender?: Device; time: number } = { time: Number.NEGATIVE_INFINITY };
  /** Whether another device has flown the flight. It then takes the removal for the effect of the sender's post. */
  const isFlownByOther = (sender: Device | undefined, removal: Change) =>
    devices.some(
      (device) => device !== sender && device.held()?.sorties.some((flight) => flight.takeOff && isOf(flight, removal)),
    );
  const remove = (flight: ServerSortie) => {
    const removal = toChange(flight);
    const isPostRecent = lastPost.time > Date.now() - POST_TIME;
    removed.push({ ...removal, mustStay: !(isPostRecent && isFlownByOther(lastPost.sender, removal)) });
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
    added,
    removed,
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
    /** Called when a post arrives. A phone that has just refreshed cannot know what was added or removed since. */
    receivePost: (lastRefresh: number, sender: Device) => {
      lastPost = { sender, time: Date.now() };
      for (const change of [...added, ...removed])
        if (change.time >= lastRefresh && lastRefresh > Date.now() - POST_TIME) change.mustStay = false;
      for (const removal of removed) if (isFlownByOther(sender, removal)) removal.mustStay = false;
    },
    /** Call it when a crew has done something: its unsent work wins over an edit that the device has not seen. */
    giveWay: ({ held }: Device) => {
      for (const removal of removed)
        if (held()?.sorties.some((flight) => isOf(flight, removal) && isChanged(flight))) removal.mustStay = false;
      for (const correction of corrections) {
        const flight = held()?.sorties.find((one) => isOf(one, correction));
        if (!has(flight, correction.after)) correction.mustStay = false;
      }
    },
    /** The flight as it was before its corrections; undefined if one of them has been undone. */
    withoutCorrections: <F extends Sortie | ServerSortie>(flight: F): F | undefined => {
      let original = flight;
      for (const { flight: name, before, after, mustStay } of corrections.toReversed()) {
        if (name !== nameOf(flight.notes)) continue;
        if (has(original, after)) original = { ...original, ...before };
        else if (mustStay) return undefined;
      }
      return original;
    },
  };
  return office;
};

export type SharedOffice = ReturnType<typeof createSharedOffice>;
