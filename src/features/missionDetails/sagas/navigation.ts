import { put, select } from 'typed-redux-saga';
import { changeStatusFilter } from '@/features/missions/actions/list';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getPresentMissionId } from '@/features/missions/selectors/results';
import { backToMissionList, navigate } from '@/navigation/service/navigation';
import type { navToNoticeDetails } from '../actions/notices';

export function* navToMissionListActions() {
  yield* put(changeStatusFilter('NON_DRAFT'));
  backToMissionList();
}

export function* navToCompleteScreen() {
  const { flightIssueStatus } = yield* select(getCurrentSortie);
  if (flightIssueStatus) navigate('reportResult', { type: flightIssueStatus });
}

export function* doNavToNoticeDetails({ payload }: ReturnType<typeof navToNoticeDetails>) {
  navigate('noticeDetails', {
    missionId: (yield* select(getPresentMissionId, payload.missionId)) ?? undefined,
    noticeId: payload.noticeId,
    forPlanMission: Boolean(payload.forPlanMission),
    forAirspace: Boolean(payload.forAirspace),
  });
}
