import { createAction } from '@reduxjs/toolkit';
import type { OpenedFlight } from '@/features/missions/rules/flights/sortieTwins';
import type { MissionId } from '@/features/missions/types';
import type { Impacts, IncidentPhoto, IncidentReport } from './types';

/**
 * Marks an impact, or removes the mark. The first mark begins a report, which belongs to the mission that is open
 * then.
 */
export const toggleImpact = createAction(
  'toggle_impact',
  (impact: Impacts, missionId: MissionId | null, flight?: OpenedFlight) => ({
    payload: { impact, missionId, flight },
  }),
);

/** Sets the one impact that the report names. The user may have marked several. */
export const setImpacts = createAction('set_impacts', (impacts: Impacts, missionId: MissionId | null) => ({
  payload: { impacts, missionId },
}));

export const setDetails = createAction('set_report', (report: string) => ({ payload: { report } }));

export const addPhoto = createAction('add_photo', (photo: IncidentPhoto) => ({ payload: { photo } }));

export const deletePhoto = createAction('delete_photo', (photoUri: string) => ({ payload: { photoUri } }));

export const cancelPhotos = createAction('cancel_photos');

export const discardIncidentReport = createAction('discard_incident_report');

/** Sets who and what was involved, and submits the report. */
export const setInvolvement = createAction(
  'set_involvement',
  (missionId: MissionId, pilotId: number | null, craftId: number | null, time: string | null) => ({
    payload: { missionId, pilotId, craftId, time },
  }),
);

export const updateIncidentReportList = createAction(
  'update_incident_report_list',
  (incidentReportWithId: IncidentReport) => ({ payload: { incidentReportWithId } }),
);

// ---- How far a submission has come

export const updateIncidentSubmitting = createAction('update_incident_submitting', (isSubmitting: boolean) => ({
  payload: { isSubmitting },
}));

export const storeIncidentReportId = createAction('store_incident_report_id', (id: number) => ({ payload: { id } }));

/** Removes a photo from the report, because the server has it or can never get it. */
export const settleIncidentPhoto = createAction('settle_incident_photo', (photoUri: string) => ({
  payload: { photoUri },
}));

export const IncidentReportActions = {
  SET_IMPACTS: setImpacts.type,
  SET_REPORT: setDetails.type,
  ADD_PHOTO: addPhoto.type,
  DELETE_PHOTO: deletePhoto.type,
  CANCEL_PHOTOS: cancelPhotos.type,
  SET_INVOLVEMENT: setInvolvement.type,
  UPDATE_INCIDENT_REPORT_LIST: updateIncidentReportList.type,
} as const;
