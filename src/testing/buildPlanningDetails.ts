import { CoreRole } from '@/features/organisations/types';
import type { MissionPlanningDetails, MissionRole, PersonnelMember } from '@/features/planMission/types';

export const COMMANDER: MissionRole = { id: 1, name: 'Remote Pilot in Command', coreRole: CoreRole.PILOT_IN_COMMAND };
export const PILOT: MissionRole = { id: 2, name: 'Pilot', coreRole: CoreRole.PILOT };
export const SPOTTER: MissionRole = { id: 3, name: 'Spotter', coreRole: null };

export const buildMember = (id: number, firstName: string, lastName: string): PersonnelMember => ({
  id,
  firstName,
  lastName,
  roles: [],
  hasLicence: true,
  canManage: false,
  active: true,
  owner: false,
  availableActions: {},
});

/** The planning details of the organisation that `signedIn` has selected. */
export const buildPlanningDetails = (fields: Partial<MissionPlanningDetails> = {}): MissionPlanningDetails => ({
  organisationId: 5,
  aircrafts: [],
  rpaTypeList: [],
  missionTypes: [],
  missionWorkflows: [],
  hasMissionWorkflows: true,
  missionRoles: [COMMANDER, PILOT, SPOTTER],
  personnel: [],
  equipmentList: [],
  ...fields,
});
