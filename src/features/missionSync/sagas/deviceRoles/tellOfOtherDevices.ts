import { call, put, select } from 'typed-redux-saga';
import { tell } from '@/features/attachments/sagas/tell';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { withBackupMark } from '@/features/missions/rules/merge/backupMark';
import { listOvertakenAnswers } from '@/features/missions/rules/merge/overtakenAnswers';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultList, getResultsInTheAir } from '@/features/missions/selectors/results';
import { type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import { getIsOpenPlan } from '@/features/planMission/sagas/opening/openPlans';
import { getIsPlanReviewed } from '@/features/planMission/selectors';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import type { RootState } from '@/store/rootState';
import { settleCutOffDraft } from '../drafts/settleCutOffDraft';
import { askAboutOvertakenAnswers } from '../merge/askAboutOvertakenAnswers';

const isSubmittedUntold = ({ submittedElsewhere, status }: MissionResult) =>
  submittedElsewhere === 'untold' && status === MissionStatus.DRAFT;

/**
 * Tells the user that edits were not sent, because others have submitted the draft. During the review the draft is
 * locked, so the user can save it only afterwards.
 */
export const tellOfSubmission = (name: string, isReviewed: boolean) =>
  tell(
    'Changes Not Sent',
    isReviewed
      ? `${name} is being reviewed for approval. Your changes are kept on this device. To send them after the review, open the draft and save it.`
      : `${name} has been submitted for approval meanwhile. Your changes are kept on this device. To send them, open the draft and save it.`,
  );

const tellOfFlights = (name: string) =>
  tell(
    'Flown on Two Devices',
    `Another device has gone on with ${name}, so ending it here did not count and it is still open. All flights are kept: please check them.`,
  );

/**
 * Whether the crew has to decide about a backup first. The stored mark may still be missing, because a fetched mission
 * is stored some time before its working copy is marked. So the mark is worked out here as well.
 */
const getWaitsForBackup = (state: RootState, result: MissionResult) => {
  const mission = getMissionById(state, result.id);
  const copy = mission ? withBackupMark(mission, result, getDeviceUniqueId(state) ?? '') : result;
  return result.forBackup || copy.forBackup;
};

/**
 * Whether the plan is open on the screen. The user is then asked about the edits when leaving the plan, or by the form
 * itself if the mission is gone.
 */
const getIsAskedInPlanning = (state: RootState, id: MissionId) =>
  getIsOpenPlan(state, id) && getScreenIsInPlanning(state);

type News = 'submission' | 'flights' | 'answers' | 'cutOffDraft';

const findNews = (state: RootState, result: MissionResult): News | undefined => {
  if (isSubmittedUntold(result)) return 'submission';
  if ((result.isFlownOn || listOvertakenAnswers(result).length > 0) && !getWaitsForBackup(state, result))
    return result.isFlownOn ? 'flights' : 'answers';
  return result.cutOffDraft && !getIsAskedInPlanning(state, result.id) ? 'cutOffDraft' : undefined;
};

const getNextNews = (state: RootState) => {
  for (const result of getMissionResultList(state)) {
    const news = findNews(state, result);
    if (news) return { result, news };
  }
  return undefined;
};

/**
 * Tells the crew once what other devices have done. It waits until no flight is in the air, because nothing may cover
 * the button that stops the timer.
 */
export function* tellOfOtherDevices() {
  while ((yield* select(getResultsInTheAir)).length === 0) {
    const next = yield* select(getNextNews);
    if (!next) return;
    const { result, news } = next;
    const name = (yield* select(getMissionById, result.id))?.name ?? 'A mission';
    if (news === 'flights') {
      yield* put(updateMissionResult({ ...result, isFlownOn: undefined }));
      yield* tellOfFlights(name);
    } else if (news === 'submission') {
      yield* put(updateMissionResult({ ...result, submittedElsewhere: 'told' }));
      yield* tellOfSubmission(name, yield* select(getIsPlanReviewed, result.id));
    } else if (news === 'answers') {
      if (!(yield* call(askAboutOvertakenAnswers, result))) return;
    } else if (!(yield* call(settleCutOffDraft, result.id))) return;
  }
}
