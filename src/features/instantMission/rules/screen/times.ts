import { calcFlightTime } from '@/core/durations';
import type { DisplayableMission } from '@/features/missions/types';
import type { InstantMissionResult } from '../../types';
import { getEndOfFlight } from '../steps';

export const getShownTimes = (running: InstantMissionResult, mission: DisplayableMission | undefined) => {
  const end = getEndOfFlight(running, running); // the same end that the completion will record
  return {
    startRow: running.actualStartTime || mission?.missionDate,
    start:
      running.actualStartTime || mission?.actualStartTime || mission?.missionDate || running.draftDetails?.missionDate,
    end,
    seconds: Math.floor(calcFlightTime(running.actualStartTime, end) || running.duration || 0),
  };
};
