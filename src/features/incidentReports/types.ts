import type { OpenedFlight } from '@/features/missions/rules/flights/sortieTwins';
import type { MissionId } from '@/features/missions/types';

export enum ImpactsGroups {
  PEOPLE,
  RPA_PAYLOAD,
  THIRD_PARTY_PROPERTY,
  AIRSPACE_INFRASTRUCTURE,
}

export enum Impacts {
  MINOR_INJURY_PERSON = 'MINOR_INJURY_PERSON',
  MAJOR_INJURY_PERSON = 'MAJOR_INJURY_PERSON',
  MINOR_DAMAGE_RPA_PAYLOAD = 'MINOR_DAMAGE_RPA_PAYLOAD',
  MAJOR_DAMAGE_RPA_PAYLOAD = 'MAJOR_DAMAGE_RPA_PAYLOAD',
  EMERGENCY_EVASIVE_ACTION = 'EMERGENCY_EVASIVE_ACTION',
  RPA_PAYLOAD_DESTROYED = 'RPA_PAYLOAD_DESTROYED',
  RPA_PAYLOAD_LOST = 'RPA_PAYLOAD_LOST',
  MINOR_DAMAGE_PROPERTY = 'MINOR_DAMAGE_PROPERTY',
  MAJOR_DAMAGE_PROPERTY = 'MAJOR_DAMAGE_PROPERTY',
  CONTROLLED_AIRSPACE_BREACH = 'CONTROLLED_AIRSPACE_BREACH',
  DAMAGE_INFRASTRUCTURE = 'DAMAGE_INFRASTRUCTURE',
  DISRUPTION_SERVICE = 'DISRUPTION_SERVICE',
  CONSEQUENTIAL_LOSS = 'CONSEQUENTIAL_LOSS',
  OTHER_CONSEQUENCE = 'OTHER_CONSEQUENCE',
}

/** A photo file, where the camera put it. */
export type IncidentPhoto = { uri: string };

export type IncidentReport = {
  /** Null until the server has the report. */
  id: number | null;
  /** The content that is sent to the server. */
  body: {
    impacts: Impacts | null;
    incidentTime: string | null;
    pilotId: number | null;
    report: string | null;
    rpaId: number | null;
    missionId: MissionId | null;
    photos: IncidentPhoto[];
  };
};

export type IncidentReportState = {
  /** Contains only the report that was submitted last. */
  incidentReportList: IncidentReport[];
  newIncidentReport: IncidentReport;
  /** All impacts that the user has marked, while the report names only one. Null until the first one is pressed. */
  marked: Impacts[] | null;
  /**
   * The mission and the flight that the report belongs to. The report itself names its mission only once it is
   * submitted.
   */
  begunIn: { missionId: MissionId | null; flight?: OpenedFlight };
  /**
   * The photos that were deleted last. The watcher that removes their files runs after the reducer and finds them
   * here.
   */
  cancelledPhotos: IncidentPhoto[];
  isSubmitting: boolean;
};

export const initialIncidentReportState: IncidentReportState = {
  incidentReportList: [],
  cancelledPhotos: [],
  isSubmitting: false,
  marked: null,
  begunIn: { missionId: null },
  newIncidentReport: {
    id: null,
    body: {
      impacts: null,
      incidentTime: null,
      pilotId: null,
      report: null,
      rpaId: null,
      missionId: null,
      photos: [],
    },
  },
};
