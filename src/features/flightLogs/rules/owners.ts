import { findTwin } from '@/features/missions/rules/flights/sortieTwins';
import { isServerId } from '@/features/missions/rules/ids';
import type { Sortie } from '@/features/missions/types';
import type { FlightLog, FlightLogPlace } from '../types';

type Flight = { id?: number | null; unsavedId?: string | null };

export const findFlightOf = <F extends Flight>({ sortieId }: FlightLog, flights: readonly F[]) =>
  findTwin(flights, isServerId(sortieId) ? { id: sortieId } : { unsavedId: sortieId });

/**
 * The flight that was in the air at that time; where two crews flew at once, the one of this device. One that was added by hand
 * has no times.
 */
export const findFlightAt = (flights: readonly Sortie[], time: number) => {
  const inTheAir = flights.filter(
    ({ startTime, endTime }) => Date.parse(startTime ?? '') <= time && (!endTime || time < Date.parse(endTime)),
  );
  return inTheAir.find(({ takeOff }) => takeOff) ?? inTheAir[0];
};

/**
 * Where a log goes; nothing while its mission or its flight waits for a server id. One that is gone is left out. `flights`
 * is absent when the device no longer holds the mission.
 */
export const placeOf = (log: FlightLog, flights?: readonly Flight[]): FlightLogPlace | undefined => {
  const { organisationId, missionId, sortieId } = log;
  if (!isServerId(missionId)) return flights ? undefined : { organisationId };
  if (!flights) return { organisationId, missionId, flightId: isServerId(sortieId) ? sortieId : undefined };
  const flight = findFlightOf(log, flights);
  if (!flight) return { organisationId, missionId };
  return flight.id ? { organisationId, missionId, flightId: flight.id } : undefined;
};
