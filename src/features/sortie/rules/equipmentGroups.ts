import { CategoryListType, EQUIPMENT_CATEGORY_TO_STRING } from '@/features/missionWorkflow/rules/constants';
import type { EquipmentCategory } from '@/features/planMission/types';
import { type EquipmentChoice, type FlightResources, findEntry } from './choices';
import type { EntryId } from './pickerEntries';

export type EquipmentGroup = (typeof CategoryListType)[number];

/** A group's button is highlighted while its `main` category is shown. */
export const EQUIPMENT_GROUPS: Record<EquipmentGroup, { categories: EquipmentCategory[]; main: EquipmentCategory }> = {
  Payload: { categories: ['PAYLOAD'], main: 'PAYLOAD' },
  'RP Station': { categories: ['CONTROLLER', 'CONTROL_ACCESSORIES', 'MONITOR'], main: 'CONTROLLER' },
  'Payload Operations': { categories: ['BASE_STATION', 'OTHER'], main: 'OTHER' },
};

export const EQUIPMENT_CATEGORIES = CategoryListType.flatMap((group) => EQUIPMENT_GROUPS[group].categories);

export type EquipmentItem = { id: EntryId; name: string; category: string | null };

export const getCategoryName = (category: string | null): string =>
  EQUIPMENT_CATEGORY_TO_STRING[category as EquipmentCategory] ?? 'Uncategorized';

/** The mission's own equipment, then the unlisted equipment. Only the latter may have no category. */
export const getEquipmentItems = ({ equipment, unlistedEquipment }: FlightResources): EquipmentItem[] => [
  ...equipment.flatMap(({ id, name, equipmentType }) =>
    equipmentType?.equipmentCategory ? [{ id, name, category: equipmentType.equipmentCategory }] : [],
  ),
  ...unlistedEquipment.map(({ id, name, category = null }) => ({ id, name, category })),
];

/**
 * The flight's equipment in one group, in the order in which it was chosen. Without a category it counts as "Other".
 */
export const sortEquipmentsByCategory = (
  resources: FlightResources,
  flight: EquipmentChoice,
  group: EquipmentGroup,
) => {
  const items = getEquipmentItems(resources);
  return [...flight.equipmentIds, ...flight.unlistedEquipmentIds]
    .flatMap((id) => findEntry(items, id) ?? [])
    .filter(({ category }) => EQUIPMENT_GROUPS[group].categories.some((own) => own === (category ?? 'OTHER')));
};
