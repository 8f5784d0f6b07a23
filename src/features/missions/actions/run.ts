import { createAction } from '@reduxjs/toolkit';
import type { FormResponse } from '@/features/documentation/types';
import type { ServiceabilitySignoff } from '@/features/maintenance/types';
import {
  type DisplayState,
  MissionMainStep,
  type MissionStep,
  MissionSubStep,
  type WorkflowStep,
} from '@/features/missionWorkflow/types';
import { type MissionId, type MissionOutcome, MissionStatus } from '../types';

/** Answers of one documentation step, with the mission's new status. An absent outcome keeps the stored one. */
export type StoreMissionPayload = {
  missionId: MissionId;
  status: MissionStatus;
  outcome?: MissionOutcome | null;
  step: WorkflowStep;
  formResponses: FormResponse[];
  missionStep?: MissionStep;
  actualEndTime?: string;
};

// With `registerPrimaryDevice` this device claims the primary role first.
export const activatePreDepartureMission = createAction(
  'activate_pre_departure_mission',
  (missionId: MissionId, registerPrimaryDevice?: boolean) => ({ payload: { missionId, registerPrimaryDevice } }),
);
export const preparedPreDepartureMission = createAction(
  'prepared_pre_departure_mission',
  (missionId: MissionId, registerPrimaryDevice?: boolean) => ({ payload: { missionId, registerPrimaryDevice } }),
);
export const activateMission = createAction(
  'activate_mission',
  (missionId: MissionId, registerPrimaryDevice?: boolean) => ({ payload: { missionId, registerPrimaryDevice } }),
);
export const startMission = createAction('start_mission', (missionId: MissionId, registerPrimaryDevice?: boolean) => ({
  payload: { missionId, registerPrimaryDevice },
}));

export const backToFly = createAction('back_to_fly', (missionId: MissionId) => ({ payload: { missionId } }));
export const onPostMissionDocumentation = createAction('post_mission_documentation', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const storeMission = createAction(
  'store_mission',
  (
    missionId: MissionId,
    status: MissionStatus,
    outcome: MissionOutcome | null | undefined,
    step: WorkflowStep,
    formResponses: FormResponse[],
  ): { payload: StoreMissionPayload } => ({ payload: { missionId, status, outcome, step, formResponses } }),
);

const completedMission = (
  missionId: MissionId,
  status: MissionStatus,
  outcome: MissionOutcome | null | undefined,
  step: WorkflowStep,
  formResponses: FormResponse[],
  actualEndTime?: string,
): { payload: StoreMissionPayload } => ({
  payload: {
    missionId,
    status,
    step,
    formResponses,
    outcome,
    missionStep: {
      missionMainStep: MissionMainStep.POST_MISSION,
      missionSubStep:
        status === MissionStatus.CANCELLED ? MissionSubStep.CANCELLED_MISSION_SUMMARY : MissionSubStep.MISSION_SUMMARY,
    },
    actualEndTime,
  },
});

export const completeMission = createAction('store_mission', completedMission);
/** Like `completeMission`, but for an instant mission, which is posted by the saga of its own step. */
export const storeCompletedMission = createAction('store_completed_mission', completedMission);

export const completePlanningDocumentation = createAction(
  'complete_planning_documentation',
  (
    missionId: MissionId,
    status: MissionStatus,
    outcome: MissionOutcome | null | undefined,
    step: WorkflowStep,
    formResponses: FormResponse[],
    requiredDone: boolean,
  ): { payload: StoreMissionPayload & { requiredDone: boolean } } => ({
    payload: { missionId, status, outcome, step, formResponses, requiredDone },
  }),
);

export const updateNextStep = createAction(
  'update_mission_step',
  (missionId: MissionId, nextMainStep: MissionMainStep, nextSubStep: MissionSubStep) => ({
    payload: { missionId, nextMainStep, nextSubStep },
  }),
);
export const calibrateMissionResultsStatus = createAction(
  'calibrate_mission_results_status',
  (missionId: MissionId, status: MissionStatus) => ({ payload: { missionId, status } }),
);
/** Adds or replaces the sign-off of an RPA. Undefined removes all sign-offs except defects; null changes nothing. */
export const updateRpaServiceabilitySignoff = createAction(
  'update_rpa_serviceability_signoff',
  (missionId: MissionId, serviceabilitySignoff?: ServiceabilitySignoff | null) => ({
    payload: { missionId, serviceabilitySignoff },
  }),
);
export const updateMissionViewMode = createAction('update_mission_view_mode', (missionViewMode: DisplayState) => ({
  payload: { missionViewMode },
}));
export const changeCurrentMissionNotInListFlag = createAction(
  'change_current_mission_not_in_list_flag',
  (isCurrentMissionNotInList: boolean) => ({ payload: { isCurrentMissionNotInList } }),
);

export const startDummyFlightLogging = createAction(
  'start_dummy_flight_logging',
  (missionId: MissionId, sortieId: number | string, dummyLogfileName: string) => ({
    payload: { missionId, sortieId, dummyLogfileName },
  }),
);
export const startingDummyFlightLogging = createAction('starting_dummy_flight_logging', () => ({ payload: {} }));
export const stopDummyFlightLogging = createAction('stop_dummy_flight_logging', () => ({ payload: {} }));
export const updateDummyFlightLogging = createAction('update_dummy_flight_logging', () => ({ payload: {} }));
