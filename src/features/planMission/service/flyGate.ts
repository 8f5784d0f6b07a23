import { createSelector, lruMemoize } from '@reduxjs/toolkit';
import { shallowEqual } from 'react-redux';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { EMPTY_LIST, KEEP_EQUAL } from '@/core/selecting';
import { getPlannedCheck, getPlanVerdict } from '@/features/airspace/selectors';
import { getMissionResultsIsDraftSyncing, getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import {
  getCurrentMissionDocumentationProgress,
  getDocumentationQuestion,
  getServerDocumentation,
} from '@/features/documentation/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getMissionById, selectedOrgHasFeature } from '@/features/missions/selectors/list';
import {
  getNoticeListForMissionPlanningByMissionId,
  getPlannedNoticeCriteria,
  getPlanningMissionId,
} from '@/features/notices/selectors';
import { NoticeStatus } from '@/features/notices/types';
import type { RootState } from '@/store/rootState';
import { hasPlannedLocationGeometry } from '../rules/flightArea';
import { evaluateFlyGate } from '../rules/form/evaluateFlyGate';
import { coversQuestion } from '../rules/form/questions';
import { isDocumentedBy } from '../rules/serverCopy';
import {
  getAgedQuestions,
  getAnsweredQuestions,
  getCurrentDraftId,
  getCurrentDraftLockStatus,
  getCurrentPlanningDetails,
  getCurrentPlanningMissionRoles,
  getGivenUpQuestions,
  getHasUnclearInput,
  getNewMissionDetails,
  getNewMissionLocation,
  getPersonnelMissionRegisterStatuses,
  getPilotQuestion,
  getPlanningMissionWorkflowVersionId,
} from '../selectors';
import type { GateQuestions } from '../types';

export const getIsWorkflowMatched = (state: RootState): boolean => {
  const versionId = getPlanningMissionWorkflowVersionId(state);
  return getCurrentPlanningDetails(state)?.missionWorkflows.some(({ id }) => id === versionId) ?? false;
};

export const getPreSubmitDocumentation = (state: RootState) =>
  getCurrentMissionDocumentationProgress(state)?.preSubmitDocumentation;

/** The active notices for the plan. The form's rows and the gate both read this list. */
export const getActiveNoticesForMissionPlanning = createSelector(
  [(state: RootState) => getNoticeListForMissionPlanningByMissionId(state, getPlanningMissionId(state)).notices],
  (notices) => notices.filter(({ status }) => status === NoticeStatus.ACTIVE),
);

const getHasNotices = selectedOrgHasFeature(FeatureFlag.LOTAMS);

// Without a connection nothing is asked, and without a place neither airspace nor notices are.
export const getAskedAirspace = (state: RootState) =>
  getNetworkConnected(state) ? (getPlannedCheck(state) ?? undefined) : undefined;
export const getAskedNotices = (state: RootState) =>
  getNetworkConnected(state) && getHasNotices(state) && hasPlannedLocationGeometry(getNewMissionLocation(state))
    ? getPlannedNoticeCriteria(state)
    : undefined;
export const getAskedPilots = (state: RootState) => (getNetworkConnected(state) ? getPilotQuestion(state) : undefined);

/** Undefined while the server's copy has another workflow or other RPAs, and therefore other forms than the plan. */
export const getAskedDocumentation = (state: RootState) => {
  const draft = getNewMissionDetails(state);
  const isAsked = getNetworkConnected(state) && isDocumentedBy(getMissionById(state, draft.missionId), draft);
  return isAsked ? getDocumentationQuestion(state, draft.missionId) : undefined;
};

export const getIsSendingPlan = (state: RootState): boolean => {
  const { saving, updating } = getPlanMissionStatus(state);
  return saving || updating || getMissionResultsIsDraftSyncing(state);
};

const getHeldAnswers = (state: RootState): GateQuestions => ({
  ...getAnsweredQuestions(state),
  documentation: getServerDocumentation(state)[getCurrentDraftId(state) ?? '']?.question,
});

export const getIsAnswered = (state: RootState, asked: GateQuestions) => coversQuestion(getHeldAnswers(state), asked);

const isAwaited = (state: RootState, asked: GateQuestions) =>
  !getIsAnswered(state, asked) &&
  ![getAgedQuestions(state), getGivenUpQuestions(state)].some((known) => coversQuestion(known, asked));

const evaluateOnChange = lruMemoize(evaluateFlyGate, { ...KEEP_EQUAL.memoizeOptions, equalityCheck: shallowEqual });

export const getAwaitsAirspace = (state: RootState): boolean => isAwaited(state, { airspace: getAskedAirspace(state) });
export const getAwaitsNotices = (state: RootState): boolean => isAwaited(state, { notices: getAskedNotices(state) });
export const getAwaitsPilots = (state: RootState): boolean => isAwaited(state, { pilots: getAskedPilots(state) });
/** Whether the notices are unknown because the server has not answered in time. */
export const getLacksNotices = (state: RootState): boolean => {
  const asked = { notices: getAskedNotices(state) };
  return !getIsAnswered(state, asked) && coversQuestion(getGivenUpQuestions(state), asked);
};

/** The time of the airspace result on screen, if that is an old one that could not be renewed. */
export const getOldVerdictTime = (state: RootState): string | undefined => {
  const verdict = getPlanVerdict(state);
  const isRenewed = coversQuestion(getAnsweredQuestions(state), { airspace: verdict?.plan });
  return isRenewed || getAwaitsAirspace(state) ? undefined : verdict?.time;
};

/** Decides whether "Fly" is enabled. Returns the same record as long as the outcome is the same. */
export const getFlyGate = (state: RootState) =>
  evaluateOnChange({
    draft: getNewMissionDetails(state),
    location: getNewMissionLocation(state),
    isSaving: getPlanMissionStatus(state).saving,
    isLocked: getCurrentDraftLockStatus(state),
    isWorkflowMatched: getIsWorkflowMatched(state),
    hasUnclearInput: getHasUnclearInput(state),
    documentation: getPreSubmitDocumentation(state)?.calculatedProgress,
    notices: getActiveNoticesForMissionPlanning(state),
    userId: getAuthUser(state)?.id,
    roles: getCurrentPlanningMissionRoles(state),
    // If the workflow has no registers, the statuses from the previous workflow do not count.
    pilotStatuses: getPilotQuestion(state) ? getPersonnelMissionRegisterStatuses(state) : EMPTY_LIST,
    awaitsAirspace: getAwaitsAirspace(state),
    awaitsNotices: getAwaitsNotices(state),
    awaitsRegisters: getAwaitsPilots(state),
    awaitsDocumentation: isAwaited(state, { documentation: getAskedDocumentation(state) }),
  });
