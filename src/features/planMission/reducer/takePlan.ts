import { createReducer, type Draft, isAnyOf } from '@reduxjs/toolkit';
import { difference, intersection, pick } from 'es-toolkit';
import { generateUnsavedId, isServerRegisteredId } from '@/core/ids';
import { loadNewMissionDataFromAirspaceCheck } from '@/features/airspace/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import { featuresToLocationFeatures } from '@/features/map/rules/locationFeatures';
import { isMissionDeletion, toDeletedId } from '@/features/missions/actions/deletions';
import { changeOrganisation } from '@/features/missions/actions/list';
import { movePlan, toPlanId } from '@/features/missions/rules/moves';
import type { DisplayableMission } from '@/features/missions/types';
import {
  updatePostedOfflineMissionCandidate,
  updateSelectedOfflineMissionWorkflowId,
} from '@/features/offlineMode/actions';
import {
  clearUpCurrentPlanningDetails,
  loadDraftData,
  renewMissionPlanningDate,
  renewOpenPlan,
  resetCurrentPlanningMissionId,
} from '../actions/draft';
import { createNewMissionSuccess, saveDraftToMissionResult, storePlanInMissionResult } from '../actions/saving';
import { startFreshDraft } from '../rules/freshDraft';
import {
  findOusted,
  listDifferences,
  listStillEmpty,
  replaceFields,
  toOpenPlan,
  withoutFields,
} from '../rules/storedPlan';
import { INITIAL_NEW_MISSION_LOCATION, initialPlanMissionState, type PlanField, type PlanMissionState } from '../types';

type State = Draft<PlanMissionState>;

export const toStoredPlan = ({ newMissionDetails, newMissionLocation }: PlanMissionState) => ({
  draftDetails: newMissionDetails,
  draftLocation: newMissionLocation,
});

const forgetCrewEdits = (state: State) => {
  state.editedFields = [];
  state.unedited = undefined;
};

const forgetEdits = (state: State) => {
  forgetCrewEdits(state);
  state.filledInFields = [];
};

const startNewPlan = (state: State, organisationId: number | null) => {
  state.jurisdiction = undefined;
  state.ruleset = undefined;
  state.newMissionLocation = INITIAL_NEW_MISSION_LOCATION;
  state.newMissionDetails = { ...startFreshDraft(state.serverTimezone), organisationId };
  state.isLocked = false;
  state.isTimeZoneGiven = false;
  forgetEdits(state);
};

/** Takes over the ids, date and location that the server has given the draft. */
const tieToServerCopy = (state: State, mission: DisplayableMission) => {
  const { newMissionDetails: draft, newMissionLocation: planned } = state;
  const { location } = mission;
  draft.missionId = mission.id;
  draft.locationId = mission.locationId;
  draft.missionDate = mission.missionDate ?? draft.missionDate;
  if (!location) return;
  planned.organisationId ??= location.organisationId;
  // If the crew has chosen another place since, that place keeps its name and area.
  const isEdited = state.editedFields.includes('location');
  if (!isEdited || planned.name === null) planned.name = location.name;
  if (!isEdited && planned.features.length === 0) planned.features = location.features ?? [];
};

/** Handles the actions that open a plan or replace its copy. None of them counts as an edit by the crew. */
export const takePlan = createReducer(initialPlanMissionState, (on) => {
  on.addCase(changeOrganisation, (state, { payload: { newOrgId } }) => {
    startNewPlan(state, newOrgId === 'INVALID' ? null : (newOrgId ?? 0));
  })
    .addCase(clearUpCurrentPlanningDetails, (state, { payload }) => {
      state.missionStartedInOrvane = false;
      startNewPlan(
        state,
        payload.useNewMissionDetailsOrg ? state.newMissionDetails.organisationId : payload.currentOrg,
      );
    })
    .addCase(createNewMissionSuccess, (state, { payload }) => {
      const { mission, isDraft, resetLocationDirty, removeUnsavedMissionId } = payload;
      state.missionStartedInOrvane = false;
      if (!isDraft) {
        const { organisationId } = state.newMissionLocation;
        startNewPlan(state, state.newMissionDetails.organisationId);
        state.newMissionLocation = { ...INITIAL_NEW_MISSION_LOCATION, organisationId };
        return;
      }
      if (mission) tieToServerCopy(state, mission);
      if (removeUnsavedMissionId) state.newMissionDetails.unsavedMissionId = null;
      if (resetLocationDirty) state.newMissionLocation.dirty = false;
    })
    .addCase(loadDraftData, (state, { payload: { missionResult } }) => {
      state.missionStartedInOrvane = false;
      state.jurisdiction = missionResult.jurisdiction;
      state.ruleset = missionResult.ruleset;
      state.isLocked &&= state.newMissionDetails.missionId === missionResult.id;
      Object.assign(state, toOpenPlan(missionResult));
      state.isTimeZoneGiven = Boolean(missionResult.draftDetails?.timeZone);
      forgetEdits(state);
      if (!state.isTimeZoneGiven) state.filledInFields = ['timeZone'];
    })
    .addCase(renewOpenPlan, (state, { payload: { missionResult } }) => {
      const open = toStoredPlan(state);
      if (state.unedited) {
        state.unedited = pick(missionResult, ['draftDetails', 'draftLocation']);
        // The flight area is sent as soon as it is edited. Once the server has it, it no longer counts as an edit, so
        // that the office can change it.
        const accepted = difference<PlanField>(['location', 'radius'], listDifferences(missionResult, open));
        state.editedFields = difference(state.editedFields, accepted);
      }
      state.filledInFields = listStillEmpty(missionResult, state.filledInFields);
      const own = [...state.editedFields, ...state.filledInFields];
      const ousted = findOusted(missionResult, open, own);
      const changed = withoutFields(listDifferences(open, missionResult), [...own, ...ousted]);
      // A radius that the crew has set is kept, even if the office has moved the plan to another place.
      const renewed = replaceFields(
        replaceFields(open, missionResult, changed),
        open,
        intersection(state.editedFields, ['radius']),
      );
      if (changed.length > 0) Object.assign(state, toOpenPlan(renewed));
      if (changed.includes('timeZone')) state.isTimeZoneGiven = true;
    })
    .addCase(loadNewMissionDataFromAirspaceCheck, (state, { payload }) => {
      const {
        airspaceCheckParameters: check,
        name,
        timezone,
        duration,
        featureCollection,
        centralCoordinate,
      } = payload;
      state.missionStartedInOrvane = false;
      startNewPlan(state, payload.orgId);
      state.jurisdiction = check.jurisdiction;
      state.ruleset = check.ruleset;
      const draft = state.newMissionDetails;
      draft.name = name;
      draft.timeZone = timezone ?? draft.timeZone;
      draft.missionDate = check.startTime ?? draft.missionDate;
      draft.missionEstimatedTime = duration;
      draft.maximumHeight = check.maximumHeight ?? null;
      state.newMissionLocation = {
        ...INITIAL_NEW_MISSION_LOCATION,
        features: featuresToLocationFeatures(featureCollection),
        centralCoordinate,
        featureCollection,
        flightAreaRadius: check.radius ?? 0,
        dirty: true,
      };
    })
    .addCase(resetCurrentPlanningMissionId, (state, { payload: { notams } }) => {
      const ids = { unsavedMissionId: generateUnsavedId(), missionId: null, locationId: null };
      Object.assign(state.newMissionDetails, ids, notams && { notams });
      state.newMissionLocation.dirty = true;
      state.isLocked = false;
    })
    .addCase(updateSelectedOfflineMissionWorkflowId, ({ newMissionDetails }, { payload }) => {
      const { missionId, unsavedMissionId } = newMissionDetails;
      if (!isServerRegisteredId(missionId) && unsavedMissionId === payload.offlineMissionId)
        newMissionDetails.missionId = payload.offlineMissionId;
    })
    .addCase(updatePostedOfflineMissionCandidate, (state, { payload: move }) => {
      if (toPlanId(state.newMissionDetails) === move.unsavedMissionId)
        state.newMissionDetails = movePlan(state.newMissionDetails, move);
    })
    .addCase(logoutUser, () => initialPlanMissionState)
    .addCase(userChanged, () => initialPlanMissionState)
    .addCase(renewMissionPlanningDate, ({ newMissionDetails }) => {
      newMissionDetails.missionDate = new Date().toISOString();
    })

    // ---- the working copy now holds the edits
    .addMatcher(isAnyOf(saveDraftToMissionResult, storePlanInMissionResult), forgetCrewEdits)

    // ---- a deleted plan must not be saved again
    .addMatcher(isMissionDeletion, (state, { payload }) => {
      if (toPlanId(state.newMissionDetails) !== toDeletedId(payload)) return;
      state.missionStartedInOrvane = false;
      startNewPlan(state, state.newMissionDetails.organisationId);
    });
});
