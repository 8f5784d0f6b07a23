import { createSelector } from '@reduxjs/toolkit';
import { orderBy } from 'es-toolkit';
import { EMPTY_LIST } from '@/core/selecting';
import { getDeviceUniqueId } from '@/features/device/selectors';
import type { RootState } from '@/store/rootState';
import { MissionMessageType, MissionStatus, type Sortie } from '../types';
import { getMissionResultById, getMissionResultsErrors } from './results';
import { getCurrentMissionId } from './selection';

/** The device's working copy of the open mission. */
export const getCurrentMissionResult = (state: RootState) =>
  getMissionResultById(state, getCurrentMissionId(state)) ?? null;

export const getCurrentMissionResultsRenderKey = (state: RootState): string =>
  String(getCurrentMissionResult(state)?.renderKey ?? 'default');

export const getCurrentMissionResultErrors = createSelector(
  [getMissionResultsErrors, getCurrentMissionId],
  (errors, currentId) => errors.filter(({ id }) => id === currentId),
);
export const getCurrentMissionResultLastError = (state: RootState) => getCurrentMissionResultErrors(state).at(-1);

// ---- flights

type Filled = Pick<Sortie, 'dirty' | 'formResponses' | 'equipmentIds' | 'unlistedEquipmentIds'>;
type NoSortie = Filled & { status: null; number: null } & {
  [F in Exclude<keyof Sortie, keyof Filled | 'status' | 'number'>]?: undefined;
};

const NO_SORTIE: NoSortie = Object.freeze({
  status: null,
  dirty: false,
  formResponses: Object.freeze({}),
  number: null,
  equipmentIds: EMPTY_LIST,
  unlistedEquipmentIds: EMPTY_LIST,
});

export const getCurrentMissionSorties = (state: RootState) => getCurrentMissionResult(state)?.sorties ?? null;
/** The last flight in the list, which need not have the highest number. */
export const getCurrentSortie = (state: RootState) => getCurrentMissionSorties(state)?.at(-1) ?? NO_SORTIE;
export const getCurrentSortieNumber = (state: RootState) => getCurrentSortie(state).number;
export const getCurrentSortieStatus = (state: RootState) => getCurrentSortie(state).status;
export const getCurrentSortieEquipmentIds = (state: RootState) => getCurrentSortie(state).equipmentIds;
export const getCurrentSortieUnlistedEquipmentIds = (state: RootState) => getCurrentSortie(state).unlistedEquipmentIds;

export const getCurrentMissionResultsUnlistedPersonnel = (state: RootState) =>
  getCurrentMissionResult(state)?.unlistedPersonnel;
export const getCurrentMissionResultsUnlistedRpas = (state: RootState) => getCurrentMissionResult(state)?.unlistedRpas;
export const getCurrentMissionResultsUnlistedBatterySets = (state: RootState) =>
  getCurrentMissionResult(state)?.unlistedBatterySets;
export const getCurrentMissionResultsUnlistedEquipments = (state: RootState) =>
  getCurrentMissionResult(state)?.unlistedEquipment;

// ---- where the mission stands

export const getCurrentMissionStep = (state: RootState) => getCurrentMissionResult(state)?.missionStep ?? null;
export const getCurrentMissionMainStep = (state: RootState) => getCurrentMissionStep(state)?.missionMainStep ?? null;
export const getCurrentMissionSubStep = (state: RootState) => getCurrentMissionStep(state)?.missionSubStep ?? null;

export const getLocalPrimaryDeviceInfo = (state: RootState) =>
  getCurrentMissionResult(state)?.localPrimaryDeviceInfo ?? null;

const NOT_BEGUN = [MissionStatus.READY_TO_FLY, MissionStatus.ACTIVATED, MissionStatus.PREPARED];

/** Whether this device has the mission's primary role. Until the mission begins, every device counts as having it. */
export const getDevicePrimaryRole = (state: RootState): boolean => {
  const result = getCurrentMissionResult(state);
  if (!result) return false;
  if (NOT_BEGUN.includes(result.status)) return true;
  const device = result.localPrimaryDeviceInfo;
  return device?.endTime === null && device.deviceIdentifier === getDeviceUniqueId(state);
};

// ---- acceptances and sign-offs

export const getApprovalConditions = (state: RootState) => getCurrentMissionResult(state)?.approvalConditions;
export const getApprovalConditionsAccepted = (state: RootState): boolean => {
  const conditions = getApprovalConditions(state) ?? EMPTY_LIST;
  return conditions.length > 0 && conditions.every(({ approvalConditionsAccepted }) => approvalConditionsAccepted);
};

export const getAirspaceAuthorisationApprovals = (state: RootState) =>
  getCurrentMissionResult(state)?.airspaceAuthorisationApproval;
export const getIsAirspaceAuthorisationApprovalViewOnly = (state: RootState): boolean =>
  Boolean(getAirspaceAuthorisationApprovals(state)?.isApprovalViewOnly);
export const getAirspaceAuthorisationApprovalAccepted = (state: RootState): boolean =>
  Boolean(getAirspaceAuthorisationApprovals(state)?.airspaceAuthorisationAccepted);

export const getCurrentMissionResultsServiceabilitySignoff = (state: RootState) =>
  getCurrentMissionResult(state)?.serviceabilitySignoff ?? EMPTY_LIST;

/** Whether every RPA that was flown is signed off. */
export const getServiceabilitySignoffDone = (state: RootState): boolean | undefined => {
  const signedOff = getCurrentMissionResultsServiceabilitySignoff(state).map(
    (entry) => entry.rpaId ?? entry.unlistedRpaId,
  );
  return getCurrentMissionResult(state)?.sorties.every(({ craftId, unlistedRpaId }) => {
    const rpa = craftId ?? unlistedRpaId ?? null;
    return rpa === null || signedOff.includes(rpa);
  });
};

// ---- messages

export const getCurrentMissionResultDiscussions = (state: RootState) => getCurrentMissionResult(state)?.discussions;

export const getCurrentMissionResultSyncedDiscussions = createSelector(
  [getCurrentMissionResultDiscussions],
  (messages) => messages?.filter(({ updatedAt }) => updatedAt),
);
export const getCurrentMissionResultPendingDiscussions = createSelector(
  [getCurrentMissionResultDiscussions],
  (messages) => messages?.filter(({ status }) => status === MissionMessageType.REQUIRES_UPLOADING),
);

/** Newest first. */
export const getCurrentMissionResultDiscussionsByDate = createSelector(
  [getCurrentMissionResultDiscussions],
  (messages) =>
    messages &&
    orderBy(messages, [({ updatedAt, issuedAt }) => Date.parse(updatedAt || issuedAt) || Infinity], ['desc']),
);
