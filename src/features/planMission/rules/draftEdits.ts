import { type GeneralMissionEdit, type MissionCrewEntry, type NewMissionDetails, PlanMissionTitles } from '../types';

type CraftIds = NewMissionDetails['craftIds'];

/** The first entry is the primary RPA; it is null while only additional ones are chosen. */
export const toCraftIds = (primary: number | null | undefined, additional: CraftIds): CraftIds =>
  primary || additional.length > 0 ? [primary ?? null, ...additional] : [];

const changePrimaryRpa = (craftIds: CraftIds, primary: number | null) =>
  toCraftIds(
    primary,
    craftIds.slice(1).filter((id) => id !== primary),
  );

/** Gives a person a role in the crew. */
export const updateCrewAuth = (crew: MissionCrewEntry[], member: MissionCrewEntry): MissionCrewEntry[] =>
  crew.some(({ personId }) => personId === member.personId)
    ? crew.map((entry) =>
        entry.personId === member.personId ? { ...entry, missionRoleId: member.missionRoleId } : entry,
      )
    : [...crew, member];

/** The user's own entries stay; the others are replaced. */
export const updateCrew = (
  crew: MissionCrewEntry[],
  selectedMissionCrew: MissionCrewEntry[],
  authId: number,
): MissionCrewEntry[] => [...crew.filter(({ personId }) => personId === authId), ...selectedMissionCrew];

/** A step of `reduce` that leaves out repeated entries. */
export const uniqueCrew = (crew: MissionCrewEntry[], entry: MissionCrewEntry): MissionCrewEntry[] =>
  crew.some(({ personId, missionRoleId }) => personId === entry.personId && missionRoleId === entry.missionRoleId)
    ? crew
    : [...crew, entry];

/** Whether a picker's value has been chosen. */
export const isSelected = (value: number | null | undefined): value is number => Boolean(value);

type PlainTitle = Exclude<
  GeneralMissionEdit['type'],
  typeof PlanMissionTitles.TITLE_RPA | typeof PlanMissionTitles.TITLE_RPIC
>;

const FIELDS: Record<PlainTitle, keyof NewMissionDetails> = {
  [PlanMissionTitles.TITLE_MISSION_NAME]: 'name',
  [PlanMissionTitles.TITLE_OPERATION_TYPE]: 'missionTypeId',
  [PlanMissionTitles.TITLE_WORKGROUP]: 'workgroupId',
  [PlanMissionTitles.TITLE_PROJECT]: 'projectId',
  [PlanMissionTitles.TITLE_MISSION_OBJECTIVES]: 'missionObjectiveTypeId',
  [PlanMissionTitles.TITLE_WORKFLOW]: 'missionWorkflowVersionId',
  [PlanMissionTitles.TITLE_MISSION_NOTES]: 'missionObjective',
  [PlanMissionTitles.TITLE_CREW_NOTES]: 'crewNotes',
  [PlanMissionTitles.TITLE_TIME_ZONE]: 'timeZone',
  [PlanMissionTitles.TITLE_PLANNED_TIME]: 'missionDate',
  [PlanMissionTitles.TITLE_ESTIMATED_TIME]: 'missionEstimatedTime',
  [PlanMissionTitles.TITLE_TIME_OF_DAY]: 'timeOfDay',
  [PlanMissionTitles.TITLE_VISUAL_LINE_OF_SIGHT]: 'visualLineOfSight',
  [PlanMissionTitles.TITLE_MAXIMUM_HEIGHT]: 'maximumHeight',
  [PlanMissionTitles.TITLE_EMERGENCY_CONTACTS]: 'emergencyContacts',
  [PlanMissionTitles.TITLE_RADIO_FREQUENCIES]: 'radioFrequencies',
};

export const updateNewMissionDetailsHelper = (
  draft: NewMissionDetails,
  { type, value }: GeneralMissionEdit,
): NewMissionDetails => {
  switch (type) {
    case PlanMissionTitles.TITLE_RPA:
      return { ...draft, craftIds: changePrimaryRpa(draft.craftIds, value) };
    case PlanMissionTitles.TITLE_RPIC:
      return { ...draft, missionCrew: updateCrewAuth(draft.missionCrew, value) };
    default: {
      const field = FIELDS[type];
      return field ? { ...draft, [field]: value } : draft;
    }
  }
};
