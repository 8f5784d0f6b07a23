import { createReducer, type Draft, isAnyOf, original, type UnknownAction } from '@reduxjs/toolkit';
import { intersection, isEqual, omit, pick, union, without } from 'es-toolkit';
import { getDefaultTimezone } from '@/core/general';
import { generateUnsavedId, isServerRegisteredId } from '@/core/ids';
import { loadNewMissionDataFromAirspaceCheck, updateAirspaceCheckResult } from '@/features/airspace/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import { isAnotherPlace } from '@/features/map/rules/editedLocation';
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
  clearMissionStartedInOrvane,
  clearUpCurrentPlanningDetails,
  forceUpdateCrew,
  forceUpdateRpas,
  isByForm,
  loadDraftData,
  markUnclearInput,
  renewMissionPlanningDate,
  renewOpenPlan,
  resetCurrentPlanningMissionId,
  setDefaultFlightAreaRadius,
  setFlyGateDiagnostics,
  setMissionLocationByUserPosition,
  updateAdditionalRpas,
  updateBackendExistingLocation,
  updateCrewMember,
  updateDraftJurisdiction,
  updateEquipmentList,
  updateGeneralMissionDetails,
  updateMissionLocation,
  updateMissionLocationName,
  updateSubmittedDraftMissionLockStatus,
  updateTimezone,
} from './actions/draft';
import { ageAnswers, forgetAnswered, giveUpQuestions, storeNoticeAnswer } from './actions/gate';
import { getMissionPlanningDetailsSuccess, mergeMissionPlanningDetailsForOrgs } from './actions/organisation';
import {
  clearOrgRegisterStatuses,
  setPersonnelMissionRegisterFetchError,
  setPersonnelRegisterFetchError,
  setRpaRegisterFetchError,
  updatePersonnelMissionRegisterStatuses,
  updatePersonnelRegisterStatuses,
  updateRpaRegisterStatuses,
} from './actions/registers';
import {
  createNewMissionSuccess,
  saveDraftToMissionResult,
  setFromCreateNewMission,
  storePlanInMissionResult,
  updateMissionApprovalsRequireResubmit,
} from './actions/saving';
import { toCraftIds, updateCrew, updateNewMissionDetailsHelper } from './rules/draftEdits';
import { startFreshDraft } from './rules/freshDraft';
import { mergeMissionPlanningDetails } from './rules/planningDetails';
import { clearRegisters, updateRegisters } from './rules/registerCache';
import {
  centreOf,
  findMissing,
  findOusted,
  listChanges,
  takeFields,
  toOpenPlan,
  withoutFields,
} from './rules/storedPlan';
import {
  type GateQuestions,
  INITIAL_NEW_MISSION_LOCATION,
  initialPlanMissionState,
  type MissionPlanningDetails,
  type NewMissionLocation,
  type OrgRegisterStatuses,
  type PlanMissionState,
  PlanMissionTitles,
} from './types';

type State = Draft<PlanMissionState>;

const toStoredPlan = ({ newMissionDetails, newMissionLocation }: PlanMissionState) => ({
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

/** The draft stands on the server now. */
const tieToServerCopy = (state: State, mission: DisplayableMission) => {
  const { newMissionDetails: draft, newMissionLocation: planned } = state;
  const { location } = mission;
  draft.missionId = mission.id;
  // Edits that the server lacks show at the next save, against the stored plan.
  draft.dirty = false;
  draft.locationId = mission.locationId;
  draft.missionDate = mission.missionDate ?? draft.missionDate;
  if (!location) return;
  planned.organisationId ??= location.organisationId;
  // Another place, chosen since, keeps its own name and area.
  const isEdited = state.editedFields.includes('location');
  if (!isEdited || planned.name === null) planned.name = location.name;
  if (!isEdited && planned.features.length === 0) planned.features = location.features ?? [];
};

/** What begins or brings a plan, or another copy of the open one: none of that is an edit. */
const takePlan = createReducer(initialPlanMissionState, (on) => {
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
      if (state.unedited) state.unedited = pick(missionResult, ['draftDetails', 'draftLocation']);
      state.filledInFields = findMissing(missionResult, state.filledInFields);
      const own = [...state.editedFields, ...state.filledInFields];
      const ousted = findOusted(missionResult, open, own);
      const changed = withoutFields(listChanges(open, missionResult), [...own, ...ousted]);
      // The crew's own radius stays at another place too.
      const renewed = takeFields(
        takeFields(open, missionResult, changed),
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
      Object.assign(state.newMissionDetails, ids, { dirty: true }, notams && { notams });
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

    // ---- the working copy has taken them
    .addMatcher(isAnyOf(saveDraftToMissionResult, storePlanInMissionResult), forgetCrewEdits)

    // ---- a deleted plan must not be saved again
    .addMatcher(isMissionDeletion, (state, { payload }) => {
      if (toPlanId(state.newMissionDetails) !== toDeletedId(payload)) return;
      state.missionStartedInOrvane = false;
      startNewPlan(state, state.newMissionDetails.organisationId);
    });
});

/** What the store now holds is the answer to this question. */
const takeAnswer = <Kind extends keyof GateQuestions>(
  { answered, aged }: Pick<PlanMissionState, 'answered' | 'aged'>,
  kind: Kind,
  question: GateQuestions[Kind],
) => {
  answered[kind] = question;
  aged[kind] = undefined;
};

/** Whatever writes to the plan here has edited it, which is noted for it. */
const reduce = createReducer(initialPlanMissionState, (on) => {
  const mergeDetails = (
    state: State,
    { payload }: { payload: { missionPlanningDetails: MissionPlanningDetails[] } },
  ) => {
    const held = original(state.missionPlanningDetails) ?? [];
    state.missionPlanningDetails = mergeMissionPlanningDetails(held, payload.missionPlanningDetails);
  };
  const changeRegisters = (state: State, organisationId: number, change: Partial<OrgRegisterStatuses>) => {
    state.registers = updateRegisters(original(state.registers) ?? [], organisationId, change);
  };

  on.addCase(getMissionPlanningDetailsSuccess, mergeDetails)
    .addCase(mergeMissionPlanningDetailsForOrgs, mergeDetails)

    // ---- details
    .addCase(updateGeneralMissionDetails, (state, { payload }) => {
      state.newMissionDetails = updateNewMissionDetailsHelper(state.newMissionDetails, payload);
      if (payload.type === PlanMissionTitles.TITLE_TIME_ZONE) state.isTimeZoneGiven = true;
    })
    .addCase(updateTimezone, (state, { payload }) => {
      const draft = state.newMissionDetails;
      const keepsOwn = state.isTimeZoneGiven || state.ruleset;
      const zone = payload.timezone || (keepsOwn ? draft.timeZone : getDefaultTimezone());
      state.serverTimezone = zone;
      if (!state.isTimeZoneGiven) draft.timeZone = zone;
    })
    .addCase(updateCrewMember, ({ newMissionDetails }, { payload: { selectedMissionCrew, authId } }) => {
      newMissionDetails.missionCrew = updateCrew(newMissionDetails.missionCrew, selectedMissionCrew, authId);
    })
    .addCase(forceUpdateCrew, ({ newMissionDetails }, { payload }) => {
      newMissionDetails.missionCrew = payload.crew;
    })
    .addCase(updateAdditionalRpas, ({ newMissionDetails }, { payload }) => {
      newMissionDetails.craftIds = toCraftIds(newMissionDetails.craftIds[0], payload.additionalRpas);
    })
    .addCase(forceUpdateRpas, ({ newMissionDetails }, { payload }) => {
      newMissionDetails.craftIds = payload.craftIds;
    })
    .addCase(updateEquipmentList, ({ newMissionDetails }, { payload }) => {
      newMissionDetails.equipmentIds = payload.equipmentIdList;
    })

    // ---- location
    .addCase(updateMissionLocation, (state, { payload }) => {
      const { centralCoordinate, flightAreaRadius, featureCollection } = payload;
      // The name of the place before would tell of a flight that was not there.
      if (isAnotherPlace(state.newMissionLocation, featureCollection))
        state.newMissionLocation.name = state.newMissionDetails.name;
      Object.assign(state.newMissionLocation, {
        features: featuresToLocationFeatures(featureCollection),
        centralCoordinate,
        flightAreaRadius,
        featureCollection,
        backendLocationCenter: null,
        backendLocation: null,
        derivedFromId: undefined,
        dirty: true,
      });
    })
    .addCase(updateBackendExistingLocation, (state, { payload }) => {
      const { locationFeatures, features, ...chosen } = payload;
      state.missionStartedInOrvane = false;
      state.newMissionLocation = {
        ...INITIAL_NEW_MISSION_LOCATION,
        ...chosen,
        features: locationFeatures ?? [],
        featureCollection: features?.length ? features : null,
        dirty: true,
      };
    })
    .addCase(setMissionLocationByUserPosition, (state, { payload }) => {
      state.newMissionLocation = {
        ...INITIAL_NEW_MISSION_LOCATION,
        centralCoordinate: payload.coordinate,
        dirty: true,
      };
      if (!state.isTimeZoneGiven) state.newMissionDetails.timeZone = state.serverTimezone || getDefaultTimezone();
    })
    .addCase(updateMissionLocationName, ({ newMissionLocation }, { payload }) => {
      newMissionLocation.name = payload.name;
    })
    .addCase(setDefaultFlightAreaRadius, (state, { payload }) => {
      state.newMissionLocation.flightAreaRadius = payload.flightAreaRadius;
      state.missionStartedInOrvane = true;
    })
    .addCase(clearMissionStartedInOrvane, (state) => {
      state.missionStartedInOrvane = false;
    })
    .addCase(updateDraftJurisdiction, (state, { payload }) => {
      state.jurisdiction = payload.jurisdiction;
    })

    // ---- marks
    .addCase(markUnclearInput, (state, { payload: { input, isUnclear } }) => {
      state.unclearInputs = isUnclear ? union(state.unclearInputs, [input]) : without(state.unclearInputs, input);
    })
    .addCase(updateSubmittedDraftMissionLockStatus, (state, { payload }) => {
      state.isLocked = payload.value;
    })
    .addCase(setFlyGateDiagnostics, (state, { payload }) => {
      state.flyGateDiagnostics = payload;
    })
    .addCase(setFromCreateNewMission, (state, { payload }) => {
      state.fromCreateNewMission = payload.fromCreateNewMission;
    })
    .addCase(updateMissionApprovalsRequireResubmit, (state, { payload }) => {
      state.missionApprovalsRequireResubmit = payload.missionApprovalsRequireResubmit;
    })

    // ---- registers
    .addCase(updateRpaRegisterStatuses, (state, { payload: { managingOrganisationId, ...statuses } }) =>
      changeRegisters(state, managingOrganisationId, { ...statuses, rpaRegisterFetchError: false }),
    )
    .addCase(updatePersonnelRegisterStatuses, (state, { payload: { managingOrganisationId, ...statuses } }) =>
      changeRegisters(state, managingOrganisationId, { ...statuses, personnelRegisterFetchError: false }),
    )
    .addCase(updatePersonnelMissionRegisterStatuses, (state, { payload }) => {
      const { managingOrganisationId, personnelMissionRegisterStatuses, question } = payload;
      changeRegisters(state, managingOrganisationId, {
        personnelMissionRegisterStatuses,
        personnelMissionRegisterFetchError: false,
      });
      takeAnswer(state, 'pilots', question);
    })
    .addCase(setRpaRegisterFetchError, (state, { payload }) =>
      changeRegisters(state, payload.managingOrganisationId, { rpaRegisterFetchError: true }),
    )
    .addCase(setPersonnelRegisterFetchError, (state, { payload }) =>
      changeRegisters(state, payload.managingOrganisationId, { personnelRegisterFetchError: true }),
    )
    .addCase(setPersonnelMissionRegisterFetchError, (state, { payload }) =>
      changeRegisters(state, payload.managingOrganisationId, { personnelMissionRegisterFetchError: true }),
    )
    .addCase(clearOrgRegisterStatuses, (state, { payload }) => {
      state.registers = clearRegisters(original(state.registers) ?? [], payload.managingOrganisationId);
      takeAnswer(state, 'pilots', undefined);
    })

    // ---- what the gate has asked
    .addCase(storeNoticeAnswer, (state, { payload }) => takeAnswer(state, 'notices', payload))
    .addCase(updateAirspaceCheckResult, (state, { payload: { plan } }) => {
      if (plan) takeAnswer(state, 'airspace', plan);
    })
    .addCase(ageAnswers, (state, { payload }) => {
      Object.assign(state.aged, payload);
      state.answered = omit(state.answered, Object.keys(payload) as (keyof GateQuestions)[]);
    })
    .addCase(giveUpQuestions, (state, { payload }) => {
      Object.assign(state.givenUp, payload);
    })
    .addCase(forgetAnswered, (state) => {
      state.answered = {};
      state.aged = {};
      state.givenUp = {};
    });
});

/** The first place of a plan is no move. */
const isMoved = (before: NewMissionLocation, after: NewMissionLocation) =>
  centreOf(before) !== null && !isEqual(centreOf(before), centreOf(after));

/** A time zone that is not given follows the place, and is the form's where that has set the last one. */
const isSetByForm = ({ filledInFields }: PlanMissionState, action: UnknownAction) =>
  isByForm(action) || (updateTimezone.match(action) && filledInFields.includes('timeZone'));

/** An edit is the crew's unless the form says that it acts by itself. A locked draft stays as its approvers see it. */
const noteEdits = (before: PlanMissionState, after: PlanMissionState, action: UnknownAction): PlanMissionState => {
  const { newMissionDetails, newMissionLocation } = before;
  if (after.newMissionDetails === newMissionDetails && after.newMissionLocation === newMissionLocation) return after;
  if (before.isLocked) return before;
  const changed = listChanges(toStoredPlan(before), toStoredPlan(after));
  if (changed.length === 0) return after;
  const isTimeZoneGiven = after.isTimeZoneGiven && !isMoved(newMissionLocation, after.newMissionLocation);
  if (isSetByForm(before, action))
    return { ...after, filledInFields: union(after.filledInFields, changed), isTimeZoneGiven };
  const unedited = before.editedFields.length === 0 ? toStoredPlan(before) : before.unedited;
  const edited = union(before.editedFields, changed);
  // Edits that an earlier version has noted have nothing to be compared with.
  const editedFields = unedited ? intersection(edited, listChanges(unedited, toStoredPlan(after))) : edited;
  return { ...after, editedFields, unedited, isTimeZoneGiven };
};

export const planMissionReducer = (state: PlanMissionState | undefined, action: UnknownAction): PlanMissionState => {
  const taken = takePlan(state, action);
  return noteEdits(taken, reduce(taken, action), action);
};
