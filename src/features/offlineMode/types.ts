import type { NamedRequiringEntity, StepRequirementsByStep } from '@/features/documentation/types';
import type { LocationFeature } from '@/features/map/types';
import type { MissionStatus } from '@/features/missions/types';
import type { BatterySet, NewMissionDetails } from '@/features/planMission/types';

export enum OfflineModeStatus {
  NOT_STARTED = 'not_started',
  DISCONNECTED = 'disconnected',
  NETWORK_REFRESHING = 'network_refreshing',
  SYNCING = 'syncing',
  FAILED = 'failed',
  SYNCED = 'synced',
  /** The last download failed; the data of an earlier one is there. */
  LAST_SYNCED = 'last_synced',
  NOT_AVAILABLE = 'not_available',
}

/** The documentation that one workflow requires. */
export type WorkflowRequiredDocumentation = {
  workflowId: number;
  workflowVersionId: number;
  missionRequiringEntities: NamedRequiringEntity[];
  missionRequiredDocumentation: StepRequirementsByStep;
  /** Version to use for an RPA type; "0" stands for every type without a key of its own. */
  rpaTypeWorkflowVersionIds: { [rpaTypeId: string]: number };
  rpaTypeWorkflowVersionMap: { [workflowVersionId: string]: StepRequirementsByStep };
  additionalAuthorityWorkflowVersionIds: number[];
  rpaModelRequiredDocumentation: { [rpaTypeId: string]: StepRequirementsByStep };
};

/**
 * A mission planned offline. `missionId` is its unsaved id while the server does not have it (pending) and the
 * server's id from then on (posted).
 */
export type OfflineMissionCandidate = Omit<NewMissionDetails, 'unsavedMissionId' | 'missionId'> & {
  unsavedMissionId: string;
  missionId: number | string;
  /** The mission's status on the server, once it has been posted. */
  status?: MissionStatus;
  /** When it was created offline. */
  readyTime: string;
  /** Absent when the draft refers to a saved location. */
  location?: { name: string | null; organisationId: number | null; features: LocationFeature[] };
};

/** The data on the device for planning an organisation's missions without a connection. */
export type OfflineMissionPlanningDetails = {
  organisationId: number;
  status: OfflineModeStatus;
  organisationBatterySets: BatterySet[];
  workflowDocumentations: WorkflowRequiredDocumentation[];
  offlineMissionCandidates: OfflineMissionCandidate[];
  /** End of the last successful download, or when offline planning was found not to be available. */
  lastDownloadTime?: string;
};

export type OfflineModeState = {
  offlineMissionPlanningDetailsList: OfflineMissionPlanningDetails[];
  /** The workflow of the draft that is being planned offline. */
  selectedOfflineMissionWorkflowId?: number;
};

export const initialOfflineModeState: OfflineModeState = { offlineMissionPlanningDetailsList: [] };
