import { Serviceability, type ServiceabilitySignoff } from '@/features/maintenance/types';
import type { DisplayableMission, MissionResult } from '../../types';
import { prepareSortie, toCrewRecords } from '../conversion';
import { hasTakenOff } from '../flights/flightStatus';
import { isSameRpa } from '../flights/serviceabilitySignoff';
import { findTwin } from '../flights/sortieTwins';
import { hasSentEnd } from './unsent';

/** The server's entries, then those that only the device has. */
const join = <E>(served: E[] | undefined, held: E[] = [], isSame: (a: E, b: E) => boolean): E[] | undefined => {
  const missing = held.filter((entry) => !served?.some((other) => isSame(entry, other)));
  return missing.length ? [...(served ?? []), ...missing] : served;
};

/** Defects declared here that are still to be sent. Others may have called the RPA serviceable without them. */
export const listUnsentDefects = (mission: DisplayableMission, local: MissionResult): ServiceabilitySignoff[] => {
  const { serviceabilitySignoff = [] } = local;
  const isKnown = (defect: ServiceabilitySignoff) =>
    mission.serviceabilitySignoffs.some(
      (other) => isSameRpa(defect, other) && other.serviceability === defect.serviceability,
    );
  return serviceabilitySignoff.filter(
    (held) =>
      held.serviceability === Serviceability.UNSERVICEABLE && !held.signoffTime && !hasSentEnd(local) && !isKnown(held),
  );
};

/** Whether another crew has flown the RPA since the sign-off here, which does not cover that flight. */
const isFlownSince = (mission: DisplayableMission, { sorties }: MissionResult, signoff: ServiceabilitySignoff) =>
  signoff.serviceability === Serviceability.SERVICEABLE &&
  mission.sorties.some((served) => {
    const held = findTwin(sorties, served);
    const { craftId: rpaId, unlistedRpaId = null } = prepareSortie(served);
    return hasTakenOff(served) && !(held && hasTakenOff(held)) && isSameRpa({ rpaId, unlistedRpaId }, signoff);
  });

/**
 * Merges the sign-offs of both copies. Those made here are sent only with the mission's end. Until then they stay,
 * even in a copy without a mark.
 */
export const mergeSignoffs = (mission: DisplayableMission, local: MissionResult) => {
  const defects = listUnsentDefects(mission, local);
  const served = toCrewRecords(mission).serviceabilitySignoff;
  return join(
    served.filter((signoff) => !defects.some((defect) => isSameRpa(defect, signoff))),
    local.serviceabilitySignoff?.filter((signoff) => !isFlownSince(mission, local, signoff)),
    isSameRpa,
  );
};

const isSameEntry = (a: { id: string }, b: { id: string }) => a.id === b.id;

/** Merges the unlisted people and equipment of both copies. */
export const joinUnlisted = (mission: DisplayableMission, local: MissionResult) => {
  const served = toCrewRecords(mission);
  return {
    unlistedPersonnel: join(served.unlistedPersonnel, local.unlistedPersonnel, isSameEntry),
    unlistedRpas: join(served.unlistedRpas, local.unlistedRpas, isSameEntry),
    unlistedBatterySets: join(served.unlistedBatterySets, local.unlistedBatterySets, isSameEntry),
    unlistedEquipment: join(served.unlistedEquipment, local.unlistedEquipment, isSameEntry),
  };
};
