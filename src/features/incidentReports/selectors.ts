import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getIncidentReportState, type RootState } from '@/store/rootState';

export const getNewIncidentReport = (state: RootState) => getIncidentReportState(state).newIncidentReport;
export const getIncidentReportPhotos = (state: RootState) => getNewIncidentReport(state).body.photos;
export const getCancelledIncidentPhotos = (state: RootState) => getIncidentReportState(state).cancelledPhotos;
export const getIsSubmittingIncident = (state: RootState) => getIncidentReportState(state).isSubmitting;

/**
 * The current mission's report, if it was submitted but has not completely arrived. The screens start with its values:
 * if the user had to enter them again, they might differ and go as a second report.
 */
export const getUnfinishedIncident = (state: RootState) => {
  const { body } = getNewIncidentReport(state);
  return body.missionId !== null && body.missionId === getCurrentMissionId(state) ? body : undefined;
};

/**
 * Whether a report was submitted but has not completely arrived. Submitting stores who and what was involved, and only
 * a successful submission empties the report.
 */
export const getHasUnfinishedIncidentSubmission = (state: RootState): boolean => {
  const { id, body } = getNewIncidentReport(state);
  return Boolean(id || body.missionId || body.pilotId || body.rpaId || body.incidentTime);
};

export const getMissionOfBegunReport = (state: RootState) => getIncidentReportState(state).begunIn.missionId;

/** Whether there are marks, a description or photos of a report that was never submitted. */
export const getHasBegunReport = (state: RootState): boolean => {
  const { marked, newIncidentReport } = getIncidentReportState(state);
  const { report, photos } = newIncidentReport.body;
  return Boolean(marked?.length || report || photos.length) && !getHasUnfinishedIncidentSubmission(state);
};
const isOfCurrentMission = (state: RootState) => getMissionOfBegunReport(state) === getCurrentMissionId(state);
export const getHasAbandonedReport = (state: RootState) => getHasBegunReport(state) && !isOfCurrentMission(state);

/** Whether the current mission has a report that was begun, or was submitted but has not completely arrived. */
export const getHasReportToFinish = (state: RootState) =>
  Boolean(getUnfinishedIncident(state)) || (getHasBegunReport(state) && isOfCurrentMission(state));

/**
 * The report, if it was submitted for another mission but has not completely arrived. That mission may also have been
 * deleted.
 */
export const getUnfinishedIncidentOfOtherMission = (state: RootState) =>
  getHasUnfinishedIncidentSubmission(state) && !getUnfinishedIncident(state)
    ? getNewIncidentReport(state).body
    : undefined;
