import { recordReducer } from '@/core/recordReducer';
import { setAllNeedsSync } from '@/features/documentation/rules/unsentAnswers';
import { updateApprovalSubmittedDraftToMissionResult } from '../actions/approvals';
import * as actions from '../actions/sync';
import { isKnownHereAlone } from '../rules/flights/currentFlight';
import { isServerId } from '../rules/ids';
import { applyUploadReply } from '../rules/merge/applyUploadReply';
import { markUploadedMessage, mergeDiscussions } from '../rules/merge/messages';
import { TAKEOVER_STEP } from '../rules/primaryDevice';
import type { MissionId, MissionResult, MissionResultsState } from '../types';
import { changeEntries, sliceReducer, withFields } from './slice';

const MAX_ERRORS = 30;

/** Changes the sync marks, the device's claim and the messages of a single mission. */
export const reduceSyncState = recordReducer<MissionResult>((on) => {
  on([actions.postMissionData, actions.postCompletedMission], (result) => {
    result.syncing = true;
  });
  on([actions.postMissionDataNoChange], (result) => {
    result.syncing = false;
  });
  on([actions.updateSyncingStatusForMission], (result, { status }) => {
    result.syncing = status;
  });
  on([actions.updateMissionDirty], (result, { dirty }) => {
    result.dirty = dirty;
  });
  on([actions.updateMissionSyncStatus], (result, { syncStatus, syncError, syncFailedAt, syncRetryCount }) => {
    const count = syncStatus === 'idle' ? 0 : (syncRetryCount ?? result.syncRetryCount);
    Object.assign(result, { syncStatus, syncError, syncFailedAt, syncRetryCount: count });
  });
  on([actions.updatePrimaryMissionDevice], (result, { localPrimaryDeviceInfo }) => {
    result.localPrimaryDeviceInfo = localPrimaryDeviceInfo;
  });
  on([actions.forceTakeoverMissionPrimaryDevice], (result) => {
    if (!result.sorties.slice(-1).some(isKnownHereAlone)) result.missionStep = { ...TAKEOVER_STEP };
    result.localPrimaryDeviceInfo = null;
  });
  on([actions.writeBackFormResponses], (result, { formResponses }) => {
    result.formResponses = formResponses;
  });
  on([actions.sendMissionMessage], (result, message) => {
    result.discussions = [...(result.discussions ?? []), message];
  });
});

const changeResult = (
  { missionResults }: MissionResultsState,
  missionId: MissionId,
  change: (result: MissionResult) => Partial<MissionResult>,
): Partial<MissionResultsState> => ({
  missionResults: changeEntries(
    missionResults,
    ({ id }) => id === missionId,
    (result) => withFields(result, change(result)),
  ),
});

export const reduceReplies = sliceReducer<MissionResultsState>((on) => {
  on([actions.uploadMissionDone], ({ missionResults, missionErrors }, { displayableMission, sent }) => ({
    missionResults: changeEntries(
      missionResults,
      ({ id }) => id === displayableMission.id,
      (result) => applyUploadReply(result, displayableMission, sent),
    ),
    missionErrors: changeEntries(
      missionErrors,
      ({ id }) => id === displayableMission.id,
      (error) => withFields(error, { isCleared: true }),
    ),
    lastSyncDateTime: new Date().toISOString(),
  }));
  on([actions.postMissionDataFailed], ({ missionErrors }, { missionId, error }) => {
    const timestamp = new Date().toISOString();
    return {
      missionErrors: [...missionErrors, { id: missionId, lastError: error, timestamp }].slice(-MAX_ERRORS),
      lastSyncDateTime: timestamp,
    };
  });
  on([actions.updateLastSyncDateTime], (_, { lastSyncDateTime }) => ({
    lastSyncDateTime: lastSyncDateTime || new Date().toISOString(),
  }));
  on([updateApprovalSubmittedDraftToMissionResult], (state, { mission }) =>
    changeResult(state, mission.id, () => ({
      approvals: mission.approvals,
      latestApproval: mission.latestApproval,
      missionWorkflowVersion: mission.missionWorkflowVersion,
    })),
  );
  on([actions.updateFormResponsesNeedsSync], (state, { missionId, needsSync }) =>
    changeResult(state, missionId, ({ formResponses, sorties }) => ({
      formResponses: setAllNeedsSync(formResponses, needsSync),
      sorties: sorties.map((sortie) => ({
        ...sortie,
        formResponses: setAllNeedsSync(sortie.formResponses, needsSync),
      })),
    })),
  );

  // A mission without a number has no messages on the server, so its discussion stays as it is.
  on([actions.updateMissionDiscussionsUploadingStatus], (state, upload) =>
    isServerId(upload.missionId)
      ? changeResult(state, upload.missionId, ({ discussions }) => ({
          discussions: discussions && markUploadedMessage(discussions, upload),
        }))
      : {},
  );
  on([actions.storeRemoteMissionDiscussions], (state, { missionId, discussions }) =>
    isServerId(missionId)
      ? changeResult(state, missionId, (result) => ({
          discussions: mergeDiscussions(discussions, result.discussions, 'localFirst'),
        }))
      : {},
  );
});
