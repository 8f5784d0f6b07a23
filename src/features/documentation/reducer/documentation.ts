import { createReducer } from '@reduxjs/toolkit';
import { remove } from 'es-toolkit';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import { preserveMissingMission } from '@/features/missions/actions/copies';
import { isMissionDeletion, toDeletedId } from '@/features/missions/actions/deletions';
import { completePlanningDocumentation } from '@/features/missions/actions/run';
import { updateFormResponsesNeedsSync } from '@/features/missions/actions/sync';
import type { MissionId } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import * as actions from '../actions';
import { getPrefilledFormAcknowledgeStatus, isFlightTitle } from '../rules/prefilledForms';
import { overlayResponses, withOpened } from '../rules/workingAnswers';
import { type DocumentationState, initialDocumentationState } from '../types';

type OfMission = { missionId: MissionId };

const rename = (records: OfMission[], from: MissionId, to: MissionId) => {
  for (const record of records) if (record.missionId === from) record.missionId = to;
};

const without = <R extends OfMission>(records: R[], id: MissionId) =>
  records.some(({ missionId }) => missionId === id) ? records.filter(({ missionId }) => missionId !== id) : records;

const move = (state: DocumentationState, from: MissionId, to: MissionId) => {
  const open = state.onDocumentationCompletedAction?.payload;
  rename([...state.missionResponses, ...state.prefilledFormRecord, ...(open ? [open] : [])], from, to);
};

const responsesOf = (state: DocumentationState, id: MissionId) =>
  state.missionResponses.find(({ missionId }) => missionId === id);

export const documentationReducer = createReducer(initialDocumentationState, (on) =>
  on
    .addCase(actions.updateFormResults, (state, { payload }) => {
      state.updatedForm = payload.updatedForm;
    })
    .addCase(actions.showDocumentation, (state, { payload: { forms, ...opened } }) => {
      Object.assign(state, opened, { currentForms: forms });
    })
    .addCase(actions.createPrefilledFormRecord, (state, { payload: { prefilledFormRecord: record } }) => {
      const records = state.prefilledFormRecord;
      const held = records[getPrefilledFormAcknowledgeStatus(records, record).index];
      if (held) Object.assign(held, record);
      else records.push(record);
    })
    .addCase(actions.updateMissionResponses, (state, { payload: { missionId, status, documentationResponse } }) => {
      const mission = responsesOf(state, missionId);
      if (!mission) {
        state.missionResponses.push({ missionId, status, documentationResponses: [documentationResponse] });
        return;
      }
      mission.status = status;
      const list = mission.documentationResponses;
      const held = list.find(
        ({ currentIx, step }) => currentIx === documentationResponse.currentIx && step === documentationResponse.step,
      );
      if (held) Object.assign(held, withOpened(held, documentationResponse));
      else list.push(documentationResponse);
    })
    .addCase(actions.updateDocumentationResponses, (state, { payload: { missionId, documentationResponse } }) => {
      const list = responsesOf(state, missionId)?.documentationResponses ?? [];
      const index = list.findIndex(
        ({ currentIx, documentationTitle }) =>
          currentIx === documentationResponse.currentIx &&
          documentationTitle === documentationResponse.documentationTitle,
      );
      if (index >= 0) list[index] = documentationResponse;
    })
    .addCase(completePlanningDocumentation, (state, { payload: { missionId, formResponses } }) => {
      for (const held of responsesOf(state, missionId)?.documentationResponses ?? []) {
        const saved = formResponses.filter(({ step }) => step === held.step);
        if (saved.length > 0) held.formResponses = overlayResponses(held.formResponses, saved);
      }
    })
    .addCase(updateFormResponsesNeedsSync, (state, { payload: { missionId, needsSync } }) => {
      for (const { formResponses } of responsesOf(state, missionId)?.documentationResponses ?? [])
        for (const response of formResponses) response.needsSync = needsSync;
    })
    .addCase(actions.clearMissionResponses, (state, { payload }) => {
      state.missionResponses = without(state.missionResponses, payload.missionId);
    })
    .addCase(actions.forgetFlightForms, (state, { payload: { missionId, flightId } }) => {
      remove(state.prefilledFormRecord, (one) => one.missionId === missionId && one.flightId === flightId);
      const steps = responsesOf(state, missionId)?.documentationResponses ?? [];
      remove(steps, ({ documentationTitle }) => isFlightTitle(documentationTitle));
    })
    .addCase(actions.updateMissionIdInMissionResponse, (state, { payload }) =>
      rename(state.missionResponses, payload.unsavedId, payload.missionId),
    )
    .addCase(actions.updateMissionIdInPrefill, (state, { payload }) =>
      rename(state.prefilledFormRecord, payload.unsavedId, payload.missionId),
    )
    .addCase(actions.updateLocalIdInPrefill, (state, { payload }) => {
      for (const record of state.prefilledFormRecord)
        if (record.localId === payload.oldLocalId) record.localId = payload.newLocalId;
    })
    .addCase(updatePostedOfflineMissionCandidate, (state, { payload }) =>
      move(state, payload.unsavedMissionId, payload.postedOfflineMission.id),
    )
    .addCase(updateFlightLogOnBackup, (state, { payload }) => move(state, payload.originalMissionId, payload.id))
    .addCase(preserveMissingMission, (state, { payload: { missionResult, lostId } }) => {
      if (!lostId) return;
      // These responses name approvals that are gone. The new working copy already has their answers.
      state.missionResponses = without(state.missionResponses, lostId);
      move(state, lostId, missionResult.id);
    })
    .addCase(logoutUser, () => initialDocumentationState)
    .addCase(userChanged, () => initialDocumentationState)
    .addMatcher(isMissionDeletion, (state, { payload }) => {
      const id = toDeletedId(payload);
      state.missionResponses = without(state.missionResponses, id);
      state.prefilledFormRecord = without(state.prefilledFormRecord, id);
      if (state.onDocumentationCompletedAction?.payload.missionId === id) state.onDocumentationCompletedAction = null;
    }),
);
