import { select } from 'typed-redux-saga';
import { EMPTY_LIST } from '@/core/selecting';
import { getOrgMissionPlanningDetailsList } from '../../selectors';

export function* getCachedOrgNotices(orgId: number) {
  const list = yield* select(getOrgMissionPlanningDetailsList);
  return list.find(({ organisationId }) => organisationId === orgId)?.notices ?? EMPTY_LIST;
}
