import type { ReactNode } from 'react';

/** The documentation steps of a workflow. */
export enum WorkflowStep {
  WFS_PRE_SUBMIT = 'pre-submit',
  WFS_PRE_DEPARTURE = 'pre-departure',
  WFS_PRE_MISSION = 'pre-mission',
  WFS_PRE_FLIGHT = 'pre-flight',
  WFS_FLYING = 'flying',
  WFS_POST_FLIGHT = 'post-flight',
  WFS_POST_MISSION = 'post-mission',
}

export enum MissionMainStep {
  PRE_DEPARTURE = 'preDeparture',
  PRE_MISSION = 'preMission',
  PRE_FLIGHT = 'preFlight',
  IN_FLIGHT = 'inFlight',
  POST_FLIGHT = 'postFlight',
  POST_MISSION = 'postMission',
}

export enum MissionSubStep {
  ACTIVATE_PRE_DEPARTURE = 'activate_pre_departure',
  PRE_DEPARTURE = 'preDeparture',
  LAUNCH_ON_SITE_WORKFLOW = 'launch_on_site_workflow',
  ACTIVATE_MISSION = 'activateMission',
  TAKEOVER_PRIMARY_ROLE = 'takeover_primary_role',
  PRE_MISSION = 'preMission',
  START_MISSION = 'startMission',
  PRE_FLIGHT_CONFIGURATION = 'preFlightConfiguration',
  PRE_FLIGHT = 'preFlight',
  START_FLIGHT = 'startFlight',
  END_FLIGHT = 'endFlight',
  /** Never reached by a step of the app. A stored mission that is at this sub-step resumes at POST_FLIGHT. */
  EDIT_SORTIE_DURATION = 'edit_sortie_duration',
  POST_FLIGHT = 'postFlight',
  FLIGHT_RECORDS = 'flightRecords',
  POST_MISSION = 'postMission',
  MISSION_SUMMARY = 'missionSummary',
  CANCELLED_MISSION_SUMMARY = 'cancelledMissionSummary',
}

/** The current step of a mission. Stored in its working copy. */
export type MissionStep = {
  missionMainStep: MissionMainStep;
  missionSubStep: MissionSubStep;
};

export type StepPageSettings = {
  id: MissionMainStep;
  name: string;
  text: string;
  /** Shown instead of `text` while the panel is open and the step complete, unless empty. */
  activeText: string;
  /** A progress label. ">" and the empty text show none. */
  aux: string;
  isCompleted: boolean;
  content: ReactNode;
  sliderRequired?: boolean;
};

/** Whether the mission screen shows the workflow steps or the mission's documentation. */
export enum DisplayState {
  MISSION = 0,
  DOCUMENTATION = 1,
}

export enum SortieConfigCategory {
  REMOTE_PILOT = 'remotePilot',
  RPA = 'rpa',
  BATTERY_SET = 'batterySet',
  EQUIPMENT = 'equipment',
}
