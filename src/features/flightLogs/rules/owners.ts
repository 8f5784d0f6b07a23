import { findTwin } from '@/features/missions/rules/flights/sortieTwins';
import { isServerId } from '@/features/missions/rules/ids';
import type { Sortie } from '@/features/missions/types';
import type { FlightLog, FlightLogPlace } from '../types';

type Flight = { id?: number | null; unsavedId?: string | null };

export const findFlightOf = <F extends Flight>({ sortieId }: FlightLog, flights: readonly F[]) =>
  findTwin(flights, isServerId(sortieId) ? { id: sortieId } : { unsavedId: sortieId });

/**
 * The flight that was in the air at the given time. If two crews flew at once, it is the one flown from this device. A
 * flight that was added by hand has no times and is never found.
 */
export const findFlightAt = (flights: readonly Sortie[], time: number) => {
  const inTheAir = flights.filter(
    ({ startTime, endTime }) => Date.parse(startTime ?? '') <= time && (!endTime || time < Date.parse(endTime)),
  );
  return inTheAir.find(({ takeOff }) => takeOff) ?? inTheAir[0];
};

/**
 * Where to upload a log; undefined while its mission or flight has no server id. A mission or flight that no longer
 * exists is left out. `flights` is undefined if the mission is no longer on the device.
 */
export const placeOf = (log: FlightLog, flights?: readonly Flight[]): FlightLogPlace | undefined => {
  const { organisationId, missionId, sortieId } = log;
  if (!isServerId(missionId)) return flights ? undefined : { organisationId };
  if (!flights) return { organisationId, missionId, flightId: isServerId(sortieId) ? sortieId : undefined };
  const flight = findFlightOf(log, flights);
  if (!flight) return { organisationId, missionId };
  return flight.id ? { organisationId, missionId, flightId: flight.id } : undefined;
};
