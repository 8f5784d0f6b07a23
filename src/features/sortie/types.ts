import type { MissionId } from '@/features/missions/types';
import type { Craft, Person } from '@/features/planMission/types';

export enum SortieStatus {
  NOT_STARTED = 'NOT_STARTED',
  STARTED = 'STARTED',
  COMPLETED = 'COMPLETED',
  ABORTED = 'ABORTED',
}

export enum DurationSource {
  TIMER = 'TIMER',
  MANUAL = 'MANUAL',
  LOGS = 'LOGS',
}

export enum FlightIssueStatus {
  NO_ISSUES = 'NO_ISSUES',
  INTERRUPTIONS = 'INTERRUPTIONS',
  INCIDENTS_OR_ACCIDENTS = 'INCIDENTS_OR_ACCIDENTS',
}

export enum Interruptions {
  AIRCRAFT_PROXIMITY_GROUNDING = 'AIRCRAFT_PROXIMITY_GROUNDING',
  BIRD_ACTIVITY = 'BIRD_ACTIVITY',
  CHALLENGED_BY_AUTHORITIES_OR_PEOPLE = 'CHALLENGED_BY_AUTHORITIES_OR_PEOPLE',
  CHANGE_IN_VISIBILITY = 'CHANGE_IN_VISIBILITY',
  CHANGE_IN_WEATHER = 'CHANGE_IN_WEATHER',
  HARD_LANDING = 'HARD_LANDING',
  OTHER = 'OTHER',
  PEOPLE_IN_AREA = 'PEOPLE_IN_AREA',
  PROJECTILES = 'PROJECTILES',
}

/** The kind of device that recorded a metadata entry of a flight. */
export enum DeviceLogType {
  ORVANE = 'ORVANE',
  RPA = 'RPA',
}

// People and equipment typed in on the device. Their ids are texts, those of listed entries numbers.
export type UnlistedPilot = { id: string; firstName: string; lastName: string };
export type UnlistedRpa = { id: string; name: string };
export type UnlistedBatterySet = { id: string; name: string };
export type UnlistedEquipment = { id: string; name: string; category?: string | null };

/** Changes to a flight that is corrected or added afterwards. An absent field stays as it is, null clears it. */
export type SortieDetails = {
  /** Whole seconds. */
  duration?: number;
  startTime?: string | null;
  pilotId?: number | null;
  craftId?: number | null;
  /** 0 stands for "Reconcile later". */
  batterySetId?: number | null;
  equipmentIds?: number[];
  notes?: string | null;
  unlistedPilot?: UnlistedPilot | null;
  unlistedRpa?: UnlistedRpa | null;
  unlistedBatterySet?: UnlistedBatterySet | null;
  unlistedEquipmentIds?: string[];
  unlistedEquipment?: UnlistedEquipment;
};

export type FlightNoteProperties = {
  flightIssueStatus: FlightIssueStatus;
  interruptions?: Interruptions[];
  notes?: string;
};

export type InsurancePolicy = { id: number | string };
export type InsurancePhoto = { uri: string };

/** The insurance of a flight that is being set up. There is only one at a time. */
export type InsuranceState = {
  craft?: Craft;
  pilot?: Person;
  policy?: InsurancePolicy;
  missionId?: MissionId;
  sortieNumber?: number;
  sortieUnsavedId?: string;
  /** In the order taken. */
  photos: InsurancePhoto[];
};

export const initialInsuranceState: InsuranceState = { photos: [] };
