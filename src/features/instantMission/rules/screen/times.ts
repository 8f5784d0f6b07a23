import { calcFlightTime } from '@/core/durations';
import type { DisplayableMission } from '@/features/missions/types';
import type { InstantMissionResult } from '../../types';
import { getEndOfFlight } from '../steps';

export const getShownTimes = (running: InstantMissionResult, mission: DisplayableMission | undefined) => {
  const end = getEndOfFlight(running, running); // the one that the completion records
  return {
    startRow: running.actualStartTime || mission?.missionDate,
    start:
      running.actualStartTime || mission?.actualStartTime || mission?.missionDate || running.draftDetails?.missionDate,
    end,
    seconds: Math.floor(calcFlightTime(running.actualStartTime, end) || running.duration || 0),
  };
};

/** A duration that the user has corrected moves the end, also into the future. */
export const toCorrectedTimes = (startTime: string | null | undefined, duration: number) => {
  const end = new Date((Date.parse(startTime ?? '') || Date.now()) + duration * 1000).toISOString();
  return { flightEndTime: end, duration, actualEndTime: end };
};
