import { createAction } from '@reduxjs/toolkit';
import type { DisplayableMission, MissionId, MissionResult } from '../types';

/** Adds or replaces the device's copies of a server mission. */
export const insertMission = createAction(
  'insert_mission',
  (mission: DisplayableMission, deviceIdentifier: string) => ({ payload: { mission, deviceIdentifier } }),
);
export const updateMissionResult = createAction('update_mission_result', (missionResult: MissionResult) => ({
  payload: { missionResult },
}));
/** `missionResult` replaces the working copy stored under `missionId`, and may have another id. */
export const updateMissionResultById = createAction(
  'update_mission_result_by_id',
  (missionId: MissionId, missionResult: MissionResult) => ({ payload: { missionId, missionResult } }),
);

// For a mission that is open in planning and that the server has lost. Its list record and its working copy are set
// aside until the user saves them as a new draft or clears them.
export const setHasMissingMission = createAction(
  'set_has_missing_mission',
  (hasMissingMission: boolean, missionResult?: MissionResult, mission?: DisplayableMission) => ({
    payload: { hasMissingMission, missionResult, mission },
  }),
);
/** Keeps the plan as a new draft. The other slices move to it what they hold for the lost mission, `lostId`. */
export const preserveMissingMission = createAction(
  'preserve_missing_mission',
  (missionResult: MissionResult, mission: DisplayableMission, lostId?: MissionId | null) => ({
    payload: { missionResult, mission, lostId },
  }),
);
export const clearMissingMission = createAction('clear_missing_mission');

// For a working copy that is marked for backup. `originalMissionId` is its server id.
export const updateMissionResultForBackup = createAction(
  'update_mission_result_for_backup',
  (originalMissionId: number, forBackup: boolean, forBackupMessage?: string, refusedVersion?: string) => ({
    payload: { originalMissionId, forBackup, forBackupMessage, refusedVersion },
  }),
);
export const deleteUnableToSyncMission = createAction('delete_unable_to_sync_mission', (originalMissionId: number) => ({
  payload: { originalMissionId },
}));
export const initMissionForBackUp = createAction('init_mission_for_backup', (originalMissionId: number) => ({
  payload: { originalMissionId },
}));
export const updateMissionForBackUpError = createAction(
  'update_mission_for_back_up_error',
  (backupError: string | null) => ({ payload: { backupError } }),
);
/** True when the backup is asked for on the mission's own screen. */
export const updateMissionForBackUpIsFlying = createAction(
  'update_mission_for_back_up_is_flying',
  (backupIsFlying: boolean) => ({ payload: { backupIsFlying } }),
);

export const cloneMission = createAction('clone_mission', (missionId: MissionId) => ({ payload: { missionId } }));
// In the next two actions `missionId` is the id of the clone.
export const cloneMissionFailed = createAction('clone_mission_failed', (missionId: MissionId, error: string) => ({
  payload: { missionId, error },
}));
export const cloneMissionSucceed = createAction('clone_mission_succeed', (missionId: MissionId) => ({
  payload: { missionId },
}));
/** Removes the clones with these ids, or with an original that has one of them. Without ids all clones go. */
export const clearClonedMissions = createAction('clear_cloned_missions', (ids: MissionId[] = []) => ({
  payload: { ids },
}));
