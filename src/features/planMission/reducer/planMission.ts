import { createReducer, type Draft, original, type UnknownAction } from '@reduxjs/toolkit';
import { intersection, isEqual, union } from 'es-toolkit';
import { isByForm, updateSubmittedDraftMissionLockStatus, updateTimezone } from '../actions/draft';
import { getMissionPlanningDetailsSuccess, mergeMissionPlanningDetailsForOrgs } from '../actions/organisation';
import { setFromCreateNewMission, updateMissionApprovalsRequireResubmit } from '../actions/saving';
import { mergeMissionPlanningDetails } from '../rules/planningDetails';
import { centreOf, listDifferences } from '../rules/storedPlan';
import {
  initialPlanMissionState,
  type MissionPlanningDetails,
  type NewMissionLocation,
  type PlanMissionState,
} from '../types';
import { editPlan } from './editPlan';
import { reduceGate } from './gate';
import { takePlan, toStoredPlan } from './takePlan';

/** Whether the plan has moved to another place. Setting its first place does not count. */
const isMoved = (before: NewMissionLocation, after: NewMissionLocation) =>
  centreOf(before) !== null && !isEqual(centreOf(before), centreOf(after));

/** Whether the form has made the change, not the crew. A change of the time zone is the form's if the last one was. */
const isSetByForm = ({ filledInFields }: PlanMissionState, action: UnknownAction) =>
  isByForm(action) || (updateTimezone.match(action) && filledInFields.includes('timeZone'));

/**
 * Notes which fields an action has changed, as edits by the crew or as values filled in by the form. A locked draft
 * stays unchanged, as its approvers see it.
 */
const noteEdits = (before: PlanMissionState, after: PlanMissionState, action: UnknownAction): PlanMissionState => {
  const { newMissionDetails, newMissionLocation } = before;
  if (after.newMissionDetails === newMissionDetails && after.newMissionLocation === newMissionLocation) return after;
  if (before.isLocked) return before;
  const changed = listDifferences(toStoredPlan(before), toStoredPlan(after));
  if (changed.length === 0) return after;
  const isTimeZoneGiven = after.isTimeZoneGiven && !isMoved(newMissionLocation, after.newMissionLocation);
  if (isSetByForm(before, action))
    return { ...after, filledInFields: union(after.filledInFields, changed), isTimeZoneGiven };
  const unedited = before.editedFields.length === 0 ? toStoredPlan(before) : before.unedited;
  const edited = union(before.editedFields, changed);
  // An earlier version of the app has noted edits without the `unedited` plan to compare them with.
  const editedFields = unedited ? intersection(edited, listDifferences(unedited, toStoredPlan(after))) : edited;
  return { ...after, editedFields, unedited, isTimeZoneGiven };
};

/** Handles the data beside the plan, such as its lock and the lists of the organisations. */
const reduceMarks = createReducer(initialPlanMissionState, (on) => {
  const mergeDetails = (
    state: Draft<PlanMissionState>,
    { payload }: { payload: { missionPlanningDetails: MissionPlanningDetails[] } },
  ) => {
    const held = original(state.missionPlanningDetails) ?? [];
    state.missionPlanningDetails = mergeMissionPlanningDetails(held, payload.missionPlanningDetails);
  };

  on.addCase(getMissionPlanningDetailsSuccess, mergeDetails)
    .addCase(mergeMissionPlanningDetailsForOrgs, mergeDetails)
    .addCase(updateSubmittedDraftMissionLockStatus, (state, { payload }) => {
      state.isLocked = payload.value;
    })
    .addCase(setFromCreateNewMission, (state, { payload }) => {
      state.fromCreateNewMission = payload.fromCreateNewMission;
    })
    .addCase(updateMissionApprovalsRequireResubmit, (state, { payload }) => {
      state.missionApprovalsRequireResubmit = payload.missionApprovalsRequireResubmit;
    });
});

export const planMissionReducer = (state: PlanMissionState | undefined, action: UnknownAction): PlanMissionState => {
  const taken = takePlan(state, action);
  const edited = noteEdits(taken, editPlan(taken, action), action);
  return reduceMarks(reduceGate(edited, action), action);
};
