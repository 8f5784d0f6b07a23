import { compact } from 'es-toolkit';
import { AerowyndError } from '@/core/errors';
import { isValidCoordinate } from '@/core/general';
import { logException } from '@/core/logging';
import { heightFromFeet } from '@/core/orgUnits';
import { getAirspaceCheckParameters } from '@/features/airspace/selectors';
import { getDeviceLocation } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import type { Coordinate } from '@/features/map/types';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { getCurrentMission, getSelectedOrgUnitsPreferences } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { updateOfflineMission } from '@/features/offlineMode/actions';
import type { RootState } from '@/store/rootState';
import {
  recalculateWorkflow,
  setDefaultFlightAreaRadius,
  updateGeneralMissionDetails,
  updateMissionLocation,
  updateSubmittedDraftMissionLockStatus,
} from '../../actions/draft';
import { initiateSaveDraftToMissionResult } from '../../actions/saving';
import { DEFAULTED_FIELDS, findCheckedRulesetId, getAirspaceCheckDefault } from '../../rules/form/defaults';
import { isDraftSubmitted, opensLocked } from '../../rules/form/footer';
import { findRpicRole } from '../../rules/form/validation';
import { createOfflineMissionDraft } from '../../rules/offlineDraft';
import {
  getCurrentDraftLockStatus,
  getCurrentPlanningDetails,
  getCurrentPlanningMissionRoles,
  getEditedFields,
  getIsPlanReviewed,
  getNewMissionDetails,
  getNewMissionLocation,
  getPlanMissionRuleset,
} from '../../selectors';
import { PlanMissionTitles } from '../../types';
import { getCurrentDeviceCoordinate } from '../fields/location/locationEdits';
import { getDraftOrgDefault, setDefaultValues } from './applyDefaults';
import { type FormStore, type OwnStore, toOwnStore } from './editing';

export const setUserAsRpic = ({ dispatch, getState }: OwnStore) => {
  const role = findRpicRole(getCurrentPlanningMissionRoles(getState()));
  const personId = getAuthUser(getState())?.id;
  const { missionCrew } = getNewMissionDetails(getState());
  // If the user already has the role, setting it again would remove a second role of theirs.
  const commands = missionCrew.some((entry) => entry.personId === personId && entry.missionRoleId === role?.id);
  if (role && personId && !commands)
    dispatch(updateGeneralMissionDetails(PlanMissionTitles.TITLE_RPIC, { missionRoleId: role.id, personId }));
};

/** Milliseconds. An older position may be that of the last site. */
const POSITION_LIFE = 120_000;

/** The device's last position; null if the plan is locked, or already has a place or a ruleset. */
const getLastPlace = (state: RootState) => {
  const { features, featureCollection, centralCoordinate, backendLocation, backendLocationCenter } =
    getNewMissionLocation(state);
  const hasPlace =
    features?.length || featureCollection || centralCoordinate || backendLocation || backendLocationCenter;
  const device = getDeviceLocation(state)?.coordinates;
  const isOpen = !hasPlace && !getPlanMissionRuleset(state) && !getCurrentDraftLockStatus(state);
  return isOpen && isValidCoordinate(device) ? device : null;
};

const isPositionOld = (state: RootState) => {
  const { timeStamp } = getDeviceLocation(state);
  return Boolean(timeStamp) && Date.now() - Number(timeStamp) > POSITION_LIFE;
};

export const getPlaceToTakeOver = (state: RootState) => (isPositionOld(state) ? null : getLastPlace(state));
export const getNeedsFreshPlace = (state: RootState) => isPositionOld(state) && getLastPlace(state) !== null;

const takeOver = ({ dispatch, getState }: OwnStore, place: Coordinate | null) => {
  if (!place) return;
  // Only a plan that was begun from the mission list already has a radius.
  if (!getNewMissionLocation(getState()).flightAreaRadius) dispatch(setDefaultFlightAreaRadius());
  dispatch(updateMissionLocation(place, getNewMissionLocation(getState()).flightAreaRadius, null));
};

export const maybeUpdateMissionLocation = (store: OwnStore) => takeOver(store, getPlaceToTakeOver(store.getState()));

/** Asks for a new position and plans the mission there. If there is none, the last known position is used. */
export const takeOverFreshPlace = async (store: OwnStore) => {
  const place = await getCurrentDeviceCoordinate(store);
  if (getLastPlace(store.getState())) takeOver(store, place);
};

const getDefaultFromAirspaceCheck = (state: RootState) => {
  const check = getAirspaceCheckParameters(state);
  const feet = check?.maximumHeight;
  const height = feet && heightFromFeet(feet, getSelectedOrgUnitsPreferences(state)?.heightUnit);
  const workflows = getCurrentPlanningDetails(state)?.missionWorkflows ?? [];
  return getAirspaceCheckDefault(workflows, findCheckedRulesetId(workflows, check ?? {}), height);
};

/**
 * Loads the forms of the plan's workflow, or fills in the defaults if no workflow has been saved. The open plan may be
 * newer than its saved copy, so its own values come first.
 */
const restoreWorkflow = (store: OwnStore, isFromAirspaceCheck: boolean) => {
  const state = store.getState();
  const draft = getNewMissionDetails(state);
  const { dirty, features } = getNewMissionLocation(state);
  const mission = getCurrentMission(state);
  const result = getMissionResultById(state, draft.missionId);
  const saved = mission ?? result?.offlineCandidateDetails ?? result?.draftDetails;
  const savedVersionId = saved?.missionWorkflowVersionId;

  const versionId = draft.missionWorkflowVersionId || savedVersionId;
  const location = mission?.location && (dirty ? { ...mission.location, features } : mission.location);
  if (versionId) store.dispatch(recalculateWorkflow(versionId, compact(draft.craftIds), location));

  const { unsavedMissionId } = draft;
  if (savedVersionId && !mission && unsavedMissionId)
    store.dispatch(updateOfflineMission({ ...createOfflineMissionDraft(draft), unsavedMissionId }));
  if (savedVersionId || getCurrentDraftLockStatus(state)) return;
  const defaults = isFromAirspaceCheck ? getDefaultFromAirspaceCheck(state) : getDraftOrgDefault(state);
  setDefaultValues(store, defaults, DEFAULTED_FIELDS);
};

/** Whether the form can be edited. A submitted draft can if this device holds edits that have not been submitted. */
const getIsUnlocked = (state: RootState) => {
  const status = getCurrentMissionLatestApprovalStatus(state);
  const held = getMissionResultById(state, getNewMissionDetails(state).missionId);
  const holdsEdits = getEditedFields(state).length > 0 || Boolean(held?.submittedElsewhere);
  return !opensLocked(status) || (isDraftSubmitted(status) && holdsEdits);
};

/**
 * Locks or unlocks the form to match the state of the approval. If an approver has begun to review the draft, the
 * edits made before are stored on the device first.
 */
export const lockSubmitted = ({ dispatch, getState }: FormStore) => {
  if (getIsPlanReviewed(getState())) dispatch(initiateSaveDraftToMissionResult());
  const isLocked = !getIsUnlocked(getState());
  dispatch(updateSubmittedDraftMissionLockStatus(isLocked));
  return isLocked;
};

/** Prepares the plan when its form opens. The lock is set first, so that nothing is written to a submitted draft. */
export const openForm = (formStore: FormStore, isFromAirspaceCheck: boolean) => {
  const store = toOwnStore(formStore);
  const state = store.getState();
  const isLocked = lockSubmitted(store);
  if (!findRpicRole(getCurrentPlanningMissionRoles(state)))
    logException(new AerowyndError('Should not be here'), "Can't find coreRole == 'PILOT_IN_COMMAND' in missionRoles");
  if (!isLocked) setUserAsRpic(store);
  maybeUpdateMissionLocation(store);
  restoreWorkflow(store, isFromAirspaceCheck);
};
