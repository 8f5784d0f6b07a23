import { isPlainObject } from 'es-toolkit';
import { KEY_LABELS } from '@/core/constants/equipment';
import { getBatterySetServiceabilityStatus, getCraftServiceabilityStatus } from './serviceability';

type Group = { id: number; name: string };

export const renderKeyLabel = (key: string): string => KEY_LABELS[key] ?? key;

const workgroupNames = (ids: unknown, groups: readonly Group[]): string => {
  if (ids === undefined || ids === null || (Array.isArray(ids) && ids.length === 0)) return 'No Workgroup';
  if (!Array.isArray(ids)) return '';
  return ids.map((id) => groups.find((group) => group.id === id)?.name).join(', ');
};

/** The text that is shown for a field of an RPA, a battery set or a piece of equipment. */
export const renderValueLabel = (key: string, value: unknown, groups: readonly Group[] = []): unknown => {
  if (key === 'rpaStatus') return getCraftServiceabilityStatus(value);
  if (key === 'workgroupIdList') return workgroupNames(value, groups);
  if (key === 'batteryStatus') return getBatterySetServiceabilityStatus(value);
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  if (value === null || isPlainObject(value) || (typeof value === 'string' && !value.trim())) return 'N/A';
  return value;
};
