import { call, select } from 'typed-redux-saga';
import { doFetchAllNoticesRecursively } from '@/features/organisations/sagas/details/doFetchAllNoticesRecursively';
import { matchesLotamCriteria, toLotamCriteria } from '../rules/matching';
import { getNoticeListForMissionPlanningByMissionId, getPlanningMissionId } from '../selectors';
import { type Notice, type NoticeCriteria, OperatingRequirement } from '../types';

/**
 * A notice that was withdrawn is merely missing in the answer about an area. Where it keeps the crew on the ground, the
 * list of all the organisation's notices tells whether it is gone.
 */
export function* dropWithdrawnNotices(asked: NoticeCriteria, answer: Notice[]) {
  const planningId = yield* select(getPlanningMissionId);
  const { notices } = yield* select(getNoticeListForMissionPlanningByMissionId, planningId);
  // One over a flight path blocks the plan too, but was not asked for.
  const isInDoubt = notices.some(
    (held) =>
      held.operatingRequirement === OperatingRequirement.BLOCK &&
      matchesLotamCriteria(held, toLotamCriteria(asked)) &&
      !answer.some(({ id }) => id === held.id),
  );
  if (isInDoubt) yield* call(doFetchAllNoticesRecursively, asked.organisationId);
}
