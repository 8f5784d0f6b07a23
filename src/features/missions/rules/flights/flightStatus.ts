import { SortieStatus } from '@/features/sortie/types';

type Flight = { status: SortieStatus };

const ORDER = {
  [SortieStatus.NOT_STARTED]: 0,
  [SortieStatus.STARTED]: 1,
  [SortieStatus.COMPLETED]: 2,
  [SortieStatus.ABORTED]: 2,
};

export const hasTakenOff = ({ status }: Flight) => ORDER[status] > 0;
/** True also for an aborted flight. */
export const hasLanded = ({ status }: Flight) => ORDER[status] === 2;
export const isInTheAir = (flight: Flight) => hasTakenOff(flight) && !hasLanded(flight);
/** Whether `copy` shows an earlier stage of the flight than `other`. */
export const isBehind = (copy: Flight, other: Flight) => ORDER[copy.status] < ORDER[other.status];
