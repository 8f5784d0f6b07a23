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
  /** Whether another device flies the mission, so that `stoppedTransition` could not be taken. */
  takenOver?: boolean;
  stoppedTransition?: InstantTransition;
  /** When "Finish Flying" was first pressed, if the landing has been refused since. The flight ended at that time. */
  landingTime?: string;
};

/** Has all its fields at the top level, unlike the commands that create other kinds of mission. */
export type DraftInstantMissionCreateCommand = {
  organisationId: number;
  name: string;
  missionDate: string;
  /** Seconds. */
  missionEstimatedTime: number;
  maximumHeight: number;
  /** Only the flight area. */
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
  /** Missing until a check has given a result. */
  endTime?: string;
  /** The sun's times, from the last check that had them. */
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
