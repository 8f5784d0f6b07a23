import { call, put, select } from 'typed-redux-saga';
import { tell } from '@/features/attachments/sagas/tell';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { listOvertakenAnswers } from '@/features/missions/rules/merge/overtakenAnswers';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultList, getResultsInTheAir } from '@/features/missions/selectors/results';
import { type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import { getIsPlanReviewed } from '@/features/planMission/selectors';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import type { RootState } from '@/store/rootState';
import { getIsOpenPlan } from '../drafts/plans';
import { settleCutOffDraft } from '../drafts/settleCutOffDraft';
import { askAboutOvertakenAnswers } from '../merge/askAboutOvertakenAnswers';

const isSubmittedUntold = ({ submittedElsewhere, status }: MissionResult) =>
  submittedElsewhere === 'untold' && status === MissionStatus.DRAFT;

/** Under review the draft is locked: the user cannot save it before it has been decided. */
export const tellOfSubmission = (name: string, isReviewed: boolean) =>
  tell(
    'Changes Not Sent',
    isReviewed
      ? `${name} is being reviewed for approval. Your changes are kept on this device. To send them after the review, open the draft and save it.`
      : `${name} has been submitted for approval meanwhile. Your changes are kept on this device. To send them, open the draft and save it.`,
  );

const tellOfFlights = (name: string, isFlownOn: boolean | undefined) =>
  tell(
    'Flown on Two Devices',
    isFlownOn
      ? `${name} was flown on with another device after it had been ended here, so it is still open. All flights are kept: please check them.`
      : `${name} was flown with this device and with another, neither knowing of the other. All flights are kept: please check them.`,
  );

/** The question for a backup comes first: it says that the flights here are not kept yet. */
const isFlownTogetherUntold = ({ isFlownElsewhere, isFlownOn, forBackup }: MissionResult) =>
  (isFlownElsewhere || isFlownOn) && !forBackup;

/** Leaving the plan adds its last edits and asks then. The form itself asks about a mission that is gone. */
const getIsAskedInPlanning = (state: RootState, id: MissionId) =>
  getIsOpenPlan(state, id) && getScreenIsInPlanning(state);

const hasOvertakenAnswers = (result: MissionResult) => !result.forBackup && listOvertakenAnswers(result).length > 0;

const getNextToTell = (state: RootState) =>
  getMissionResultList(state).find(
    (result) =>
      isFlownTogetherUntold(result) ||
      isSubmittedUntold(result) ||
      hasOvertakenAnswers(result) ||
      (result.cutOffDraft && !getIsAskedInPlanning(state, result.id)),
  );

/**
 * Tells the crew once. It waits for a landing, since nothing may cover the button that stops the timer, and for the look
 * after it, which may bring the question for a backup.
 */
export function* tellOfOtherDevices() {
  while ((yield* select(getResultsInTheAir)).length === 0) {
    const result = yield* select(getNextToTell);
    if (!result) return;
    const name = (yield* select(getMissionById, result.id))?.name ?? 'A mission';
    if (isFlownTogetherUntold(result)) {
      yield* put(updateMissionResult({ ...result, isFlownElsewhere: undefined, isFlownOn: undefined }));
      yield* tellOfFlights(name, result.isFlownOn);
    } else if (isSubmittedUntold(result)) {
      yield* put(updateMissionResult({ ...result, submittedElsewhere: 'told' }));
      yield* tellOfSubmission(name, yield* select(getIsPlanReviewed, result.id));
    } else if (hasOvertakenAnswers(result)) {
      if (!(yield* call(askAboutOvertakenAnswers, result))) return;
    } else if (!(yield* call(settleCutOffDraft, result.id))) return;
  }
}
