import type { ActionReducerMapBuilder } from '@reduxjs/toolkit';
import { remove } from 'es-toolkit';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { preserveMissingMission } from '@/features/missions/actions/copies';
import { isMissionDeletion, toDeletedId } from '@/features/missions/actions/deletions';
import { moveFlightFiles } from '@/features/missions/actions/sync';
import { findTwin } from '@/features/missions/rules/flights/sortieTwins';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { removeSentAttachments, updateAttachmentToServerId, updateMissionIdToPendingAttachment } from '../actions';
import { isSentFromHere, isUnsentFile } from '../rules/isUnsentFile';
import { flightOfFile, missionIdOf, withoutLink } from '../rules/owners';
import { type AttachmentState, type StoredAttachment, StoredAttachmentStatus } from '../types';

const move = (state: AttachmentState, from: string, to: number | string, link: string | null) => {
  for (const record of state.attachmentList) {
    if (record.entityId === from) record.entityId = to;
    if (record.missionId === from) record.missionId = to;
    if (record.description === from) Object.assign(record, { entityId: to, description: link });
  }
  for (const details of state.attachmentDetailsList) {
    if (details.missionId === from) details.missionId = to;
    if (details.description === from) details.description = link;
  }
};

/** Marks a file to be uploaded again. Its waiting new name is dropped, because the record already has it. */
const waitAgain = (state: AttachmentState, record: StoredAttachment) => {
  remove(state.attachmentDetailsList, ({ attachmentId }) => attachmentId === record.id);
  Object.assign(record, { id: null, attachmentVersionId: null, uploadTime: null });
  if (!isUnsentFile(record)) record.status = StoredAttachmentStatus.REQUIRES_UPLOADING;
};

/** Whether a file also has to go to the backup: unsent files, and photos from this device that a form requires. */
const goesToBackup = (record: StoredAttachment) =>
  isUnsentFile(record) || Boolean(record.requirementId && record.unsavedId && record.path);

/** Has to be called last, because it ends with a matcher, after which no case can be added. */
export const addOwnerCases = (on: ActionReducerMapBuilder<AttachmentState>) =>
  on
    .addCase(updatePostedOfflineMissionCandidate, (state, { payload }) =>
      move(state, payload.unsavedMissionId, payload.postedOfflineMission.id, null),
    )
    .addCase(updateAttachmentToServerId, (state, { payload: { unsavedMissionId, serverId } }) => {
      if (unsavedMissionId) move(state, unsavedMissionId, serverId, String(serverId));
    })
    .addCase(updateMissionIdToPendingAttachment, (state, { payload: { missionId, missionAttachmentLinkId: link } }) => {
      for (const record of state.attachmentList)
        if (link && record.description === link) Object.assign(record, { entityId: missionId, description: null });
    })
    .addCase(updateFlightLogOnBackup, (state, { payload: { id, originalMissionId, flights } }) => {
      for (const record of state.attachmentList) {
        if (!goesToBackup(record) || missionIdOf(record) !== originalMissionId) continue;
        record.description = withoutLink(record.description, originalMissionId);
        if (record.entityType === 'Sortie') {
          const { unsavedId = null } = findTwin(flights, flightOfFile(record)) ?? flightOfFile(record);
          Object.assign(record, { missionId: id, entityId: null, entityUnsavedId: unsavedId });
        } else record.entityId = id;
        if (record.id !== null) waitAgain(state, record);
      }
    })
    .addCase(moveFlightFiles, (state, { payload: { missionId, from, to } }) => {
      for (const record of state.attachmentList) {
        const isMeant = record.entityId ? record.entityId === from.id : record.entityUnsavedId === from.unsavedId;
        if (!isMeant || record.entityType !== 'Sortie' || record.missionId !== missionId || !record.unsavedId) continue;
        Object.assign(record, { entityId: to.id ?? null, entityUnsavedId: to.unsavedId ?? null });
        // The server has the file under a flight that is gone or belongs to another device, so send it again.
        if (record.id !== null) waitAgain(state, record);
      }
    })
    .addCase(preserveMissingMission, (state, { payload: { missionResult, lostId } }) => {
      if (!lostId) return;
      // Move the crew's own files, including those that the lost mission had already received.
      for (const record of state.attachmentList) {
        if (record.entityType !== 'Mission' || record.entityId !== lostId || !record.unsavedId || !record.path)
          continue;
        Object.assign(record, { entityId: missionResult.id, description: withoutLink(record.description, lostId) });
        waitAgain(state, record);
      }
      remove(state.attachmentDetailsList, ({ missionId }) => missionId === lostId);
    })
    .addCase(removeSentAttachments, (state, { payload: { missionIds } }) => {
      const owners = new Set<unknown>(missionIds);
      remove(state.attachmentList, (record) => owners.has(missionIdOf(record)) && isSentFromHere(record));
    })
    .addMatcher(isMissionDeletion, (state, { payload }) => {
      const id = toDeletedId(payload);
      remove(state.attachmentList, (record) => missionIdOf(record) === id || record.description === id);
      remove(state.attachmentDetailsList, ({ missionId }) => missionId === id);
    });
