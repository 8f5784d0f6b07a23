import { compact, difference, uniqBy } from 'es-toolkit';
import { PropulsionSystem } from '@/features/maintenance/types';
import { getCraftById } from '@/features/missions/rules/lookups';
import type { DisplayableMission, MissionCrewDetails, Sortie } from '@/features/missions/types';
import { EQUIPMENT_CATEGORY_TO_STRING } from '@/features/missionWorkflow/rules/constants';
import type { BatterySet, Craft, Equipment, Person, RpaType } from '@/features/planMission/types';
import type { UnlistedBatterySet, UnlistedEquipment, UnlistedPilot, UnlistedRpa } from '../types';
import type { EntryId, PickerEntry } from './pickerEntries';

/** The people and resources that are available for a flight of the open mission. */
export type FlightResources = {
  crew: MissionCrewDetails[];
  crafts: Craft[];
  batterySets: BatterySet[];
  equipment: Equipment[];
  rpaTypes: DisplayableMission['rpaTypes'];
  unlistedPersonnel: UnlistedPilot[];
  unlistedRpas: UnlistedRpa[];
  unlistedBatterySets: UnlistedBatterySet[];
  unlistedEquipment: UnlistedEquipment[];
  /** This and the next three lists belong to the whole organisation. */
  rpaTypeList: RpaType[];
  equipmentList: Equipment[];
  craftList: Craft[];
  personnel: Person[];
};

/** A flight has exactly one of each of these. */
export type ChoiceType = 'pilot' | 'craft' | 'batterySet';
export type Choices = Record<ChoiceType, EntryId | null>;
export type EquipmentChoice = Pick<Sortie, 'equipmentIds' | 'unlistedEquipmentIds'>;

export const RECONCILE_LATER = 0;
const RECONCILE_LATER_ENTRY = { id: RECONCILE_LATER, name: 'Reconcile later', excluded: true };

export const isListed = (id: EntryId | null | undefined): id is number => typeof id === 'number';
export const isUnlisted = (id: EntryId | null | undefined): id is string => typeof id === 'string';

export const findEntry = <E extends { id: EntryId }>(list: readonly E[], id: EntryId | null | undefined) =>
  list.find((entry) => entry.id === id);

export const choicesOf = (flight: Partial<Omit<Sortie, 'status' | 'number'>>): Choices => ({
  pilot: flight.unlistedPilotId || (flight.pilotId ?? null),
  craft: flight.unlistedRpaId || (flight.craftId ?? null),
  batterySet: flight.batterySetId ?? (flight.unlistedBatterySetId || null),
});

// ---- pilots

export const fullName = ({ firstName, lastName }: Partial<Omit<Person, 'id'>>) =>
  compact([firstName, lastName]).join(' ');

/** A crew member with two roles is listed once. */
export const getPilotList = ({ crew }: Pick<FlightResources, 'crew'>) =>
  uniqBy(
    crew.flatMap(({ person }) => (isListed(person?.id) ? [{ id: person.id, name: fullName(person) }] : [])),
    ({ id }) => id,
  );

/** The crew and all other people of the organisation, as a past flight's pilot may no longer belong to the crew. */
export const knownCrew = ({ crew, personnel }: Pick<FlightResources, 'crew' | 'personnel'>) => [
  ...crew,
  ...personnel.map((person) => ({ person, role: {} })),
];

export const getUnlistedPilotList = ({ unlistedPersonnel }: FlightResources) =>
  unlistedPersonnel.map((pilot) => ({ id: pilot.id, name: fullName(pilot) }));

// ---- RPAs

export const findCraft = ({ crafts }: FlightResources, id: EntryId | null) =>
  isListed(id) ? getCraftById(id, crafts) : undefined;

/**
 * The mission's RPAs and all others of the organisation, as a past flight's RPA may no longer belong to the mission.
 */
export const knownCrafts = ({ crafts, craftList }: Pick<FlightResources, 'crafts' | 'craftList'>) => [
  ...crafts,
  ...craftList,
];

/** A mission planned offline contains no RPA types, so the organisation's list is used instead. */
const rpaTypeOf = ({ rpaTypes, rpaTypeList }: FlightResources, craft?: Craft): Partial<RpaType> | undefined =>
  craft && (rpaTypes?.[craft.rpaTypeId] ?? findEntry(rpaTypeList, craft.rpaTypeId));

export const needsBatterySet = (resources: FlightResources, craftId: EntryId | null): boolean =>
  rpaTypeOf(resources, findCraft(resources, craftId))?.propulsionSystem !== PropulsionSystem.FUEL;

export const getCraftEntries = (resources: FlightResources, chosen: EntryId | null): PickerEntry[] => [
  ...resources.crafts.map((craft, i) => {
    const { make = '', model = '' } = rpaTypeOf(resources, craft) ?? {};
    const entry = { id: craft.id, name: craft.nickname, status: craft.status ?? '' };
    const serialNumbers = compact([craft.manufacturerSerialNumber, craft.internalSerialNumber]);
    const item = { ...entry, serialNumbers, make, model, isCompatible: true };
    return { ...entry, item, isSelected: craft.id === chosen, priority: i === 0 };
  }),
  ...resources.unlistedRpas.map((rpa) => ({
    ...rpa,
    status: '',
    item: { ...rpa, isCompatible: true },
    isSelected: rpa.id === chosen,
  })),
];

// ---- battery sets and equipment, marked by whether they match `craft`

export const getBatterySetEntries = (
  resources: FlightResources,
  chosen: EntryId | null,
  craft?: Craft,
): PickerEntry[] => {
  const compatibleTypes = rpaTypeOf(resources, craft)?.compatibleBatteryTypeIdList ?? [];
  const listed = resources.batterySets.map(({ id, name, status, batteries }) => {
    const first = batteries?.[0];
    const isCompatible = first !== undefined && compatibleTypes.includes(first.batteryTypeId);
    const item = {
      name,
      status,
      batteries,
      make: first?.batteryTypeMake,
      model: first?.batteryTypeModel,
      isCompatible,
    };
    return { id, name, item, associated: craft?.associatedBatterySetIdList?.includes(id) };
  });
  const unlisted = resources.unlistedBatterySets.map((set) => ({ ...set, item: { ...set, isCompatible: false } }));
  return [{ ...RECONCILE_LATER_ENTRY, priority: true }, ...listed, ...unlisted].map((entry) => ({
    ...entry,
    isSelected: entry.id === chosen,
  }));
};

/** Includes the flight's equipment that has left the mission. Otherwise "Done" would remove it unnoticed. */
export const getEquipmentEntries = (
  { equipment, equipmentList, unlistedEquipment }: FlightResources,
  chosen: EquipmentChoice,
  craft?: Craft,
): PickerEntry[] => [
  ...equipment.map(({ id, name, status, equipmentType }) => ({
    id,
    name,
    status,
    category: EQUIPMENT_CATEGORY_TO_STRING[equipmentType?.equipmentCategory],
    isSelected: chosen.equipmentIds.includes(id),
    associated: craft?.associatedEquipmentIdList?.includes(id),
  })),
  ...difference(
    chosen.equipmentIds,
    equipment.map(({ id }) => id),
  ).map((id) => ({ id, name: findEntry(equipmentList, id)?.name ?? 'Unknown', isSelected: true })),
  ...unlistedEquipment.map(({ id, name }) => ({ id, name, isSelected: chosen.unlistedEquipmentIds.includes(id) })),
];

// ---- labels of the rows; undefined if nothing is chosen

export const markUnlisted = (name: string) => `${name} (Unlisted)`;

const labelIn = (list: { id: EntryId; name: string }[], id: EntryId | null) => {
  const entry = findEntry(list, id);
  return entry && (isListed(id) ? entry.name : markUnlisted(entry.name));
};

export const getPilotLabel = (resources: FlightResources, id: EntryId | null) =>
  labelIn([...getPilotList(resources), ...getUnlistedPilotList(resources)], id);

export const getCraftLabel = (resources: FlightResources, id: EntryId | null) => {
  const craft = findCraft(resources, id);
  if (!craft) return labelIn(resources.unlistedRpas, id);
  return craft.id === 0 ? 'Not Listed' : (craft.nickname ?? '');
};

/** Battery sets are fetched separately from the mission, so the chosen one may be unknown for a while. */
export const getBatterySetLabel = ({ batterySets, unlistedBatterySets }: FlightResources, id: EntryId | null) =>
  id === null ? undefined : (labelIn([RECONCILE_LATER_ENTRY, ...batterySets, ...unlistedBatterySets], id) ?? 'Unknown');

export const getFirstValidEquipmentName = (resources: FlightResources, chosen: EquipmentChoice) => {
  const first = chosen.equipmentIds[0] ?? chosen.unlistedEquipmentIds[0];
  if (first === undefined) return undefined;
  const known = [...resources.equipment, ...resources.equipmentList, ...resources.unlistedEquipment];
  return findEntry(known, first)?.name ?? 'Unknown';
};

export const getEquipmentsQuantity = ({ equipmentIds, unlistedEquipmentIds }: EquipmentChoice) =>
  equipmentIds.length + unlistedEquipmentIds.length;
