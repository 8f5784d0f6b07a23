import { lruMemoize } from '@reduxjs/toolkit';
import { pickBy } from 'es-toolkit';
import { shallowEqual } from 'react-redux';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { EMPTY_LIST, KEEP_EQUAL } from '@/core/selecting';
import { getPlannedCheck, getPlanVerdict } from '@/features/airspace/selectors';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import {
  getDocumentationQuestion,
  getPreSubmitDocumentation,
  getServerDocumentation,
} from '@/features/documentation/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getMissionById, selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { getActiveNoticesForMissionPlanning, getPlannedNoticeCriteria } from '@/features/notices/selectors';
import type { RootState } from '@/store/rootState';
import { hasPlannedLocationGeometry } from '../rules/flightArea';
import { evaluateFlyGate } from '../rules/form/evaluateFlyGate';
import { coversQuestion } from '../rules/form/questions';
import { isDocumentedBy } from '../rules/serverCopy';
import type { GateQuestions } from '../types';
import {
  getAgedQuestions,
  getAnsweredQuestions,
  getCurrentDraftId,
  getCurrentDraftLockStatus,
  getCurrentPlanningMissionRoles,
  getGivenUpQuestions,
  getHasUnclearInput,
  getIsWorkflowMatched,
  getNewMissionDetails,
  getNewMissionLocation,
  getPersonnelMissionRegisterStatuses,
  getPilotQuestion,
} from '.';

// ---- the questions to the server about the open plan

const getHasNotices = selectedOrgHasFeature(FeatureFlag.LOTAMS);

export const getAskedQuestions = (state: RootState): GateQuestions => {
  if (!getNetworkConnected(state)) return {};
  const draft = getNewMissionDetails(state);
  const needsNotices = getHasNotices(state) && hasPlannedLocationGeometry(getNewMissionLocation(state));
  // With another workflow or other RPAs, the server's copy has other forms than the plan.
  const isCopyCurrent = isDocumentedBy(getMissionById(state, draft.missionId), draft);
  return {
    airspace: getPlannedCheck(state) ?? undefined,
    notices: needsNotices ? getPlannedNoticeCriteria(state) : undefined,
    pilots: getPilotQuestion(state),
    documentation: isCopyCurrent ? getDocumentationQuestion(state, draft.missionId) : undefined,
  };
};

const getHeldAnswers = (state: RootState): GateQuestions => ({
  ...getAnsweredQuestions(state),
  documentation: getServerDocumentation(state)[getCurrentDraftId(state) ?? '']?.question,
});

export const getIsAnswered = (state: RootState, asked: GateQuestions) => coversQuestion(getHeldAnswers(state), asked);

/** The questions that keep "Fly" waiting: those without any answer, until the app gives them up. */
export const getAwaitedQuestions = (state: RootState): GateQuestions => {
  const settled = [getHeldAnswers(state), getAgedQuestions(state), getGivenUpQuestions(state)];
  return pickBy(
    getAskedQuestions(state),
    (question, kind) => !settled.some((known) => coversQuestion(known, { [kind]: question })),
  );
};

/** Whether the notices are unknown because the server has not answered in time. */
export const getLacksNotices = (state: RootState): boolean => {
  const { notices } = getAskedQuestions(state);
  return !getIsAnswered(state, { notices }) && coversQuestion(getGivenUpQuestions(state), { notices });
};

/** The time of the airspace result on screen, if that is an old one that could not be renewed. */
export const getOldVerdictTime = (state: RootState): string | undefined => {
  const verdict = getPlanVerdict(state);
  const isRenewed = coversQuestion(getAnsweredQuestions(state), { airspace: verdict?.plan });
  return isRenewed || getAwaitedQuestions(state).airspace ? undefined : verdict?.time;
};

// ---- the gate

const evaluateOnChange = lruMemoize(evaluateFlyGate, { ...KEEP_EQUAL.memoizeOptions, equalityCheck: shallowEqual });

/** Decides whether "Fly" is enabled. Returns the same record as long as the outcome is the same. */
export const getFlyGate = (state: RootState) => {
  const awaited = getAwaitedQuestions(state);
  return evaluateOnChange({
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
    awaitsAirspace: Boolean(awaited.airspace),
    awaitsNotices: Boolean(awaited.notices),
    awaitsRegisters: Boolean(awaited.pilots),
    awaitsDocumentation: Boolean(awaited.documentation),
  });
};
