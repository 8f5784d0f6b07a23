import type { FormResponse } from '@/features/documentation/types';
import type { ServiceabilitySignoffMobileCommand } from '@/features/maintenance/types';
import type {
  DeviceEntry,
  MissionNoticeAcknowledgement,
  MissionOutcome,
  MissionResult,
  MissionStatus,
  Sortie,
} from '@/features/missions/types';
import type { WorkflowStep } from '@/features/missionWorkflow/types';

/** How the sync of one mission ended. */
export type MissionSyncOutcome = {
  /** Fetched, merged and queued for posting. */
  success: boolean;
  /** The server refused access; the working copy is marked for backup. */
  accessDenied?: true;
  error?: unknown;
};

/** Whether this device has a mission's primary role, another one, or none. */
export type PrimaryDeviceRole = 'NO_PRIMARY' | 'PRIMARY' | 'NOT_PRIMARY';

export type DeviceRoleClaim = Pick<DeviceEntry, 'deviceIdentifier' | 'deviceName' | 'role'>;

/** The fields of a form response that are sent. */
export type WireFormResponse = Pick<
  FormResponse,
  | 'formVersionId'
  | 'requiringEntityType'
  | 'requiringEntityId'
  | 'relatedEntityId'
  | 'relatedEntityType'
  | 'completed'
  | 'values'
  | 'formId'
  | 'localId'
  | 'sections'
  | 'needsSync'
>;

export type WireFormResponsesByStep = { [step in WorkflowStep]?: WireFormResponse[] };

export type WireSortie = Omit<Sortie, 'formResponses' | 'takeOff'> & { formResponses: WireFormResponsesByStep };

export type ApprovalAcceptance = { acceptTime: string | null; missionApprovalId: number | null };

/**
 * A working copy made ready to be sent: only the answers that the server lacks, in the form in which they are sent.
 */
export type PostingCopy = Omit<MissionResult, 'formResponses' | 'sorties' | 'noticeAcknowledgementList'> & {
  formResponses: WireFormResponsesByStep;
  sorties: WireSortie[];
  approvalAcceptanceList: ApprovalAcceptance[];
  noticeAcknowledgementList?: MissionNoticeAcknowledgement[];
};

type FlownMissionCommand = Pick<
  PostingCopy,
  'sorties' | 'formResponses' | 'unlistedPersonnel' | 'unlistedRpas' | 'unlistedBatterySets' | 'unlistedEquipment'
> & { actualStartTime?: string | null };

/** Body of a progress upload. */
export type UpdateFlyingMissionCommand = FlownMissionCommand & {
  actualEndTime?: string | null;
  status: MissionStatus;
  approvalAcceptanceList: ApprovalAcceptance[];
  noticeAcknowledgementList: { noticeId: number; acknowledgementTime: string }[];
};

/** Body of a completion upload. */
export type CompleteMissionCommand = FlownMissionCommand & {
  actualEndTime: string;
  outcome?: MissionOutcome | null;
  message: string;
  serviceabilitySignoff: ServiceabilitySignoffMobileCommand[];
};

/** Whether a copy of the state was written, and where, or why not. */
export type StateBackupResult = { saved: true; path: string } | { saved: false; reason: string };
