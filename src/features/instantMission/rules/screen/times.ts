import { calcFlightTime } from '@/core/durations';
import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import type { InstantMissionResult } from '../../types';

export const getShownTimes = (running: InstantMissionResult, mission: DisplayableMission | undefined) => {
  const end = running.actualEndTime || running.flightEndTime;
  return {
    startRow: running.actualStartTime || mission?.missionDate,
    start:
      running.actualStartTime || mission?.actualStartTime || mission?.missionDate || running.draftDetails?.missionDate,
    end,
    seconds: Math.floor(calcFlightTime(running.actualStartTime, end) || running.duration || 0),
  };
};

/** The stored copy of a flown mission whose duration the user has corrected: its end moves, also into the future. */
export const withDuration = (
  stored: MissionResult,
  startTime: string | null | undefined,
  duration: number,
): InstantMissionResult => {
  const end = new Date((Date.parse(startTime ?? '') || Date.now()) + duration * 1000).toISOString();
  return { ...stored, step: 'post_mission', nextStep: 'complete', flightEndTime: end, duration, actualEndTime: end };
};
