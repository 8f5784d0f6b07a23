import { createAction } from '@reduxjs/toolkit';
import type { FormResponsesByStep } from '@/features/documentation/types';
import type { MissionSubStep } from '@/features/missionWorkflow/types';
import type { Person } from '@/features/planMission/types';
import type {
  DisplayableMission,
  LocalPrimaryDeviceInfo,
  MissionDiscussion,
  MissionId,
  MissionMessageType,
  MissionResult,
  MissionSyncStatus,
  Sortie,
} from '../types';

export const postMissionData = createAction(
  'post_mission_data',
  (missionId: MissionId, isOfflineMission: boolean = false) => ({ payload: { missionId, isOfflineMission } }),
);
export const postCompletedMission = createAction(
  'post_completed_mission',
  (missionId: MissionId, isOfflineMission: boolean = false) => ({ payload: { missionId, isOfflineMission } }),
);
export const postMissionDataNoChange = createAction('post_mission_data_no_change', (missionId: MissionId) => ({
  payload: { missionId },
}));
/** `sent` is the working copy from which the request was built. Without it all of the present copy counts as sent. */
export const uploadMissionDone = createAction(
  'upload_mission_done',
  (displayableMission: DisplayableMission, sent?: MissionResult) => ({ payload: { displayableMission, sent } }),
);
/** `error` is JSON text. */
export const postMissionDataFailed = createAction(
  'post_mission_data_failed',
  (missionId: MissionId, error: string) => ({
    payload: { missionId, error },
  }),
);
type FlightIds = Pick<Sortie, 'id' | 'unsavedId'>;
/** Moves the files and logs of a flight to the flight's new ids. */
export const moveFlightFiles = createAction(
  'move_flight_files',
  (missionId: MissionId, from: FlightIds, to: FlightIds) => ({ payload: { missionId, from, to } }),
);
export const updateSyncingStatusForMission = createAction(
  'update_syncing_status_for_mission',
  (missionId: MissionId, status: boolean) => ({ payload: { status, missionId } }),
);
export const updateMissionDirty = createAction('update_mission_dirty', (missionId: MissionId, dirty: boolean) => ({
  payload: { missionId, dirty },
}));
export const updateMissionSyncStatus = createAction(
  'update_mission_sync_status',
  (
    missionId: MissionId,
    syncStatus: MissionSyncStatus,
    syncError?: string,
    syncFailedAt?: string,
    syncRetryCount?: number,
  ) => ({ payload: { missionId, syncStatus, syncError, syncFailedAt, syncRetryCount } }),
);
/** Without `lastSyncDateTime` the present time is stored. */
export const updateLastSyncDateTime = createAction('last_sync_date_time', (lastSyncDateTime?: string) => ({
  payload: { lastSyncDateTime },
}));
export const updateFormResponsesNeedsSync = createAction(
  'update_form_response_needs_sync',
  (missionId: MissionId, needsSync: boolean) => ({ payload: { missionId, needsSync } }),
);
export const writeBackFormResponses = createAction(
  'write_back_form_responses',
  (missionId: MissionId, formResponses: FormResponsesByStep) => ({ payload: { missionId, formResponses } }),
);
export const onSiteAttachmentUploadCheck = createAction('onsite_attachment_upload_check', (missionId: MissionId) => ({
  payload: { missionId },
}));

/** The slider on the page `subStep` begins a mission on this device or takes it over from another. */
export const takeUpMission = createAction('take_up_mission', (missionId: MissionId, subStep: MissionSubStep) => ({
  payload: { missionId, subStep },
}));
/**
 * Claims the mission's primary role for this device. With `waits` the claim is sent only by the next merge, which
 * shows what other devices have done. It then gives way to their claims, unless `takesOver` is set.
 */
export const registerMissionPrimaryDevice = createAction(
  'register_mission_primary_device',
  (missionId: MissionId, waits?: boolean, takesOver?: boolean) => ({ payload: { missionId, waits, takesOver } }),
);
export const updatePrimaryMissionDevice = createAction(
  'update_primary_mission_device',
  (missionId: MissionId, localPrimaryDeviceInfo: LocalPrimaryDeviceInfo) => ({
    payload: { missionId, localPrimaryDeviceInfo },
  }),
);
export const forceTakeoverMissionPrimaryDevice = createAction(
  'force_takeover_mission_primary_device',
  (missionId: MissionId) => ({ payload: { missionId } }),
);

export const sendMissionMessage = createAction(
  'send_mission_message',
  (missionId: MissionId, body: string, issuedAt: string, status: MissionMessageType, sender: Person) => ({
    payload: { missionId, body, issuedAt, status, sender },
  }),
);
/** `issuedAt` names the message; `answer` is the server's copy of it. */
export const updateMissionDiscussionsUploadingStatus = createAction(
  'update_mission_discussions_uploading_status',
  (
    missionId: MissionId,
    discussionsStatus: MissionMessageType,
    responseMessage: string,
    issuedAt?: string,
    answer?: MissionDiscussion,
  ) => ({ payload: { missionId, discussionsStatus, responseMessage, issuedAt, answer } }),
);
export const syncMissionDiscussions = createAction('sync_mission_discussions', (missionId: MissionId) => ({
  payload: { missionId },
}));
export const storeRemoteMissionDiscussions = createAction(
  'store_remote_mission_discussions',
  (missionId: MissionId, discussions: MissionDiscussion[]) => ({ payload: { missionId, discussions } }),
);
