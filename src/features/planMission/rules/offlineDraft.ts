import { compact, keyBy, omit, pick, unionBy } from 'es-toolkit';
import { SUPPORTED_MISSION_FEATURE_LEVEL } from '@/core/constants/missions';
import { type DisplayableMission, type MissionCrewDetails, MissionStatus } from '@/features/missions/types';
import {
  type DraftMissionCreateCommand,
  LocationType,
  type MissionCrewEntry,
  type MissionPlanningDetails,
  type NewMissionDetails,
  type PersonnelMember,
} from '../types';
import { toCrewCommand } from './commands';

/** The draft's entry in the mission list while the device plans offline. */
export const createOfflineMissionDraft = ({
  unsavedMissionId,
  name,
}: Pick<NewMissionDetails, 'unsavedMissionId' | 'name'>): DisplayableMission => ({
  unsavedMissionId,
  id: -1,
  name,
  status: MissionStatus.DRAFT,
  featureLevel: SUPPORTED_MISSION_FEATURE_LEVEL,
  modelVersion: 2,
  isDummy: false,
  availableActions: null,
  checksumModificationTime: null,
  flightAttachments: {},
  additionalAuthorities: [],
  aerodromesOfInterest: [],
  approvals: [],
  attachments: [],
  craftIds: [],
  craftNicknames: [],
  crafts: [],
  equipment: [],
  maintenanceLogs: [],
  missionContacts: [],
  missionCrewDetails: [],
  missionRadioFrequencies: [],
  serviceabilitySignoffs: [],
  sorties: [],
  unlistedBatterySets: [],
  unlistedEquipment: [],
  unlistedPersonnel: [],
  unlistedRpas: [],
  airspaceAuthorisationList: [],
  missionNoticeList: [],
});

/** Fields that describe a person's membership of the organisation. A mission's crew is stored without them. */
const MEMBERSHIP_FIELDS = ['roles', 'hasLicence', 'canManage', 'active', 'owner', 'availableActions'] as const;

export const calcOfflineMissionCrewDetails = (
  crew: MissionCrewEntry[],
  { personnel, missionRoles }: Pick<MissionPlanningDetails, 'personnel' | 'missionRoles'>,
): MissionCrewDetails[] =>
  crew.map(({ personId, missionRoleId }) => {
    const person = personnel.find(({ id }) => id === personId);
    return {
      person: person ? omit(person, MEMBERSHIP_FIELDS) : {},
      role: { ...missionRoles.find(({ id }) => id === missionRoleId) },
    };
  });

/** Turns a draft into a mission that is ready to fly, for a start without the server. */
export const completeOfflineMissionPlanning = (
  planningDetails: MissionPlanningDetails,
  location: DraftMissionCreateCommand['location'] | undefined,
  draft: NewMissionDetails,
  current: DisplayableMission | null | undefined,
): DisplayableMission => {
  const craftIds = compact(draft.craftIds);
  const { name, organisationId } = draft;
  return {
    ...(current ?? createOfflineMissionDraft(draft)),
    organisationId,
    missionCrewDetails: calcOfflineMissionCrewDetails(draft.missionCrew, planningDetails),
    craftIds,
    crafts: planningDetails.aircrafts.filter(({ id }) => craftIds.includes(id)),
    craftNicknames: [],
    equipment: planningDetails.equipmentList.filter(({ id }) => id && draft.equipmentIds?.includes(id)),
    locationId: -1,
    locationName: name,
    location: {
      id: -1,
      name,
      availableActions: { canDelete: false, canEdit: false },
      features: location?.features ?? [],
      organisationId,
      creationTime: new Date().toISOString(),
      type: LocationType.MISSION,
    },
    missionWorkflowVersion: null,
    status: MissionStatus.READY_TO_FLY,
    notams: [],
    missionDate: draft.missionDate,
  };
};

const join = <R extends { id: number }>(records: R[], planned: R[] = []) => unionBy(records, planned, ({ id }) => id);

/** Adds the mission's own RPAs, equipment and crew to the organisation's lists, which may be older. */
export const withRecordsOf = (
  { crafts, equipment, rpaTypes, missionCrewDetails = [] }: DisplayableMission,
  details: MissionPlanningDetails,
): MissionPlanningDetails => ({
  ...details,
  aircrafts: join(details.aircrafts, crafts),
  rpaTypeList: join(details.rpaTypeList, Object.values(rpaTypes ?? {})),
  equipmentList: join(details.equipmentList, equipment),
  personnel: join(
    details.personnel,
    missionCrewDetails.map(({ person }) => person as PersonnelMember),
  ),
});

/** The fields that the flight screens need, taken from the plan until the server has sent the mission's record. */
export const toPlannedFields = (
  planningDetails: MissionPlanningDetails,
  draft: NewMissionDetails,
): Partial<DisplayableMission> => {
  const { aircrafts, rpaTypeList, equipmentList, missionTypes } = planningDetails;
  const crafts = compact(draft.craftIds.map((craftId) => aircrafts.find(({ id }) => id === craftId)));
  const rpaTypes = rpaTypeList.filter(({ id }) => crafts.some(({ rpaTypeId }) => rpaTypeId === id));
  return {
    ...pick(draft, ['name', 'missionDate', 'missionEstimatedTime', 'timeZone', 'timeOfDay', 'visualLineOfSight']),
    ...pick(draft, ['maximumHeight', 'missionObjective', 'crewNotes', 'emergencyContacts', 'radioFrequencies']),
    missionType: missionTypes.find(({ id }) => id === draft.missionTypeId) ?? null,
    missionCrewDetails: calcOfflineMissionCrewDetails(toCrewCommand(draft.missionCrew), planningDetails),
    craftIds: compact(draft.craftIds),
    crafts,
    craftNicknames: crafts.map(({ nickname }) => nickname),
    rpaTypes: keyBy(rpaTypes, ({ id }) => id),
    equipment: equipmentList.filter(({ id }) => draft.equipmentIds.includes(id)),
  };
};
