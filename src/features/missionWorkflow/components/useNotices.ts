import { useEffect, useEffectEvent, useState } from 'react';
import { navigate } from '@/navigation/service/navigation';
import type { MissionRun } from '../rules/missionRun';
import { MissionSubStep } from '../types';

const STEPS_BEFORE_FLIGHT: (MissionSubStep | undefined)[] = [
  MissionSubStep.PRE_FLIGHT_CONFIGURATION,
  MissionSubStep.PRE_FLIGHT,
  MissionSubStep.START_FLIGHT,
];

/**
 * Opens each notice that forbids the next flight or needs an acknowledgement, once before the flight. The crew may fly
 * all the same. When it comes back to the mission, the notices open again: new ones may have arrived in the meantime.
 */
export const useNotices = ({ result, gates }: MissionRun, isCovered: boolean) => {
  const isBeforeFlight = STEPS_BEFORE_FLIGHT.includes(result.missionStep?.missionSubStep);
  const [opened, setOpened] = useState<number[]>([]);
  if (!isBeforeFlight && opened.length > 0) setOpened([]);
  const next = gates.noticesToRead.find((noticeId) => !opened.includes(noticeId));
  const open = useEffectEvent((noticeId: number) => {
    setOpened([...opened, noticeId]);
    navigate('noticeDetails', { missionId: result.id, noticeId, forPlanMission: false, forAirspace: false });
  });
  useEffect(() => {
    if (isBeforeFlight && !isCovered && next !== undefined) open(next);
  }, [isBeforeFlight, isCovered, next]);
};
