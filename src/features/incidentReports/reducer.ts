import { createReducer, isAnyOf } from '@reduxjs/toolkit';
import { xor } from 'es-toolkit';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import { isMissionDeletion, toDeletedId } from '@/features/missions/actions/deletions';
import { followMove } from '@/features/missions/rules/moves';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import * as actions from './actions';
import { markedImpacts } from './rules/impacts';
import { isSameIncident } from './rules/isSameIncident';
import { type IncidentReport, initialIncidentReportState } from './types';

/**
 * Changes the report. If it then differs from the one on the server, it loses its id and becomes a new report. With
 * the old id, the changes would never be sent.
 */
const change = (report: IncidentReport, fields: Partial<IncidentReport['body']>) => {
  const body = { ...report.body, ...fields };
  if (isSameIncident(body, report.body)) return;
  report.id = null;
  report.body = body;
};

export const incidentReportReducer = createReducer(initialIncidentReportState, (on) =>
  on
    .addCase(actions.toggleImpact, (state, { payload: { impact, missionId, flight } }) => {
      const marked = markedImpacts(state, missionId);
      state.marked = xor(marked, [impact]);
      // The report stays with this flight, even if the crew flies again before it finishes the report.
      if (marked.length === 0) state.begunIn = { missionId, flight };
    })
    .addCase(actions.setImpacts, (state, { payload: { impacts, missionId } }) => {
      change(state.newIncidentReport, { impacts });
      if (state.begunIn.missionId !== missionId) state.begunIn = { missionId };
    })
    .addCase(actions.setDetails, ({ newIncidentReport }, { payload }) => change(newIncidentReport, payload))
    .addCase(actions.setInvolvement, ({ newIncidentReport }, { payload: { missionId, pilotId, craftId, time } }) => {
      // Without an impact, there is no report: the user has pressed the button again just after it was sent.
      if (newIncidentReport.body.impacts)
        change(newIncidentReport, { missionId, pilotId, rpaId: craftId, incidentTime: time });
    })
    .addCase(actions.addPhoto, ({ newIncidentReport: { body } }, { payload }) => {
      body.photos = [...(body.photos ?? []), payload.photo];
    })
    .addCase(actions.cancelPhotos, (state) => {
      state.cancelledPhotos = state.newIncidentReport.body.photos;
      state.newIncidentReport.body.photos = [];
    })
    .addCase(actions.discardIncidentReport, (state) => {
      state.cancelledPhotos = state.newIncidentReport.body.photos;
      state.newIncidentReport = initialIncidentReportState.newIncidentReport;
      state.marked = null;
    })
    .addCase(actions.updateIncidentSubmitting, (state, { payload }) => {
      state.isSubmitting = payload.isSubmitting;
    })
    .addCase(actions.storeIncidentReportId, ({ newIncidentReport }, { payload }) => {
      newIncidentReport.id = payload.id;
    })
    .addCase(actions.updateIncidentReportList, (state, { payload }) => {
      state.incidentReportList = [payload.incidentReportWithId];
      state.newIncidentReport = initialIncidentReportState.newIncidentReport;
      state.marked = null;
    })
    .addCase(updatePostedOfflineMissionCandidate, (state, { payload: move }) => {
      state.newIncidentReport.body = followMove(state.newIncidentReport.body, move);
      state.begunIn = followMove(state.begunIn, move);
    })
    .addCase(updateFlightLogOnBackup, ({ newIncidentReport, begunIn }, { payload: { id, originalMissionId } }) => {
      for (const report of [newIncidentReport.body, begunIn])
        if (report.missionId === originalMissionId) report.missionId = id;
    })
    .addCase(logoutUser, () => initialIncidentReportState)
    .addCase(userChanged, () => initialIncidentReportState)
    .addMatcher(
      isAnyOf(actions.deletePhoto, actions.settleIncidentPhoto),
      ({ newIncidentReport: { body } }, { payload }) => {
        body.photos = body.photos.filter(({ uri }) => uri !== payload.photoUri);
      },
    )
    .addMatcher(isMissionDeletion, ({ newIncidentReport: { body } }, { payload }) => {
      if (body.missionId === toDeletedId(payload)) body.missionId = null;
    }),
);
