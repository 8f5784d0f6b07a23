import { isSame } from '@/core/isSame';
import { statusHere, stepsOf } from '@/features/instantMission/rules/steps';
import { updateOfflineMission, updateOfflineMissionResult } from '@/features/offlineMode/actions';
import * as actions from '../actions/copies';
import { updateMissions } from '../actions/list';
import { changeCurrentMissionNotInListFlag, updateMissionViewMode } from '../actions/run';
import { newRemoteMissionToMissionResult } from '../rules/conversion';
import { isServerId } from '../rules/ids';
import { mergeServerMission } from '../rules/merge/mergeMissionResult';
import { interruptUploads, syncMissionResultDiscussions } from '../rules/merge/messages';
import { toLeftLandings, toServersCopy, withLandings } from '../rules/merge/serversCopy';
import { isUnsent, outlivesRefresh } from '../rules/merge/unsent';
import { hasMissionEnded } from '../rules/status';
import type { DisplayableMission, MissionId, MissionResult, MissionResultsState } from '../types';
import { keepPlan, keepUnsentPlan } from './drafts';
import { followMark } from './instantMission';
import { changeEntries, hasId, keepList, removeEntries, sliceReducer, withFields } from './slice';

/** Keeps the unsent landings of a working copy that is removed from the device, so that they can be sent later. */
const leaveLandings = (
  { missionResults, leftLandings }: MissionResultsState,
  id: MissionId,
): Pick<MissionResultsState, 'leftLandings'> => {
  const copy = missionResults.find(hasId(id));
  const left = copy && toLeftLandings(copy);
  return { leftLandings: left ? [...removeEntries(leftLandings, hasId(id)), left] : leftLandings };
};

/** Merges the server's copy. Returns `held` itself if that changes nothing. */
const mergeOrKeep = <R extends MissionResult>(mission: DisplayableMission, held: R, deviceIdentifier: string): R => {
  const merged = mergeServerMission(mission, held, deviceIdentifier);
  return isSame(merged, held) ? held : merged;
};

const mergeInstantMission = (
  held: MissionResultsState['instantMissionResult'],
  results: MissionResult[],
  missions: Map<MissionId, DisplayableMission>,
  deviceIdentifier: string,
) => {
  if (!held?.id) return undefined;
  const mission = missions.get(held.id);
  if (!mission) return held;
  const isOver = hasMissionEnded(mission.status);
  const running = followMark(held, results);
  // A copy marked for backup keeps its own status, because the backup continues from there.
  const merged = running.forBackup ? running : mergeOrKeep(mission, running, deviceIdentifier);
  const status = statusHere(merged);
  // If the mission has ended only on this device, it stays: its end is still to be sent.
  return withFields(merged, {
    status,
    ...stepsOf(status),
    forDelete: isOver && Boolean(merged.forBackup || hasMissionEnded(status)),
  });
};

const updateStateForChangedMissions = (
  { missionResults, instantMissionResult, leftLandings }: MissionResultsState,
  { missionList, deviceIdentifier, keptIds }: ReturnType<typeof updateMissions>['payload'],
): Partial<MissionResultsState> => {
  const missions = new Map(missionList.map((mission) => [mission.id, mission]));
  const held = new Set(missionResults.map(({ id }) => id));
  const kept: MissionResult[] = [];
  const merged: MissionResult[] = [];
  for (const result of missionResults) {
    const mission = isServerId(result.id) && missions.get(result.id);
    if (mission) merged.push(mergeOrKeep(mission, result, deviceIdentifier));
    else if (outlivesRefresh(result) || keptIds.includes(result.id)) kept.push(result);
  }
  const added = [...missions.values()]
    .filter(({ id }) => !held.has(id))
    // Merge a new copy right away. Otherwise the next refresh would change every copy, even if it brings nothing new.
    .map((mission) => {
      const copy = newRemoteMissionToMissionResult(mission, deviceIdentifier);
      return withLandings(mission, mergeOrKeep(mission, copy, deviceIdentifier), leftLandings, deviceIdentifier);
    });
  return {
    missionResults: keepList(missionResults, [...kept, ...merged, ...added]),
    instantMissionResult: mergeInstantMission(instantMissionResult, merged, missions, deviceIdentifier),
    leftLandings: removeEntries(leftLandings, ({ id }) => missions.has(id)),
  };
};

/**
 * Stores the server's copy of a mission. If the device already has a working copy, the unsent edits, the answers, the
 * acknowledgements and the messages in it stay.
 */
const updateStateForInsertMission = (
  { missionResults: results, leftLandings }: MissionResultsState,
  { mission, deviceIdentifier }: ReturnType<typeof actions.insertMission>['payload'],
): MissionResult[] => {
  const inserted = withLandings(mission, toServersCopy(mission, deviceIdentifier), leftLandings, deviceIdentifier);
  if (!results.some(hasId(mission.id))) return [...results, inserted];
  return changeEntries(results, hasId(mission.id), (held) => {
    const { unsavedMissionId, formResponses, noticeAcknowledgementList, discussions } = held;
    return syncMissionResultDiscussions(mission, {
      ...keepUnsentPlan(held, inserted),
      unsavedMissionId,
      formResponses,
      noticeAcknowledgementList,
      discussions,
    });
  });
};

/**
 * Replaces the working copy stored under `id` with `changed`, which may have another id. If a refresh has already
 * brought a copy under that id, it is removed, unless it holds unsent work.
 */
const replaceById = (results: MissionResult[], id: MissionId, changed: MissionResult) => {
  if (!results.some(hasId(id))) return results;
  // No message can be sent before the mission has a number, so those marked as "uploading" wait again.
  const isNowKnown = !isServerId(id) && isServerId(changed.id);
  const next = isNowKnown ? { ...changed, discussions: interruptUploads(changed.discussions) } : changed;
  return changeEntries(
    removeEntries(results, (result) => result.id !== id && result.id === next.id && !isUnsent(result)),
    hasId(id),
    () => next,
  );
};

export const reduceCopies = sliceReducer<MissionResultsState>((on) => {
  on([updateMissions], updateStateForChangedMissions);
  on([actions.insertMission], (state, payload) => ({
    missionResults: updateStateForInsertMission(state, payload),
    leftLandings: removeEntries(state.leftLandings, hasId(payload.mission.id)),
  }));
  on([actions.updateMissionResult], ({ missionResults }, { missionResult }) => ({
    missionResults: changeEntries(missionResults, hasId(missionResult.id), () => missionResult),
  }));
  on([actions.updateMissionResultById], (state, { missionId, missionResult }) => ({
    missionResults: replaceById(state.missionResults, missionId, missionResult),
    ...(missionResult.id !== missionId && leaveLandings(state, missionId)),
  }));

  // ---- the mission open in planning that the server no longer has
  on([actions.setHasMissingMission], ({ missionResults }, { hasMissingMission, missionResult }) => ({
    hasMissingMission,
    missionResults: missionResult ? removeEntries(missionResults, hasId(missionResult.id)) : missionResults,
    temporaryMission: missionResult,
  }));
  on([actions.preserveMissingMission], ({ missionResults }, { missionResult }) => ({
    missionResults: [...missionResults, missionResult],
    hasMissingMission: false,
    temporaryMission: undefined,
  }));
  on([actions.clearMissingMission], () => ({ hasMissingMission: false, temporaryMission: undefined }));

  // ---- copies that the server no longer accepts
  on([actions.updateMissionResultForBackup], ({ missionResults }, { originalMissionId, ...mark }) => ({
    missionResults: changeEntries(
      missionResults,
      (result) => result.id === originalMissionId || result.originalMissionId === originalMissionId,
      (result) => withFields(result, { originalMissionId, ...mark }),
    ),
  }));
  on([actions.deleteUnableToSyncMission], (state, { originalMissionId }) => ({
    missionResults: removeEntries(
      state.missionResults,
      (result) => result.id === originalMissionId && result.originalMissionId === originalMissionId,
    ),
    ...leaveLandings(state, originalMissionId),
  }));
  on([actions.updateMissionForBackUpError], (_, { backupError }) => ({ backupError }));
  on([actions.updateMissionForBackUpIsFlying], (_, { backupIsFlying }) => ({ backupIsFlying }));

  // ---- missions planned offline
  on([updateOfflineMissionResult], ({ missionResults }, { offlineMissionResult }) => {
    const isMeant = ({ id, unsavedMissionId }: MissionResult) =>
      id === offlineMissionResult.id || unsavedMissionId === offlineMissionResult.id;
    return {
      missionResults: missionResults.some(isMeant)
        ? changeEntries(missionResults, isMeant, (held) => keepPlan(held, offlineMissionResult))
        : [...missionResults, offlineMissionResult],
    };
  });
  on([updateOfflineMission], ({ missionResults }, { offlineMission: { unsavedMissionId, status }, completed }) => ({
    missionResults: completed
      ? changeEntries(missionResults, hasId(unsavedMissionId), (result) => withFields(result, { status }))
      : missionResults,
  }));

  // ---- the mission's screen
  on([updateMissionViewMode], (_, { missionViewMode }) => ({ missionViewMode }));
  on([changeCurrentMissionNotInListFlag], (_, { isCurrentMissionNotInList }) => ({ isCurrentMissionNotInList }));
});
