import { SortieStatus } from '@/features/sortie/types';

type Flight = { status: SortieStatus };

const ORDER = {
  [SortieStatus.NOT_STARTED]: 0,
  [SortieStatus.STARTED]: 1,
  [SortieStatus.COMPLETED]: 2,
  [SortieStatus.ABORTED]: 2,
};

export const hasTakenOff = ({ status }: Flight) => ORDER[status] > 0;
/** Also when it was aborted. */
export const hasLanded = ({ status }: Flight) => ORDER[status] === 2;
export const isInTheAir = (flight: Flight) => hasTakenOff(flight) && !hasLanded(flight);
/** Whether a copy of a flight is from before what the other tells. */
export const isBehind = (copy: Flight, other: Flight) => ORDER[copy.status] < ORDER[other.status];
