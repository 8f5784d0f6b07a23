import { getIncidentReportState, type RootState } from '@/store/rootState';

/** Submitting stores who and what was involved, and only its success empties the report. */
export const getHasUnfinishedIncidentSubmission = (state: RootState): boolean => {
  const { id, body } = getIncidentReportState(state).newIncidentReport;
  return Boolean(id || body.missionId || body.pilotId || body.rpaId || body.incidentTime);
};
