import { createSelector, lruMemoize } from '@reduxjs/toolkit';
import { shallowEqual } from 'react-redux';
import { KEEP_EQUAL } from '@/core/selecting';
import { getPlanMissionLoadingRegisters, getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getAttachmentList } from '@/features/attachments/selectors';
import { getDeviceLocation } from '@/features/device/selectors';
import { getCurrentMissionDocumentationProgress } from '@/features/documentation/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getNoticeListForMissionPlanningByMissionId, getPlanningMissionId } from '@/features/notices/selectors';
import { NoticeStatus } from '@/features/notices/types';
import type { RootState } from '@/store/rootState';
import { evaluateFlyGate } from '../../rules/form/flyGate';
import {
  getCurrentDraftLockStatus,
  getCurrentPlanningDetails,
  getCurrentPlanningMissionRoles,
  getNewMissionDetails,
  getNewMissionLocation,
  getPersonnelMissionRegisterStatuses,
  getPlanningMissionWorkflowVersionId,
} from '../../selectors';

export const getIsWorkflowMatched = (state: RootState): boolean => {
  const versionId = getPlanningMissionWorkflowVersionId(state);
  return getCurrentPlanningDetails(state)?.missionWorkflows.some(({ id }) => id === versionId) ?? false;
};

export const getPreSubmitDocumentation = (state: RootState) =>
  getCurrentMissionDocumentationProgress(state)?.preSubmitDocumentation;

/** The rows that the user acknowledges and the gate read this one list. */
export const getActiveNoticesForMissionPlanning = createSelector(
  [(state: RootState) => getNoticeListForMissionPlanningByMissionId(state, getPlanningMissionId(state)).notices],
  (notices) => notices.filter(({ status }) => status === NoticeStatus.ACTIVE),
);

const evaluateOnChange = lruMemoize(evaluateFlyGate, { ...KEEP_EQUAL.memoizeOptions, equalityCheck: shallowEqual });

/** The same record for as long as the outcome is the same. */
export const getFlyGate = (state: RootState) =>
  evaluateOnChange({
    draft: getNewMissionDetails(state),
    location: getNewMissionLocation(state),
    isSaving: getPlanMissionStatus(state).saving,
    isLocked: getCurrentDraftLockStatus(state),
    isWorkflowMatched: getIsWorkflowMatched(state),
    documentation: getPreSubmitDocumentation(state)?.calculatedProgress,
    notices: getActiveNoticesForMissionPlanning(state),
    userId: getAuthUser(state)?.id,
    roles: getCurrentPlanningMissionRoles(state),
    pilotStatuses: getPersonnelMissionRegisterStatuses(state),
    isLoadingRegisters: getPlanMissionLoadingRegisters(state),
  });

/** Where and when the mission is flown: the same record until its notices have to be fetched again. */
export const getNoticeSearch = createSelector(
  [getNewMissionDetails, getNewMissionLocation, (state: RootState) => getDeviceLocation(state)?.coordinates],
  ({ missionDate, missionEstimatedTime }, location, device) => ({
    areas: (location.featureCollection ?? [location.backendLocation]).map((feature) => feature?.geometry),
    centre: location.centralCoordinate ?? location.backendLocationCenter,
    start: Date.parse(missionDate),
    missionEstimatedTime,
    device,
  }),
  KEEP_EQUAL,
);

/** The same record until the register statuses have to be fetched again; null without a workflow. */
export const getRegisterSearch = createSelector(
  [getNewMissionDetails],
  ({ missionWorkflowVersionId, craftIds }) =>
    missionWorkflowVersionId ? { missionWorkflowVersionId, craftIds } : null,
  KEEP_EQUAL,
);

/** A file added before the draft had an entry in the list holds the draft's id in the place of a description. */
export const getPlanAttachments = createSelector(
  [getAttachmentList, getPlanningMissionId],
  (attachments, id) =>
    attachments.filter(
      ({ entityType, entityId, description }) =>
        id !== null && entityType === 'Mission' && (entityId === id || description === String(id)),
    ),
  KEEP_EQUAL,
);
