import { compact, difference } from 'es-toolkit';
import { fullNameOf } from '@/core/general';
import { compareNames } from '@/core/sorting';
import { EQUIPMENT_CATEGORY_TO_STRING } from '@/features/missionWorkflow/rules/constants';
import { type MissionPlanningDetails, type NewMissionDetails, PlanMissionTitles } from '../../types';
import { findRpicRole } from '../form/validation';
import { UNKNOWN } from './rows';

const { DEFAULT_SUBTITLE, SUBTITLE_OPTIONAL, TITLE_RPA, TITLE_EQUIPMENT, TITLE_CREW } = PlanMissionTitles;

type Resources = Pick<MissionPlanningDetails, 'aircrafts' | 'rpaTypeList' | 'equipmentList'>;
type People = Pick<MissionPlanningDetails, 'personnel' | 'missionRoles'>;
type Draft = Pick<NewMissionDetails, 'craftIds' | 'equipmentIds' | 'isDummy' | 'workgroupId'>;
type Crew = NewMissionDetails['missionCrew'];

const listed = <T extends { isDummy: boolean }>(records: T[] | undefined, draft: Draft) =>
  (records ?? []).filter(({ isDummy }) => !isDummy || draft.isDummy);

const byName = <T extends { name: string }>(entries: T[]) => [...entries].sort((a, b) => compareNames(a.name, b.name));

/**
 * Entries for chosen ids that are not in the device's lists yet, because the office has just added them. Without these
 * entries "Done" would remove them from the plan unnoticed.
 */
const listUnknown = (entries: { id: number }[], chosen: number[]) =>
  difference(
    chosen,
    entries.map(({ id }) => id),
  ).map((id) => ({ id, name: UNKNOWN, isSelected: true, excluded: true }));

const nameOf = (entries: { id: number; name: string }[], wanted: number | null | undefined) =>
  entries.find(({ id }) => id === wanted)?.name ?? UNKNOWN;

/** "Alpha, and 2 others" */
const summarise = (entries: { id: number; name: string }[], [first, ...others]: number[]) => {
  const rest = others.length > 0 ? `, and ${others.length} ${others.length === 1 ? 'other' : 'others'}` : '';
  return nameOf(entries, first) + rest;
};

// ---- RPAs and equipment

export const getRpaRow = ({ aircrafts, rpaTypeList }: Resources, draft: Draft) => {
  const chosen = compact(draft.craftIds);
  const entries = listed(aircrafts, draft).map((craft) => {
    const type = rpaTypeList?.find(({ id }) => id === craft.rpaTypeId);
    return {
      ...craft,
      name: craft.nickname,
      make: type?.make ?? '',
      model: type?.model ?? '',
      isSelected: chosen.includes(craft.id),
      selectedWorkgroupId: draft.workgroupId,
    };
  });
  const texts =
    chosen.length > 0
      ? { label: summarise(entries, chosen), subLabel: TITLE_RPA }
      : { label: TITLE_RPA, subLabel: DEFAULT_SUBTITLE };
  return { ...texts, chosen, dataList: [...byName(entries), ...listUnknown(entries, chosen)] };
};

export const getEquipmentRow = ({ aircrafts, equipmentList }: Resources, draft: Draft) => {
  const chosen = draft.equipmentIds ?? [];
  const associatedIds = listed(aircrafts, draft)
    .filter(({ id }) => draft.craftIds.includes(id))
    .flatMap(({ associatedEquipmentIdList }) => associatedEquipmentIdList ?? []);
  const entries = listed(equipmentList, draft).map(({ id, name, status, equipmentType }) => ({
    id,
    name,
    status,
    category: EQUIPMENT_CATEGORY_TO_STRING[equipmentType?.equipmentCategory],
    isSelected: chosen.includes(id),
    associated: associatedIds.includes(id),
  }));
  return {
    label: chosen.length > 0 ? summarise(entries, chosen) : TITLE_EQUIPMENT,
    subLabel: chosen.length > 1 ? TITLE_EQUIPMENT : SUBTITLE_OPTIONAL,
    chosen,
    dataList: [...byName(entries), ...listUnknown(entries, chosen)],
  };
};

// ---- people

/** The role that is shown until the user has an entry in the crew. */
const FALLBACK_ROLE_ID = 1;

/** Null when the organisation has not set the user up. */
export const getRpicRow = ({ personnel, missionRoles }: People, crew: Crew, userId: number | undefined) => {
  const user = personnel.find(({ id }) => id === userId);
  if (!user?.roles?.length) return null;
  const own = crew.filter(({ personId }) => personId === userId);
  const entry = own.find(({ missionRoleId }) => missionRoleId === findRpicRole(missionRoles)?.id) ?? own[0];
  return { title: fullNameOf(user), subtitle: nameOf(missionRoles, entry ? entry.missionRoleId : FALLBACK_ROLE_ID) };
};

/** Null when there is nobody else to take along. */
export const getAdditionalCrewRow = ({ personnel, missionRoles }: People, crew: Crew, userId: number | undefined) => {
  if (personnel.every(({ id }) => id === userId)) return null;
  const others = crew.filter(({ personId }) => personId !== userId);
  const [first] = others;
  if (!first) return { label: TITLE_CREW, subLabel: SUBTITLE_OPTIONAL, isFulfilled: false, personIds: [] };
  const person = personnel.find(({ id }) => id === first.personId);
  return {
    label: person ? fullNameOf(person) : UNKNOWN,
    subLabel: nameOf(missionRoles, first.missionRoleId),
    fulfilledInfo: others.length > 1 ? `+${others.length - 1}` : undefined,
    isFulfilled: true,
    personIds: compact(others.map(({ personId }) => personId)),
  };
};
