import { Refusal } from '../context';
import type { MissionStatus } from '../types';
import type { MissionRecord } from '../world';
import { now } from './time';

const CLOSED: MissionStatus[] = ['CANCELLED', 'COMPLETED', 'FINALISED', 'DELETED'];

export const isClosed = ({ status }: { status: MissionStatus }): boolean => CLOSED.includes(status);

/** Throws a 409 for a closed mission, unless it has the status `butNot`. */
export const refuseClosed = (mission: MissionRecord, butNot?: MissionStatus): void => {
  if (isClosed(mission) && mission.status !== butNot)
    throw new Refusal(409, 'This mission is closed.', { code: 'MISSION_CLOSED' });
};

/** Sets the status. A mission counts as ready from the moment at which it stops being a draft. */
export const moveOn = (mission: MissionRecord, status: MissionStatus): void => {
  if (mission.status === 'DRAFT') mission.readyTime = now();
  mission.status = status;
};
