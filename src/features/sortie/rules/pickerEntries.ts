import { omit, partition } from 'es-toolkit';
import { OMITTED_BATTERY_KEYS, OMITTED_RPA_KEYS } from '@/core/constants/equipment';
import { appColors } from '@/core/palette';
import { compareLowerCased } from '@/core/sorting';
import { getCraftServiceabilityStatus, isUnserviceableCraft } from '@/features/maintenance/rules/serviceability';
import { ResourceStatus } from '@/features/maintenance/types';
import type { BatterySet } from '@/features/planMission/types';
import { isConfigBatterySet, isConfigEquipment, isConfigRPA } from './flightRecordStep';

/** A number for a record of the organisation, a text for an entry typed in on the device. */
export type EntryId = number | string;

/** The record behind an entry; its other fields are shown as details. */
type PickerItem = {
  name?: string;
  status?: string;
  make?: string;
  model?: string;
  serialNumbers?: readonly (string | null | undefined)[];
  batteries?: BatterySet['batteries'];
  isCompatible?: boolean;
  excluded?: boolean;
};

export type PickerEntry = {
  id: EntryId;
  name?: string | null;
  isSelected?: boolean;
  status?: string;
  item?: PickerItem;
  /** A battery set with priority is listed first. */
  priority?: boolean;
  /** The organisation has associated it with the RPA that is chosen for the flight. */
  associated?: boolean;
  category?: string;
  /** The mission's workgroup. Only the value of the first entry is used. */
  selectedWorkgroupId?: number | null;
  workgroupIdList?: readonly number[];
  /** The entry has no details to show. */
  excluded?: boolean;
};

export type Signoffs = Parameters<typeof isUnserviceableCraft>[0];
type Workgroup = { id: number; name: string };

// ---- search

export const containsText = (texts: readonly (string | null | undefined)[], search: string) =>
  texts.some((text) => (text ?? '').toUpperCase().includes(search.toUpperCase()));

const detailTexts = ({ batteries, make, model, serialNumbers }: PickerItem = {}) => {
  if (!batteries) return [make, model, serialNumbers?.join('')];
  const [first] = batteries;
  return [first?.batteryTypeMake, first?.batteryTypeModel, first?.manufacturerSerialNumber];
};

const byName = (entries: PickerEntry[]) => [...entries].sort((a, b) => compareLowerCased(a.name, b.name));

/** Selected entries are always included. */
export const searchEntries = (entries: PickerEntry[], search: string, inDetails: boolean) =>
  byName(
    entries.filter(
      ({ name, item, isSelected }) =>
        isSelected || containsText([name, ...(inDetails ? detailTexts(item) : [])], search),
    ),
  );

// ---- groups

export type EntryGroup = { heading?: string; data: PickerEntry[] };

const batteryGroups = (entries: PickerEntry[]): EntryGroup[] => {
  const [top, rest] = partition(entries, ({ priority }) => Boolean(priority));
  const [associated, others] = partition(rest, (entry) => Boolean(entry.associated));
  const [compatible, incompatible] = partition(others, ({ item }) => Boolean(item?.isCompatible));
  return [
    { data: top },
    { heading: 'Associated Batteries', data: associated },
    { heading: 'Compatible Batteries', data: compatible },
    { heading: 'Other Batteries', data: incompatible },
  ];
};

const equipmentGroups = (entries: PickerEntry[]): EntryGroup[] => {
  const [associated, others] = partition(entries, (entry) => Boolean(entry.associated));
  return [
    { heading: 'Associated Equipment', data: byName(associated) },
    { heading: associated.length > 0 ? 'Other Equipment' : 'Results', data: others },
  ];
};

/** Lists the members of the mission's workgroup first. `workgroups` is empty for an organisation that uses none. */
export const groupByWorkgroup = (
  entries: PickerEntry[],
  dataList: PickerEntry[],
  workgroups: readonly Workgroup[],
): EntryGroup[] => {
  if (workgroups.length === 0 || !dataList.some((entry) => entry.selectedWorkgroupId)) return [{ data: entries }];
  const workgroup = workgroups.find(({ id }) => id === dataList[0]?.selectedWorkgroupId);
  const isMember = ({ workgroupIdList }: PickerEntry) => Boolean(workgroup && workgroupIdList?.includes(workgroup.id));
  const [members, others] = partition(byName(entries), isMember);
  return [
    { heading: workgroup?.name ?? 'Selected Workgroup', data: members },
    { heading: 'Other Workgroups', data: others },
  ];
};

/** Divides the entries in `shown` into groups. Empty groups are left out. */
export const groupEntries = (
  kind: string,
  shown: PickerEntry[],
  dataList: PickerEntry[],
  workgroups: readonly Workgroup[],
): EntryGroup[] => {
  const groups = () => {
    if (isConfigBatterySet(kind)) return batteryGroups(shown);
    if (isConfigEquipment(kind)) return equipmentGroups(shown);
    return groupByWorkgroup(shown, dataList, isConfigRPA(kind) ? workgroups : []);
  };
  return groups().filter(({ data }) => data.length > 0);
};

// ---- one row

const { rtfColor, underMaintenanceYellow, unserviceableRed, documentation } = appColors;

const STATUS_COLOURS: Record<string, string> = {
  [ResourceStatus.SERVICEABLE]: rtfColor,
  [ResourceStatus.UNDER_MAINTENANCE]: underMaintenanceYellow,
  [ResourceStatus.UNSERVICEABLE]: unserviceableRed,
  [ResourceStatus.RETIRED]: unserviceableRed,
};

/** If the crew has signed an RPA off as unserviceable, that counts more than the status in its record. */
const statusOf = (kind: string, { id, status, item }: PickerEntry, signoffs?: Signoffs) => {
  if (isConfigBatterySet(kind)) return item?.status ?? '';
  return isConfigRPA(kind) && isUnserviceableCraft(signoffs, id) ? ResourceStatus.UNSERVICEABLE : (status ?? '');
};

export const getIndicatorStatusColor = (kind: string, entry: PickerEntry, signoffs?: Signoffs): string => {
  const grey = documentation.defaultControlIconBGColor;
  const colour = STATUS_COLOURS[statusOf(kind, entry, signoffs)];
  if (isConfigBatterySet(kind))
    return entry.priority
      ? documentation.defaultControlIconColor
      : (colour ?? (entry.item?.isCompatible ? rtfColor : grey));
  return isConfigRPA(kind) || isConfigEquipment(kind) ? (colour ?? grey) : rtfColor;
};

/** The status that the disc's colour stands for, in words; undefined if it is not known. */
export const getStatusLabel = (kind: string, entry: PickerEntry, signoffs?: Signoffs): string | undefined => {
  const status = statusOf(kind, entry, signoffs);
  return status in STATUS_COLOURS ? getCraftServiceabilityStatus(status) : undefined;
};

/** The status and colour of the first selected entry that should not fly. */
export const getWarning = (kind: string, entries: PickerEntry[], signoffs?: Signoffs) => {
  const warnings = entries
    .filter(({ isSelected }) => isSelected)
    .map((entry) => ({
      status: getStatusLabel(kind, entry, signoffs),
      color: getIndicatorStatusColor(kind, entry, signoffs),
    }));
  return warnings.find(({ status }) => status && status !== getCraftServiceabilityStatus(ResourceStatus.SERVICEABLE));
};

export const hasDetails = (kind: string, entry: PickerEntry) =>
  (isConfigRPA(kind) || isConfigBatterySet(kind)) && !entry.excluded && !entry.item?.excluded;

/** The fields of an RPA or a battery set in the order in which they are shown. */
export const getEntryDetails = (
  kind: string,
  entry: PickerEntry,
  workgroups: readonly Workgroup[],
  signoffs?: Signoffs,
) => {
  const record: PickerItem = entry.item ?? { ...entry, name: entry.name ?? '' };
  const { name = '', status, make, model } = record;
  const without = (fields: Record<string, unknown>, keys: readonly string[]) => omit(fields, keys);
  if (isConfigRPA(kind)) {
    const rpaStatus = isUnserviceableCraft(signoffs, entry.id) ? ResourceStatus.UNSERVICEABLE : status;
    return { name, rpaStatus, make, model, group: workgroups, ...without(record, OMITTED_RPA_KEYS) };
  }
  const overlaid = { ...record.batteries?.[0], ...record };
  return {
    name,
    batteryStatus: status,
    batteryTypeMake: make ?? overlaid.batteryTypeMake,
    batteryTypeModel: model ?? overlaid.batteryTypeModel,
    ...without(overlaid, OMITTED_BATTERY_KEYS),
  };
};
