import type { UnknownAction } from '@reduxjs/toolkit';
import { isEqual, omit, omitBy } from 'es-toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { isMissionDeletion, toDeletedId } from '@/features/missions/actions/deletions';
import { isOlder } from '@/features/missions/rules/instants';
import {
  updatePostedOfflineMissionCandidate,
  updateSelectedOfflineMissionWorkflowId,
} from '@/features/offlineMode/actions';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import {
  getServerDocumentationSuccess,
  renewSavedMissionDocumentation,
  updateMultipleServerDocumentation,
} from '../actions';
import { initialServerDocumentationState, type ServerDocumentation, type ServerDocumentationState } from '../types';

type Records = ServerDocumentationState['serverDocumentation'];

const UNSAVED_ID_LENGTH = 36;

const toDated = (record: ServerDocumentation | undefined) => ({ modificationTime: record?.missionTime });

/**
 * Stores only records that have changed, so that a refresh neither redraws nor saves the others. Also skips a record
 * that was requested before the office changed the mission, since replies can arrive in the wrong order.
 */
const withRecords = (state: ServerDocumentationState, records: Records): ServerDocumentationState => {
  const changed = omitBy(records, (record, key) => {
    const held = state.serverDocumentation[key];
    return isEqual(record, held) || isOlder(toDated(record), toDated(held));
  }) as Records;
  return Object.keys(changed).length > 0
    ? { serverDocumentation: { ...state.serverDocumentation, ...changed } }
    : state;
};

const withoutKeys = (state: ServerDocumentationState, keys: string[]): ServerDocumentationState =>
  keys.some((key) => key in state.serverDocumentation)
    ? { serverDocumentation: omit(state.serverDocumentation, keys) }
    : state;

/**
 * Removes the documentation of missions that are gone. Missions with an unsaved id keep theirs: the server does not
 * know them yet, so they are never in its list.
 */
const removeUnusedMissionDocumentation = (state: ServerDocumentationState, latestMissionIds: number[] = []) => {
  const used = new Set(latestMissionIds.map(String));
  const keys = Object.keys(state.serverDocumentation);
  return withoutKeys(
    state,
    keys.filter((key) => key.length !== UNSAVED_ID_LENGTH && !used.has(key)),
  );
};

const toRpaDocumentation = (workflow: WorkflowRequiredDocumentation, rpaTypeIds: number[]) => {
  const { rpaTypeWorkflowVersionMap: versions, rpaTypeWorkflowVersionIds: versionIds } = workflow;
  if (!versions) return workflow.rpaModelRequiredDocumentation;
  return Object.fromEntries(
    rpaTypeIds.flatMap((typeId) => {
      const versionId = versionIds?.[typeId] ?? versionIds?.[0];
      return versionId === undefined ? [] : [[typeId, versions[versionId] ?? {}]];
    }),
  );
};

/**
 * A plain function instead of `createReducer`, whose draft objects would make comparing all records of a refresh many
 * times slower.
 */
export const serverDocumentationReducer = (
  state = initialServerDocumentationState,
  action: UnknownAction,
): ServerDocumentationState => {
  if (getServerDocumentationSuccess.match(action))
    return withRecords(state, { [action.payload.missionId]: action.payload.serverDocumentation });
  if (updateMultipleServerDocumentation.match(action))
    return withRecords(state, action.payload.multipleServerDocumentation);
  if (renewSavedMissionDocumentation.match(action))
    return removeUnusedMissionDocumentation(state, action.payload.latestMissionIds);
  if (updateSelectedOfflineMissionWorkflowId.match(action)) {
    const { workflowRequiredDocumentation: workflow, offlineMissionId, rpaTypeIdList } = action.payload;
    const missionId = state.serverDocumentation[offlineMissionId]?.missionId;
    const record: ServerDocumentation = {
      ...(missionId && { missionId }),
      missionRequiringEntities: workflow.missionRequiringEntities,
      missionRequiredDocumentation: workflow.missionRequiredDocumentation,
      rpaModelRequiredDocumentation: toRpaDocumentation(workflow, rpaTypeIdList),
      missionApprovalRequiredDocumentation: {},
      missionDocumentation: {},
    };
    return withRecords(state, { [offlineMissionId]: record });
  }
  if (updatePostedOfflineMissionCandidate.match(action)) {
    const { unsavedMissionId, postedOfflineMission } = action.payload;
    const record = state.serverDocumentation[unsavedMissionId];
    return record ? withRecords(withoutKeys(state, [unsavedMissionId]), { [postedOfflineMission.id]: record }) : state;
  }
  if (isMissionDeletion(action)) return withoutKeys(state, [String(toDeletedId(action.payload))]);
  return logoutUser.match(action) || userChanged.match(action) ? initialServerDocumentationState : state;
};
