import { call, select } from 'typed-redux-saga';
import { doFetchAllNoticesRecursively } from '@/features/organisations/sagas/details/doFetchAllNoticesRecursively';
import { matchesLotamCriteria, toLotamCriteria } from '../rules/matching';
import { getNoticeListForMissionPlanningByMissionId, getPlanningMissionId } from '../selectors';
import { type Notice, type NoticeCriteria, OperatingRequirement } from '../types';

/**
 * Fetches all the organisation's notices if one that blocks the plan is missing in the answer about its area. It may
 * have been withdrawn, and only the complete list can tell.
 */
export function* dropWithdrawnNotices(asked: NoticeCriteria, answer: Notice[]) {
  const planningId = yield* select(getPlanningMissionId);
  const { notices } = yield* select(getNoticeListForMissionPlanningByMissionId, planningId);
  // Another notice, for example over a flight path, can block the plan too, but was not asked for.
  const isInDoubt = notices.some(
    (held) =>
      held.operatingRequirement === OperatingRequirement.BLOCK &&
      matchesLotamCriteria(held, toLotamCriteria(asked)) &&
      !answer.some(({ id }) => id === held.id),
  );
  if (isInDoubt) yield* call(doFetchAllNoticesRecursively, asked.organisationId);
}
