import type { Polygon, Position } from 'geojson';
import type { AirspaceCheckResult, SunsetAndRise } from '@/features/airspace/types';
import type { LocationFeature } from '@/features/map/types';
import type { MissionResult } from '@/features/missions/types';

export type InstantMissionStep = 'initial' | 'pre_mission' | 'flying' | 'post_mission' | 'complete';

export type InstantTransition = 'fly' | 'finishFlying' | 'complete' | 'cancel';

/** The running instant mission. */
export type InstantMissionResult = MissionResult & {
  step: InstantMissionStep;
  nextStep: InstantMissionStep;
  /** Empty while the flight has not ended. */
  flightEndTime?: string;
  /** Seconds flown. */
  duration?: number;
  /** Another device flies the mission, which has stopped `stoppedTransition`. */
  takenOver?: boolean;
  stoppedTransition?: InstantTransition;
  /** When "Finish Flying" was first pressed, for a landing that has been refused since: the flight ended then. */
  landingTime?: string;
};

/** Flat, unlike the commands that create the other kinds of mission. */
export type DraftInstantMissionCreateCommand = {
  organisationId: number;
  name: string;
  missionDate: string;
  /** Seconds. */
  missionEstimatedTime: number;
  maximumHeight: number;
  /** The flight area alone. */
  location: { features: LocationFeature[] };
  noticeAcknowledgementList: { noticeId: number; acknowledgementTime: string }[];
};

export type InstantCheckResultStatus = 'UNAVAILABLE' | 'OUTSIDE_JURISDICTION' | 'SUCCESS' | 'FAILED';

/** Parameters of an airspace check at the device's position. */
export type InstantAirspaceCheckParameters = {
  startTime: string;
  /** Seconds. */
  duration: number;
  flightArea: Polygon;
  flightAreaCenter: Position;
  /** Feet. */
  maximumHeight: number;
  /** Metres. */
  radius: number;
  /** Only after a check that gave a result. */
  endTime?: string;
  /** The last that a checker has told. */
  sunsetAndRise?: SunsetAndRise;
};

/** How far the device must move, in metres, before the check and the automatic name follow it. */
export const LOCATION_RECHECK_THRESHOLD_M = 10;

export type InstantMissionState = {
  airspaceResult?: AirspaceCheckResult | null;
  /** Holds only the user's height and radius until the first check. */
  airspaceCheckParameters: Partial<InstantAirspaceCheckParameters> | null;
  instantMissionAirspaceMessage: string | null;
  automaticName: string | null;
  instantMissionName: string | null;
  instantMissionError: string | null;
};

export const initialInstantMissionState: InstantMissionState = {
  airspaceCheckParameters: null,
  instantMissionAirspaceMessage: null,
  automaticName: null,
  instantMissionName: null,
  instantMissionError: null,
};
