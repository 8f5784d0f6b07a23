import { createSelector } from '@reduxjs/toolkit';
import { EMPTY_LIST, KEEP_EQUAL } from '@/core/selecting';
import { isBeingReviewed } from '@/features/missions/rules/merge/submission';
import { toPlanId } from '@/features/missions/rules/moves';
import {
  getCurrentMission,
  getMissionById,
  getSelectedOrg,
  getSelectedOrgAddMissionPermission,
  getSelectedOrgIsPilotRole,
} from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getPlanMissionState, type RootState } from '@/store/rootState';
import { toPilotQuestion, toRegisterFetchParams } from '../rules/registerFetch';
import type { MissionPlanningDetails, MissionWorkflow, NewMissionDetails, PlanMissionState } from '../types';

const field =
  <F extends keyof PlanMissionState>(name: F) =>
  (state: RootState): PlanMissionState[F] =>
    getPlanMissionState(state)[name];

export const getMissionPlanningDetails = field('missionPlanningDetails');
export const getNewMissionDetails = field('newMissionDetails');
export const getNewMissionLocation = field('newMissionLocation');
export const getPlanMissionJurisdiction = field('jurisdiction');
export const getPlanMissionRuleset = field('ruleset');
export const getCurrentDraftLockStatus = field('isLocked');
export const getEditedFields = field('editedFields');
export const getUneditedPlan = field('unedited');
export const getServerTimezone = field('serverTimezone');
export const getFromCreateNewMission = field('fromCreateNewMission');
export const getMissionApprovalsRequireResubmit = field('missionApprovalsRequireResubmit');
export const getRegisters = field('registers');
/** Absent in state stored by earlier versions. */
export const getMissionStartedInOrvane = (state: RootState) =>
  getPlanMissionState(state).missionStartedInOrvane === true;

// ---- the draft

export const getNewMissionCrew = (state: RootState) => getNewMissionDetails(state).missionCrew;
export const getNewMissionUnsavedId = (state: RootState) => getNewMissionDetails(state).unsavedMissionId;
export const getCurrentDraftId = (state: RootState) => getNewMissionDetails(state).missionId;
export const getPlanningMissionWorkflowVersionId = (state: RootState) =>
  getNewMissionDetails(state).missionWorkflowVersionId;
export const getCurrentPlanningMissionLocationDirty = (state: RootState) => getNewMissionLocation(state).dirty;

export const getLocationFeatures = (state: RootState) => getNewMissionLocation(state).features ?? EMPTY_LIST;

/** The time zone of a saved plan; undefined for a new one, which takes that of the device. */
export const getTimeZoneOfSavedPlan = (state: RootState) => {
  const draft = getNewMissionDetails(state);
  return getMissionResultById(state, toPlanId(draft))?.draftDetails ? draft.timeZone : undefined;
};

/** Whether approvers are reviewing the plan. Either the list record or the working copy may be the first to know. */
export const getIsPlanReviewed = (state: RootState, id = toPlanId(getNewMissionDetails(state))): boolean =>
  [getMissionById(state, id), getMissionResultById(state, id)].some((copy) => copy && isBeingReviewed(copy));

/** The draft's own organisation, or else the selected one. A draft without one yet holds 0, which is returned. */
export const getPlanningOrgId = (state: RootState): number | null => {
  const selected = getSelectedOrg(state);
  return getNewMissionDetails(state).organisationId ?? (typeof selected === 'number' ? selected : null);
};

// ---- planning details of the selected organisation

export const getCurrentPlanningDetails = createSelector(
  [getMissionPlanningDetails, getSelectedOrg],
  (list, selected) => (selected && list.find(({ organisationId }) => organisationId === selected)) || null,
);

export const getCurrentPlanningMissionRoles = (state: RootState) =>
  getCurrentPlanningDetails(state)?.missionRoles ?? EMPTY_LIST;

export const getCurrentPlanningMissionPersonnel = (state: RootState) =>
  getCurrentPlanningDetails(state)?.personnel ?? EMPTY_LIST;

export const getAddMissionEligibility = (state: RootState): boolean =>
  getSelectedOrgAddMissionPermission(state) &&
  getSelectedOrgIsPilotRole(state) &&
  getCurrentPlanningDetails(state)?.hasMissionWorkflows === true;

// ---- approval

const requiresApproval = (authority?: { requiresApproval: boolean } | null) => authority?.requiresApproval === true;

const findWorkflow = (details: MissionPlanningDetails | null | undefined, versionId: number | null | undefined) =>
  details?.missionWorkflows.find(({ id }) => id === versionId);

const workflowRequiresApproval = (workflow?: MissionWorkflow) =>
  [workflow?.delegatedAuthority, ...(workflow?.additionalAuthorities ?? [])].some(requiresApproval);

/** The open plan's workflow, if the organisation still offers it. */
export const getPlannedWorkflow = (state: RootState) =>
  findWorkflow(getCurrentPlanningDetails(state), getPlanningMissionWorkflowVersionId(state));

export const getIsWorkflowMatched = (state: RootState): boolean => getPlannedWorkflow(state) !== undefined;

export const getSelectedMissionWorkflowRequiresApprovalFlag = (state: RootState): boolean =>
  workflowRequiresApproval(getPlannedWorkflow(state));

export const getMissionPlanRequiresApproval = (state: RootState): boolean =>
  getSelectedMissionWorkflowRequiresApprovalFlag(state) ||
  (getCurrentMission(state)?.additionalAuthorities ?? []).some(requiresApproval);

// ---- of any plan, open or not, by its own organisation

type OfPlan = Pick<NewMissionDetails, 'organisationId' | 'missionWorkflowVersionId'>;

export const getPlanningDetailsOfPlan = (state: RootState, plan: OfPlan) =>
  getMissionPlanningDetails(state).find(
    ({ organisationId }) => organisationId && organisationId === plan.organisationId,
  );

export const getWorkflowOfPlan = (state: RootState, plan: OfPlan) =>
  findWorkflow(getPlanningDetailsOfPlan(state, plan), plan.missionWorkflowVersionId);

export const getPlanRequiresApproval = (state: RootState, plan: OfPlan): boolean =>
  workflowRequiresApproval(getWorkflowOfPlan(state, plan));

// ---- what the gate asks the server

/** Whether an input of the form holds text that cannot be read as a number. */
export const getHasUnclearInput = (state: RootState) => getPlanMissionState(state).unclearInputs.length > 0;
export const getAnsweredQuestions = field('answered');
export const getAgedQuestions = field('aged');
export const getGivenUpQuestions = field('givenUp');

/**
 * The question about the pilots' register statuses; undefined if no register counts. The record stays the same until
 * the statuses have to be fetched again.
 */
export const getPilotQuestion = createSelector(
  [getCurrentPlanningDetails, getNewMissionDetails],
  (details, draft) => {
    const params = toRegisterFetchParams({ details, draft, held: null }, { forceRefetch: true });
    return params?.personIds.length ? toPilotQuestion({ ...params, rpaIds: params.selectedRpaIds }) : undefined;
  },
  KEEP_EQUAL,
);

// ---- registers of the selected organisation

export const getRegistersForSelectedOrg = createSelector(
  [getRegisters, getSelectedOrg],
  (registers, selected) =>
    (selected && registers.find(({ managingOrganisationId }) => managingOrganisationId === selected)) || null,
);

export const getRpaRegisterStatuses = (state: RootState) =>
  getRegistersForSelectedOrg(state)?.rpaRegisterStatuses ?? EMPTY_LIST;
export const getPersonnelRegisterStatuses = (state: RootState) =>
  getRegistersForSelectedOrg(state)?.personnelRegisterStatuses ?? EMPTY_LIST;
export const getPersonnelMissionRegisterStatuses = (state: RootState) =>
  getRegistersForSelectedOrg(state)?.personnelMissionRegisterStatuses ?? EMPTY_LIST;

export const getRpaRegisterFetchError = (state: RootState) =>
  getRegistersForSelectedOrg(state)?.rpaRegisterFetchError ?? false;
export const getPersonnelRegisterFetchError = (state: RootState) =>
  getRegistersForSelectedOrg(state)?.personnelRegisterFetchError ?? false;
export const getPersonnelMissionRegisterFetchError = (state: RootState) =>
  getRegistersForSelectedOrg(state)?.personnelMissionRegisterFetchError ?? false;
