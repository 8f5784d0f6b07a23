import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getIncidentReportState, type RootState } from '@/store/rootState';

export const getNewIncidentReport = (state: RootState) => getIncidentReportState(state).newIncidentReport;
export const getIncidentReportPhotos = (state: RootState) => getNewIncidentReport(state).body.photos;
export const getCancelledIncidentPhotos = (state: RootState) => getIncidentReportState(state).cancelledPhotos;
export const getIsSubmittingIncident = (state: RootState) => getIncidentReportState(state).isSubmitting;

/**
 * What was submitted for the current mission and has not all arrived. The screens begin with it: entered anew it would
 * differ, and go as a second report.
 */
export const getUnfinishedIncident = (state: RootState) => {
  const { body } = getNewIncidentReport(state);
  return body.missionId !== null && body.missionId === getCurrentMissionId(state) ? body : undefined;
};

/** Submitting stores who and what was involved, and only its success empties the report. */
export const getHasUnfinishedIncidentSubmission = (state: RootState): boolean => {
  const { id, body } = getNewIncidentReport(state);
  return Boolean(id || body.missionId || body.pilotId || body.rpaId || body.incidentTime);
};

export const getMissionOfBegunReport = (state: RootState) => getIncidentReportState(state).begunIn.missionId;

/** Marks, a description or photos of a report that was begun for another mission and never submitted. */
export const getHasAbandonedReport = (state: RootState): boolean => {
  const { marked, newIncidentReport } = getIncidentReportState(state);
  const { report, photos } = newIncidentReport.body;
  const isOfOther = getMissionOfBegunReport(state) !== getCurrentMissionId(state);
  return isOfOther && Boolean(marked?.length || report || photos.length) && !getHasUnfinishedIncidentSubmission(state);
};

/** Also one whose mission was deleted. */
export const getUnfinishedIncidentOfOtherMission = (state: RootState) =>
  getHasUnfinishedIncidentSubmission(state) && !getUnfinishedIncident(state)
    ? getNewIncidentReport(state).body
    : undefined;
