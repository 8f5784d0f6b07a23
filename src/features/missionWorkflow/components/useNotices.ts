import { useEffect, useEffectEvent } from 'react';
import { sessionPart } from '@/core/session';
import { navigate } from '@/navigation/service/navigation';
import { flightOf, type MissionRun } from '../rules/missionRun';
import { MissionSubStep } from '../types';

/** The notices that have been opened before the current flight. */
const opened = sessionPart(() => ({ flight: '', noticeIds: [] as number[] }));

/** The steps between the set-up and the take-off. A notice that opened earlier would close the set-up's pickers. */
const STEPS_BEFORE_FLIGHT: (MissionSubStep | undefined)[] = [MissionSubStep.PRE_FLIGHT, MissionSubStep.START_FLIGHT];

/** Opens each notice that forbids the next flight or needs an acknowledgement, once. The crew may fly all the same. */
export const useNotices = (run: MissionRun, isCovered: boolean) => {
  const { result, gates } = run;
  const isBeforeFlight = STEPS_BEFORE_FLIGHT.includes(result.missionStep?.missionSubStep);
  const openNext = useEffectEvent(() => {
    const before = opened();
    // The number alone does not tell flights apart: after a skipped flight, the next one gets the same.
    const { number, unsavedId } = flightOf(run);
    const flight = [run.userId, result.id, number, unsavedId].join(' ');
    if (before.flight !== flight) Object.assign(before, { flight, noticeIds: [] });
    const noticeId = gates.noticesToRead.find((id) => !before.noticeIds.includes(id));
    if (noticeId === undefined) return;
    before.noticeIds.push(noticeId);
    navigate('noticeDetails', { missionId: result.id, noticeId, forPlanMission: false, forAirspace: false });
  });
  const noticesToRead = gates.noticesToRead.join();
  useEffect(() => {
    if (isBeforeFlight && !isCovered) openNext();
  }, [isBeforeFlight, isCovered, noticesToRead]);
};
