import { isEmpty } from 'es-toolkit/compat';
import { hasUnsentAnswers } from '@/features/documentation/rules/sync';
import type { DisplayableMission, MissionResult, ServerSortie, Sortie } from '../../types';
import { isUnfinished } from '../flights/currentFlight';
import { hasLanded, hasTakenOff, isBehind } from '../flights/flightStatus';
import { findTwin, textIdOf, toSendAgain } from '../flights/sortieTwins';
import { isLater, sameInstant } from '../instants';
import { hasMissionEnded } from '../status';
import { asNew } from './mergeSorties';

/** Once the end has been sent, what is missing or different there is the office's doing. */
export const isOver = ({ status, dirty }: MissionResult): boolean => hasMissionEnded(status) && !dirty;

/** Milliseconds from the look that comes before a post until the server has stored the post, at the latest. */
const POST_TIME = 300_000;

/** Whether a post that another device built without the flight, as it is here, can have brought the server's copy. */
const canHaveCrossed = ({ modificationTime }: Pick<DisplayableMission, 'modificationTime'>, sortie: Sortie) =>
  Date.parse(modificationTime ?? '') - Date.parse(sortie.modificationTime ?? '') < POST_TIME;

/** No crew edits the time of a landing: a later one is the office's correction, or another device has stopped the timer too. */
const hasLaterLanding = (twin: ServerSortie, held: Sortie) =>
  hasLanded(held) && sameInstant(twin.startTime, held.startTime) && isLater(twin.endTime, held.endTime);

type Merge = {
  mission: DisplayableMission;
  local: MissionResult;
  /** Other devices have flown the mission too, and may still post. */
  isShared: boolean;
  /** Where the crew is. */
  step: MissionResult['missionStep'];
};

/**
 * A post carries the whole list of flights. One that was long on its way may undo what the server already had: who has flown
 * a flight sends it again. Any other that is missing there has been removed by others.
 */
export const withLostFlights = (sorties: Sortie[], { mission, local, isShared, step }: Merge): Sortie[] =>
  sorties.flatMap((sortie) => {
    const held = findTwin(local.sorties, sortie);
    if (!held?.id) return sortie;
    const twin = findTwin(mission.sorties, sortie);
    if (!twin) {
      const isLost = sortie.takeOff && (!isOver(local) || (isShared && canHaveCrossed(mission, sortie)));
      const isCurrent = held === local.sorties.at(-1) && isUnfinished(held, step);
      const isChanged = hasTakenOff(sortie) && (sortie.dirty || hasUnsentAnswers(sortie.formResponses));
      if (isLost) return asNew(sortie, textIdOf(sortie));
      return isCurrent || isChanged ? sortie : [];
    }
    if (isShared && hasLaterLanding(twin, held) && canHaveCrossed(twin, held))
      return { ...sortie, status: held.status, endTime: held.endTime, dirty: true };
    // Another device has sent it again, without the answers that were given here.
    const lacksAnswers = held.id !== twin.id && !isEmpty(sortie.formResponses);
    return isBehind(twin, sortie) || lacksAnswers ? toSendAgain(sortie) : sortie;
  });
