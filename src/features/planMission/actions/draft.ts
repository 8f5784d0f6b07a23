import { createAction, type UnknownAction } from '@reduxjs/toolkit';
import { isEqual } from 'es-toolkit';
import type { Coordinate, LocationFeature, MapFeature } from '@/features/map/types';
import { DEFAULT_FLIGHT_AREA_RADIUS_METRES } from '@/features/map/types';
import type { MissionId, MissionLocation, MissionResult } from '@/features/missions/types';
import type { NotamId } from '@/features/notams/types';
import type { FlyGateDiagnostics, GeneralMissionEdit, MissionCrewEntry } from '../types';

/** Marks a change that the form makes by itself, so that it does not count as an edit by the crew. */
export const byForm = <A extends UnknownAction>(action: A): A => ({ ...action, meta: { isByForm: true } });
export const isByForm = ({ meta }: UnknownAction) => isEqual(meta, { isByForm: true });

type EditArguments<E> = E extends { type: infer T; value: infer V } ? [type: T, value: V] : never;

// ---- details

/** `type` is the title of the field. */
export const updateGeneralMissionDetails = createAction(
  'update_general_mission_details',
  (...[type, value]: EditArguments<GeneralMissionEdit>) => ({ payload: { type, value } as GeneralMissionEdit }),
);
export const renewMissionPlanningDate = createAction('renew_mission_planning_date', () => ({ payload: {} }));
export const updateTimezone = createAction('update_timezone', (timezone?: string | null) => ({
  payload: { timezone },
}));
export const updateCrewMember = createAction(
  'update_crew_member',
  (selectedMissionCrew: MissionCrewEntry[], authId: number) => ({ payload: { selectedMissionCrew, authId } }),
);
export const forceUpdateCrew = createAction('force_update_crew', (crew: MissionCrewEntry[]) => ({
  payload: { crew },
}));
export const updateAdditionalRpas = createAction('update_additional_rpas', (additionalRpas: number[]) => ({
  payload: { additionalRpas },
}));
export const forceUpdateRpas = createAction('force_update_rpas', (craftIds: number[]) => ({ payload: { craftIds } }));
export const updateEquipmentList = createAction('update_equipment_list', (equipmentIdList: number[]) => ({
  payload: { equipmentIdList },
}));
/** Says whether an input holds text that cannot be read as a number. */
export const markUnclearInput = createAction<{ input: string; isUnclear: boolean }>('planMission/mark_unclear_input');
export const recalculateWorkflow = createAction(
  'recalculate_workflow',
  (missionWorkflowVersionId?: number | null, rpas?: number[], location?: MissionLocation | null) => ({
    payload: { missionWorkflowVersionId, rpas, location },
  }),
);

// ---- location

export const updateMissionLocation = createAction(
  'update_mission_location',
  (
    centralCoordinate: Coordinate | null,
    flightAreaRadius: number | null,
    featureCollection: MapFeature[] | null,
    missionId?: MissionId | null,
    shouldSaveToServer?: boolean,
  ) => ({ payload: { centralCoordinate, flightAreaRadius, featureCollection, missionId, shouldSaveToServer } }),
);
/** Takes over a location that the organisation has saved; `features` are `locationFeatures` as the map draws them. */
export const updateBackendExistingLocation = createAction(
  'update_backend_existing_location',
  (
    name: string,
    backendLocationCenter: Coordinate | null,
    backendLocation: MapFeature | null,
    derivedFromId: number,
    locationFeatures?: LocationFeature[],
    features?: MapFeature[],
  ) => ({
    payload: { name, backendLocationCenter, backendLocation, derivedFromId, locationFeatures, features },
  }),
);
export const updateMissionLocationName = createAction('update_mission_location_name', (name: string | null) => ({
  payload: { name },
}));
export const setMissionLocationByUserPosition = createAction(
  'set_mission_location_by_user_location',
  (coordinate: Coordinate) => ({ payload: { coordinate } }),
);
/** The radius is in metres. */
export const setDefaultFlightAreaRadius = createAction(
  'set_default_flight_area_radius',
  (flightAreaRadius: number = DEFAULT_FLIGHT_AREA_RADIUS_METRES) => ({ payload: { flightAreaRadius } }),
);
export const clearMissionStartedInOrvane = createAction('clear_mission_started_in_orvane');
export const updateDraftJurisdiction = createAction('update_draft_jurisdiction', (jurisdiction?: string) => ({
  payload: { jurisdiction },
}));
export const missionPlanningFetchJurisdiction = createAction(
  'mission_planning_fetch_jurisdiction',
  (features: MapFeature[]) => ({ payload: { features } }),
);

// ---- the draft as a whole

export const startLoadingDraftForPlanning = createAction(
  'start_loading_draft_for_planning',
  (missionId: MissionId | null, unsavedMissionId?: string | null) => ({ payload: { missionId, unsavedMissionId } }),
);
export const updateLoadingDraftForPlanningStatus = createAction(
  'update_loading_draft_for_planning_status',
  (value: boolean) => ({ payload: { value } }),
);
export const loadDraftData = createAction('load_draft_data', (missionResult: MissionResult, noRedirect?: boolean) => ({
  payload: { missionResult, noRedirect },
}));
/** Updates the open plan from its stored copy, except for the fields that have been edited since. */
export const renewOpenPlan = createAction('planMission/renew_open_plan', (missionResult: MissionResult) => ({
  payload: { missionResult },
}));
export const clearUpCurrentPlanningDetails = createAction(
  'clear_up_current_planning_details',
  (currentOrg: number | null, useNewMissionDetailsOrg?: boolean) => ({
    payload: { currentOrg, useNewMissionDetailsOrg },
  }),
);
/** Turns the open plan into a new mission. `notams` are those of the old one: the plan lacks any that were added. */
export const resetCurrentPlanningMissionId = createAction(
  'reset_current_planning_mission_id',
  (notams?: NotamId[]) => ({ payload: { notams } }),
);
export const updateSubmittedDraftMissionLockStatus = createAction(
  'update_submitted_draft_mission_lock_status',
  (value: boolean) => ({ payload: { value } }),
);
export const setFlyGateDiagnostics = createAction<FlyGateDiagnostics, 'set_fly_gate_diagnostics'>(
  'set_fly_gate_diagnostics',
);
