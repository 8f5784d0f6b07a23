import { createSelector } from '@reduxjs/toolkit';
import { isEqual, pick } from 'es-toolkit';
import { KEEP_EQUAL } from '@/core/selecting';
import {
  getAttachmentsOfCurrentMissionItself,
  getMissionAttachmentsByMissionId,
  getRequiredCurrentMissionAllAttachments,
} from '@/features/attachments/selectors';
import { getNativeIsCameraPreset } from '@/features/device/selectors';
import { getInstantMission, getInstantMissionWorkflowId } from '@/features/instantMission/selectors';
import { findMeant } from '@/features/missions/rules/flights/sortieTwins';
import { getCurrentMissionResult, getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getCurrentMission, getMissionById } from '@/features/missions/selectors/list';
import {
  getInstantMissionResult,
  getMissionResultById,
  getPresentMissionId,
} from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { DisplayableMission, MissionId, MissionResult } from '@/features/missions/types';
import { getOfflineWorkflowDocumentations } from '@/features/offlineMode/selectors';
import { getDocumentationState, getServerDocumentationState, type RootState } from '@/store/rootState';
import { isUpToDate } from './rules/outdated';
import { toFlightId, toFormIdentity } from './rules/prefilledForms';
import { toDocumentationQuestion } from './rules/question';
import {
  calculateCurrentMissionDocumentationProgress,
  computeCurrentMissionDocumentation,
} from './rules/stepDocumentation';
import type { RequiredDocumentation, ServerDocumentation } from './types';

// ---- the form that is open

export const getDocumentationTitle = (state: RootState) => getDocumentationState(state).documentationTitle;
export const getCurrentForms = (state: RootState) => getDocumentationState(state).currentForms;
export const getFormResponses = (state: RootState) => getDocumentationState(state).formResponses;
export const getCurrentIx = (state: RootState) => getDocumentationState(state).currentIx;
export const getFormPrefill = (state: RootState) => getDocumentationState(state).prefill;
export const getFormViewingMode = (state: RootState) => getDocumentationState(state).viewingMode;
export const getMissionResponses = (state: RootState) => getDocumentationState(state).missionResponses;
export const getPrefilledFormRecord = (state: RootState) => getDocumentationState(state).prefilledFormRecord;
export const getDocumentationCompletedAction = (state: RootState) =>
  getDocumentationState(state).onDocumentationCompletedAction;

/** The response in the open form, as it was when the form was opened. */
export const getShownResponse = (state: RootState) => getFormResponses(state)[getCurrentIx(state) ?? 0];

/** The mission may have got its server id since the form was opened. */
const getShownMissionId = (state: RootState) =>
  getPresentMissionId(state, getDocumentationCompletedAction(state)?.payload.missionId);

/** The flight for which the form was opened. Another device may have started a new one in the meantime. */
const getShownFlightId = (state: RootState) => {
  const flight = getDocumentationCompletedAction(state)?.payload.flight;
  const sorties = getMissionResultById(state, getShownMissionId(state))?.sorties ?? [];
  return toFlightId(flight && findMeant(sorties, flight));
};

export const getShownFormIdentity = createSelector(
  [getShownMissionId, getDocumentationTitle, getShownFlightId, getShownResponse],
  (missionId, documentationTitle, flightId, response) =>
    missionId && documentationTitle && response
      ? toFormIdentity({ missionId, documentationTitle, flightId }, response, response)
      : undefined,
);

/** The record of the step that the open form belongs to. */
export const getShownDocumentationResponse = (state: RootState) =>
  getMissionResponses(state)
    .find(({ missionId }) => missionId === getShownMissionId(state))
    ?.documentationResponses.find(
      ({ currentIx, documentationTitle }) =>
        currentIx === getCurrentIx(state) && documentationTitle === getDocumentationTitle(state),
    );

// ---- what the server requires

export const getServerDocumentation = (state: RootState) => getServerDocumentationState(state).serverDocumentation;

export const getCurrentServerDocumentation = (state: RootState) =>
  getServerDocumentation(state)[getCurrentMissionId(state) ?? ''] ?? null;

/**
 * Everything in the server's copy of a draft that decides which forms it needs. The same object is returned until the
 * forms have to be fetched again.
 */
export const getDocumentationQuestion = createSelector([getMissionById], toDocumentationQuestion, KEEP_EQUAL);

/** Whether the stored documentation was fetched for the draft as the server has it now. */
export const getIsDocumentationKnown = (state: RootState, missionId: MissionId): boolean => {
  const question = getDocumentationQuestion(state, missionId);
  return !question || isEqual(getServerDocumentation(state)[missionId]?.question, question);
};

/** Whether the stored documentation was fetched for the mission as it is in the list now. */
export const getIsDocumentationUpToDate = (state: RootState, missionId: MissionId): boolean => {
  const mission = getMissionById(state, missionId);
  return mission !== undefined && isUpToDate(mission, getServerDocumentation(state)[missionId]);
};

export const getOfflineInstantMissionDocumentation = (state: RootState) =>
  getOfflineWorkflowDocumentations(state).find(({ workflowId }) => workflowId === getInstantMissionWorkflowId(state)) ??
  null;

// ---- the open mission's steps. They read few fields, since the working copy changes with every position in flight.

type Select<T> = (state: RootState) => T | null | undefined;
type Result = Pick<MissionResult, 'status' | 'outcome' | 'sorties' | 'formResponses'>;

const documentationOf = (
  getMission: Select<DisplayableMission>,
  getRecord: Select<Partial<ServerDocumentation>>,
  getResult: Select<Result>,
) =>
  createSelector(
    [
      getMission,
      getRecord,
      (state: RootState) => getResult(state)?.formResponses,
      (state: RootState) => getCurrentSortie(state).formResponses,
      getRequiredCurrentMissionAllAttachments,
      getAttachmentsOfCurrentMissionItself,
    ],
    computeCurrentMissionDocumentation,
  );

const progressOf = (getResult: Select<Result>, getDocumentation: (state: RootState) => RequiredDocumentation) => {
  const getStanding = createSelector(
    [getResult],
    (result) =>
      result && {
        status: result.status,
        outcome: result.outcome,
        sorties: result.sorties.map((sortie) => pick(sortie, ['id', 'unsavedId', 'startTime', 'craftId'])),
      },
    KEEP_EQUAL,
  );
  return createSelector(
    [getStanding, getCurrentMission, getDocumentation, getPrefilledFormRecord, getNativeIsCameraPreset],
    calculateCurrentMissionDocumentationProgress,
  );
};

export const getCurrentMissionDocumentation = documentationOf(
  getCurrentMission,
  getCurrentServerDocumentation,
  getCurrentMissionResult,
);
export const getCurrentMissionDocumentationProgress = progressOf(
  getCurrentMissionResult,
  getCurrentMissionDocumentation,
);

export const getCurrentOfflineInstantMissionDocumentation = documentationOf(
  getInstantMission,
  getOfflineInstantMissionDocumentation,
  getInstantMissionResult,
);
export const getCurrentOfflineInstantMissionDocumentationProgress = progressOf(
  getInstantMissionResult,
  getCurrentOfflineInstantMissionDocumentation,
);

/** The progress of a draft's planning forms. The draft does not have to be open. */
export const getPlanningProgress = (state: RootState, missionId: number) => {
  const mission = getMissionById(state, missionId);
  const result = getMissionResultById(state, missionId);
  const documentation = computeCurrentMissionDocumentation(
    mission,
    getServerDocumentation(state)[missionId],
    result?.formResponses,
    null,
    getMissionAttachmentsByMissionId(state, missionId),
  );
  const records = getPrefilledFormRecord(state);
  const hasCamera = getNativeIsCameraPreset(state);
  return calculateCurrentMissionDocumentationProgress(result, mission, documentation, records, hasCamera)
    ?.preSubmitDocumentation.calculatedProgress;
};

export const getPreSubmitDocumentation = (state: RootState) =>
  getCurrentMissionDocumentationProgress(state)?.preSubmitDocumentation;
export const getCurrentPreDepartureDocumentationTotal = (state: RootState) =>
  getCurrentMissionDocumentationProgress(state)?.preDepartureDocumentation.calculatedProgress.total;
export const getCurrentPreMissionDocumentationTotal = (state: RootState) =>
  getCurrentMissionDocumentationProgress(state)?.preMissionDocumentation.calculatedProgress.total;
