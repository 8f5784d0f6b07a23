import type { MissionId } from '@/features/missions/types';

export enum Serviceability {
  SERVICEABLE = 'SERVICEABLE',
  UNSERVICEABLE = 'UNSERVICEABLE',
}

/** Status of an RPA, a battery set or a piece of equipment. */
export enum ResourceStatus {
  SERVICEABLE = 'SERVICEABLE',
  UNSERVICEABLE = 'UNSERVICEABLE',
  UNDER_MAINTENANCE = 'UNDER_MAINTENANCE',
  RETIRED = 'RETIRED',
  DISPOSED = 'DISPOSED',
  DELETED = 'DELETED',
}

/** @public The kinds of RPA that the server knows. */
export enum CraftType {
  MULTIROTOR = 'MULTIROTOR',
  HELICOPTOR = 'HELICOPTOR',
  AEROPLANE = 'AEROPLANE',
  POWERED_LIFT = 'POWERED_LIFT',
  AIRSHIP = 'AIRSHIP',
  OTHER = 'OTHER',
}

/** @public */
export { CraftType as RpaCategory };

export enum PropulsionSystem {
  ELECTRIC = 'ELECTRIC',
  FUEL = 'FUEL',
  OTHER = 'OTHER',
}

/** @public Why the server holds a maintenance log. */
export enum MaintenanceLogType {
  DEFECT = 'DEFECT',
  SCHEDULED = 'SCHEDULED',
}

/** @public How a maintenance ended on the server. */
export enum MaintenanceOutcome {
  RELEASE_TO_SERVICE = 'RELEASE_TO_SERVICE',
  RETIRE_FROM_SERVICE = 'RETIRE_FROM_SERVICE',
}

/** @public The status of a maintenance log on the server. */
export enum MaintenanceStatus {
  CANCELLED = 'CANCELLED',
  COMPLETED = 'COMPLETED',
  DRAFT = 'DRAFT',
  REQUESTED = 'REQUESTED',
}

export enum ResourceCategory {
  BATTERY = 'BATTERY',
  BATTERY_SET = 'BATTERY_SET',
  CRAFT = 'CRAFT',
  EQUIPMENT = 'EQUIPMENT',
  UNLISTED_RPA = 'UNLISTED_RPA',
}

/** @public The icon families that the server names for component types. */
export enum IconFamily {
  AWESOME = 'FONT_AWESOME',
}

// ---- serviceability sign-off

/** A sign-off in the server's mission record. */
export type ServerSignoff = {
  maintenanceLogId: number | null;
  rpaId: number | null;
  unlistedRpaId: string | null;
  serviceability: Serviceability | null;
  signoffTime: string;
};

/** A sign-off in the mission result: built from the server's, or declared on the device. */
export type ServiceabilitySignoff = {
  rpaId: number | null;
  unlistedRpaId: string | null;
  serviceability: Serviceability | null;
  /** One flag per preset issue; empty when none was offered. */
  unserviceablePresetIssuesIndex: boolean[];
  reason?: string | null;
  maintenanceLogId?: number | null;
  signoffTime?: string | null;
};

export type ServiceabilitySignoffMobileCommand = Pick<
  ServiceabilitySignoff,
  'rpaId' | 'unlistedRpaId' | 'serviceability'
> & { reason: string };

// ---- maintenance data of an RPA type

export type MaintenanceTaskType = {
  id: number;
  name: string;
  icon: string;
  iconFamily: string;
  enabled: boolean;
};

export type SchematicComponent = {
  id: number;
  /** Distinguishes components of the same type. */
  designation: string;
  componentType: { name: string; icon: string; iconFamily: string; resourceCategory: ResourceCategory };
  resourceSchematicId: number;
  attachmentId: number;
};

export type SchematicAttachment = {
  id: number;
  contentType: 'image/svg+xml' | 'image/png';
};

export type RpaTypeMaintenance = {
  taskTypes: MaintenanceTaskType[];
  schematic: { components: SchematicComponent[]; attachments: SchematicAttachment[] };
};

/** A maintenance log of the server. */
export type MaintenanceLog = {
  id: number;
  resourceCategory: ResourceCategory;
  resourceId: number;
  safeToUse: boolean;
  requestTime: string;
  activities: { tasks: MaintenanceLogTask[] }[];
};

export type MaintenanceLogTask = {
  component: { id: number; designation: string; componentType: { name: string } } | null;
  taskType: { id: number; name: string } | null;
  notes: string;
};

// ---- maintenance in the field

export type InFieldMaintenanceTask = {
  componentId: number;
  notes: string;
  /** Null for a task that is only a note. */
  taskTypeId: number | null;
};

/** The record as it is sent. The server turns it into a maintenance log. */
export type InFieldMaintenanceCommand = {
  reasonForRequest: string;
  /** Identifies the record: it is unique on the device, and the server's log contains it too. */
  requestTime: string;
  resourceCategory: ResourceCategory;
  resourceId: number;
  safeToUse: boolean;
  tasks: InFieldMaintenanceTask[];
};

export type InFieldMaintenance = InFieldMaintenanceCommand & {
  missionId: MissionId;
  /** Not yet accepted by the server. */
  dirty: boolean;
};

export type CurrentMaintenanceTask = {
  componentId: number;
  notes: string;
  /** In the order chosen; null before the first choice. */
  taskTypeId: number[] | null;
};

/** The activity that is being filled in. */
export type CurrentInFieldMaintenance = {
  missionId: MissionId;
  resourceId: number | null;
  resourceCategory: ResourceCategory;
  componentId: number | null;
  tasks: CurrentMaintenanceTask[];
};

export type InFieldMaintenanceState = {
  lastError: string | null;
  inFieldMaintenanceActivities: InFieldMaintenance[];
  currentInFieldMaintenance: CurrentInFieldMaintenance | null;
};

export const initialInFieldMaintenanceState: InFieldMaintenanceState = {
  lastError: null,
  inFieldMaintenanceActivities: [],
  currentInFieldMaintenance: null,
};
