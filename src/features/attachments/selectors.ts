import { createSelector } from '@reduxjs/toolkit';
import { EMPTY_LIST, KEEP_EQUAL } from '@/core/selecting';
import { findTwin, type OpenedFlight } from '@/features/missions/rules/flights/sortieTwins';
import { isServerId } from '@/features/missions/rules/ids';
import {
  getCurrentMissionAdditionalAuthorities,
  getCurrentMissionWorkflowAdditionalAuthorities,
  getCurrentMissionWorkflowDelegatedAuthority,
} from '@/features/missions/selectors/currentMission';
import { getCurrentMissionMainStep, getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById, getMissionViewMode, getMustFilesWait } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { MissionId } from '@/features/missions/types';
import { isEntitySortie } from '@/features/missionWorkflow/rules/isEntitySortie';
import { DisplayState } from '@/features/missionWorkflow/types';
import { getAttachmentsState, getRequiredAttachmentState, type RootState } from '@/store/rootState';
import { isUnsentFile } from './rules/isUnsentFile';
import { flightOfFile, isOfFlight, missionIdOf, placeOf } from './rules/owners';
import {
  AttachmentDetailsStatus,
  type AttachmentEntityType,
  type StoredAttachment,
  StoredAttachmentStatus,
} from './types';

export const getAttachmentList = (state: RootState) => getAttachmentsState(state).attachmentList;

export const getAttachmentByPath = (state: RootState, path: string) =>
  getAttachmentList(state).find((record) => record.path === path);

export const getAttachmentStatusByAttachmentId = (state: RootState, attachmentId: number | null) =>
  getAttachmentList(state).find(({ id }) => id !== null && id === attachmentId);

export const getAttachmentById = (state: RootState, missionId: MissionId, attachmentId: number) =>
  getAttachmentList(state).find((record) => record.id === attachmentId && missionIdOf(record) === missionId);

const ofMission = (owner: AttachmentEntityType) =>
  createSelector([getAttachmentList, (_: RootState, missionId: MissionId) => missionId], (attachments, missionId) =>
    attachments.filter((record) => record.entityType === owner && missionIdOf(record) === missionId),
  );

export const getMissionAttachmentsByMissionId = ofMission('Mission');
export const getSortieAttachmentsByMissionId = ofMission('Sortie');

export const makeGetSortieAttachmentsByUnsavedId = () =>
  createSelector(
    [getAttachmentList, (_: RootState, unsavedId?: string | null) => unsavedId],
    (attachments, unsavedId) => attachments.filter((record) => isOfFlight(record, { unsavedId })),
  );

// ---- what waits to be sent

const getAttachmentDetailsList = (state: RootState) => getAttachmentsState(state).attachmentDetailsList;

export const getAttachmentDetailsById = (state: RootState, attachmentId: number) =>
  getAttachmentDetailsList(state).find((details) => details.attachmentId === attachmentId);

const pendingOf = (owner: AttachmentEntityType) =>
  createSelector([getAttachmentList], (attachments) =>
    attachments.filter(
      ({ entityType, status }) => entityType === owner && status === StoredAttachmentStatus.REQUIRES_UPLOADING,
    ),
  );

export const getAllPendingMissionAttachments = pendingOf('Mission');
export const getAllPendingFlightAttachments = pendingOf('Sortie');

export const getAllPendingMissionDetailsAttachments = createSelector([getAttachmentDetailsList], (changes) =>
  changes.filter(({ status }) => status === AttachmentDetailsStatus.REQUIRES_UPDATE),
);

export const getFilePlace = (state: RootState, record: StoredAttachment) => {
  const missionId = missionIdOf(record);
  const { sorties, skippedSorties = [] } = getMissionResultById(state, missionId) ?? {};
  // A mission that has just been started gets the server's flights only with the next merge, so look for the flight in
  // the list record too.
  const listed = getMissionById(state, missionId)?.sorties.filter((sortie) => !findTwin(skippedSorties, sortie));
  return placeOf(record, sorties && findTwin(sorties, flightOfFile(record)) ? sorties : (listed ?? sorties));
};

export const getUploadPlace = (state: RootState, record: StoredAttachment) =>
  getMustFilesWait(state, missionIdOf(record)) ? undefined : getFilePlace(state, record);

/** Whether a sync could send a file or a new name. */
export const getHasSendableAttachments = (state: RootState): boolean =>
  [...getAllPendingMissionAttachments(state), ...getAllPendingFlightAttachments(state)].some((record) =>
    getUploadPlace(state, record),
  ) || getAllPendingMissionDetailsAttachments(state).some(({ missionId }) => isServerId(missionId));

/** Whether a file or a new name is waiting to be sent or is being sent. */
export const getHasUnsentAttachments = createSelector(
  [getAttachmentList, getAttachmentDetailsList],
  (attachments, changes) =>
    attachments.some(isUnsentFile) || changes.some(({ status }) => status !== AttachmentDetailsStatus.SYNCED),
);

// ---- the open mission

export const getCurrentMissionAllAttachments = createSelector(
  [getAttachmentList, getCurrentMissionId],
  (attachments, missionId) =>
    missionId === null ? EMPTY_LIST : attachments.filter((record) => missionIdOf(record) === missionId),
  KEEP_EQUAL,
);

export const getCurrentMissionNonRequiredAttachments = createSelector(
  [getCurrentMissionAllAttachments],
  (attachments) => attachments.filter(({ requirementId }) => !requirementId),
);

/** The files of the open mission itself, without those of its flights. */
export const getAttachmentsOfCurrentMissionItself = createSelector([getCurrentMissionAllAttachments], (attachments) =>
  attachments.filter(({ entityType }) => entityType === 'Mission'),
);

const isFlightStep = (state: RootState) => isEntitySortie(getCurrentMissionMainStep(state));

/**
 * The files that count for the documentation of the current step: those of the current flight, or those of the
 * mission.
 */
export const getRequiredCurrentMissionAllAttachments = createSelector(
  [
    getCurrentMissionAllAttachments,
    getAttachmentsOfCurrentMissionItself,
    (state: RootState) => isFlightStep(state) && getMissionViewMode(state) !== DisplayState.DOCUMENTATION,
    (state: RootState) => getCurrentSortie(state).id,
    (state: RootState) => getCurrentSortie(state).unsavedId,
  ],
  (attachments, ofMission, isFlights, id, unsavedId) =>
    isFlights ? attachments.filter((record) => isOfFlight(record, { id, unsavedId })) : ofMission,
);

// ---- the open requirement

export const getRequirement = (state: RootState) => getRequiredAttachmentState(state).requirement;
export const getIsRequirementForViewing = (state: RootState) => getRequiredAttachmentState(state).isForViewing;

/** Whether the open requirement's photos are those of the current flight, and not the mission's. */
export const getIsSortieMode = (state: RootState): boolean => isFlightStep(state) && !getIsRequirementForViewing(state);

export const getRequiredAttachmentEntity = (state: RootState) => getRequirement(state)?.entity;
export const getRequiredAttachmentEntityId = (state: RootState) => getRequiredAttachmentEntity(state)?.id ?? null;

const answering = (attachments: StoredAttachment[], id: number | null) =>
  id === null ? EMPTY_LIST : attachments.filter(({ requirementId }) => requirementId === id);

export const getCurrentMissionAllRequiredAttachments = createSelector(
  [getCurrentMissionAllAttachments, getRequiredAttachmentEntityId],
  answering,
);

/**
 * The photos for the open requirement, either of the given flight or of the mission. The requirement's row in the list
 * counts the same ones.
 */
export const getRequirementPhotos = createSelector(
  [
    getCurrentMissionAllAttachments,
    getAttachmentsOfCurrentMissionItself,
    getRequiredAttachmentEntityId,
    (_: RootState, flight?: OpenedFlight) => flight,
  ],
  (attachments, ofMission, id, flight) =>
    answering(flight ? attachments.filter((record) => isOfFlight(record, flight)) : ofMission, id),
  KEEP_EQUAL,
);

// ---- authorities

export const getAllAuthorityAttachments = (state: RootState) => getAttachmentsState(state).authorityAttachmentList;

export const getAuthorityAttachmentById = (state: RootState, attachmentId: number) =>
  getAllAuthorityAttachments(state).find(({ id }) => id === attachmentId);

export const getUserAuthorityAttachments = createSelector([getAllAuthorityAttachments], (attachments) =>
  attachments.filter(({ entityType }) => entityType === 'UserAuthority'),
);

export const getAuthoritiesOfCurrentMission = createSelector(
  [
    getCurrentMissionWorkflowDelegatedAuthority,
    getCurrentMissionWorkflowAdditionalAuthorities,
    getCurrentMissionAdditionalAuthorities,
  ],
  (delegated, ofWorkflow, own) => [delegated, ...ofWorkflow, ...own].flatMap((authority) => authority ?? []),
);

export const getCurrentMissionAuthorityAttachments = createSelector(
  [getAllAuthorityAttachments, getAuthoritiesOfCurrentMission],
  (attachments, authorities) =>
    attachments.filter(
      ({ entityType, entityId }) => entityType === 'Authority' && authorities.some(({ id }) => id === entityId),
    ),
);
