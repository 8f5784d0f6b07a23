import { createAction } from '@reduxjs/toolkit';
import type { MissionId, MissionStatus } from '@/features/missions/types';
import type {
  DocumentationCompletedAction,
  DocumentationResponse,
  DocumentationTitle,
  FlightId,
  FormDefinition,
  FormResponse,
  FormResponsesByStep,
  PrefilledFormRecord,
  ServerDocumentation,
} from './types';

export const updateFormResults = createAction('update_form_results', (updatedForm: FormResponse[]) => ({
  payload: { updatedForm },
}));

export const updateControlForm = createAction(
  'update_control_value',
  (formId: number, sectionIndex: number, controlId: number, value: string) => ({
    payload: { formId, sectionIndex, controlId, value },
  }),
);

export const showDocumentation = createAction(
  'show_documentation',
  (
    documentationTitle: DocumentationTitle | '',
    forms: FormDefinition[],
    formResponses: FormResponse[],
    onDocumentationCompletedAction: DocumentationCompletedAction | null,
    currentIx: number | null,
    prefill: boolean,
    viewingMode: boolean,
  ) => ({
    payload: {
      documentationTitle,
      forms,
      formResponses,
      onDocumentationCompletedAction,
      currentIx,
      prefill,
      viewingMode,
    },
  }),
);

export const createPrefilledFormRecord = createAction(
  'create_prefilled_form_record',
  (prefilledFormRecord: PrefilledFormRecord) => ({ payload: { prefilledFormRecord } }),
);

export const updateMissionResponses = createAction(
  'update_mission_responses',
  (missionId: MissionId, status: MissionStatus | undefined, documentationResponse: DocumentationResponse) => ({
    payload: { missionId, status, documentationResponse },
  }),
);

export const clearMissionResponses = createAction('clear_mission_responses', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const forgetFlightForms = createAction('forget_flight_forms', (missionId: MissionId, flightId?: FlightId) => ({
  payload: { missionId, flightId },
}));

export const updateDocumentationResponses = createAction(
  'update_documentation_responses',
  (missionId: MissionId, documentationResponse: DocumentationResponse) => ({
    payload: { missionId, documentationResponse },
  }),
);

export const updateMissionIdInMissionResponse = createAction(
  'update_mission_id_in_mission_response',
  (unsavedId: string, missionId: number) => ({ payload: { unsavedId, missionId } }),
);

export const updateMissionIdInPrefill = createAction(
  'update_mission_id_in_prefill',
  (unsavedId: string, missionId: number) => ({ payload: { unsavedId, missionId } }),
);

export const updateLocalIdInPrefill = createAction(
  'update_local_id_in_prefill',
  (oldLocalId: string, newLocalId: string) => ({ payload: { oldLocalId, newLocalId } }),
);

export const DocumentationActions = {
  SHOW_CURRENT_DOC: 'show_current_doc',
  UPDATE_FORM_RESULTS: updateFormResults.type,
  UPDATE_FORM_CONTROL_VALUE: updateControlForm.type,
  SHOW_DOCUMENTATION: showDocumentation.type,
  CREATE_PREFILLED_FORM_RECORD: createPrefilledFormRecord.type,
  UPDATE_MISSION_RESPONSES: updateMissionResponses.type,
  CLEAR_MISSION_RESPONSES: clearMissionResponses.type,
  UPDATE_DOCUMENTATION_RESPONSES: updateDocumentationResponses.type,
  CLEAR_DOCUMENTATION_RESPONSES: 'clear_documentation_responses',
  UPDATE_MISSION_ID_IN_MISSION_RESPONSE: updateMissionIdInMissionResponse.type,
  UPDATE_MISSION_ID_IN_PREFILL: updateMissionIdInPrefill.type,
  UPDATE_LOCAL_ID_IN_PREFILL: updateLocalIdInPrefill.type,
} as const;

export const fetchServerDocumentation = createAction('fetch_server_documentation', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const fetchServerDocumentationWithNewMissionDetailsId = createAction(
  'fetch_server_documentation_with_new_mission_details_id',
);

// `heldThen` holds the answers that were on the device when the documentation was requested (see `markSuperseded`).

export const getServerDocumentationSuccess = createAction(
  'get_server_documentation_success',
  (missionId: MissionId, serverDocumentation: ServerDocumentation, heldThen?: FormResponsesByStep) => ({
    payload: { missionId, serverDocumentation, heldThen },
  }),
);

export const updateMultipleServerDocumentation = createAction(
  'update_multiple_server_documentation',
  (
    multipleServerDocumentation: Record<number, ServerDocumentation>,
    heldThen: Record<number, FormResponsesByStep> = {},
  ) => ({ payload: { multipleServerDocumentation, heldThen } }),
);

export const renewSavedMissionDocumentation = createAction(
  'renew_saved_mission_documentation',
  (latestMissionIds: number[]) => ({ payload: { latestMissionIds } }),
);

export const ServerDocumentationActions = {
  FETCH_SERVER_DOCUMENTATION: fetchServerDocumentation.type,
  FETCH_SERVER_DOCUMENTATION_WITH_NEW_MISSION_DETAILS_ID: fetchServerDocumentationWithNewMissionDetailsId.type,
  GET_SERVER_DOCUMENTATION_SUCCESS: getServerDocumentationSuccess.type,
  UPDATE_MULTIPLE_SERVER_DOCUMENTATION: updateMultipleServerDocumentation.type,
  RENEW_SAVED_MISSION_DOCUMENTATION: renewSavedMissionDocumentation.type,
} as const;
