import { groupBy, sortBy, uniqBy } from 'es-toolkit';
import { entriesOf } from '@/core/general';
import { type InFieldMaintenance, type MaintenanceLog, type MaintenanceLogTask, ResourceCategory } from '../types';
import { findLogOf } from './logs';
import type { RpaSchematic } from './schematic';

/** A log of the server or a record that waits, as the crew reads it. */
export type MaintenanceEntry = {
  safeToUse: boolean;
  requestTime: string;
  rows: { componentId: number; name: string; taskNames: string[] }[];
  notes: string[];
};

/** `taskName` is absent for a note alone, and empty for a task type that is no longer known. */
type Task = { componentId?: number; name: string; taskName?: string; notes: string };

const nameOf = (component?: MaintenanceLogTask['component']) =>
  `${component?.componentType?.name ?? ''}${component?.designation ?? ''}`;

/** What has no component stands in one row without a name, before the others. */
const NO_COMPONENT = -1;

const summarise = (tasks: Task[]): Pick<MaintenanceEntry, 'rows' | 'notes'> => {
  const done = tasks.filter(({ taskName }) => taskName !== undefined);
  const rows = Object.entries(groupBy(done, ({ componentId }) => componentId ?? NO_COMPONENT)).map(([id, group]) => ({
    componentId: Number(id),
    name: group[0]?.name ?? '',
    taskNames: group.map(({ taskName }) => taskName ?? ''),
  }));
  // Each task of a component repeats its note.
  const firsts = uniqBy(tasks, ({ componentId, notes }) => componentId ?? notes);
  return { rows: sortBy(rows, ['componentId']), notes: firsts.flatMap(({ notes }) => notes || []) };
};

const fromLog = ({ safeToUse, requestTime, activities }: MaintenanceLog): MaintenanceEntry => {
  const tasks = entriesOf(activities?.[0]?.tasks).map(({ component, taskType, notes }) => ({
    componentId: component?.id,
    name: nameOf(component),
    taskName: taskType?.name,
    notes,
  }));
  return { safeToUse, requestTime, ...summarise(tasks) };
};

const fromRecord = (record: InFieldMaintenance, { components, taskTypes }: RpaSchematic): MaintenanceEntry => {
  const { safeToUse, requestTime } = record;
  const tasks = record.tasks.map(({ componentId, taskTypeId, notes }) => ({
    componentId,
    name: nameOf(components.find(({ id }) => id === componentId)),
    taskName: taskTypeId === null ? undefined : (taskTypes.find(({ id }) => id === taskTypeId)?.name ?? ''),
    notes,
  }));
  return { safeToUse, requestTime, ...summarise(tasks) };
};

/** Of one RPA. A record whose reply was lost still waits when a refresh brings its log, and is listed once. */
export const listMaintenanceEntries = (
  rpaId: number,
  logs: MaintenanceLog[] | undefined,
  waiting: InFieldMaintenance[],
  schematic: RpaSchematic,
): MaintenanceEntry[] => [
  ...entriesOf(logs)
    .filter(({ resourceCategory, resourceId }) => resourceCategory === ResourceCategory.CRAFT && resourceId === rpaId)
    .map(fromLog),
  ...waiting
    .filter((record) => record.resourceId === rpaId && !findLogOf(logs, record))
    .map((record) => fromRecord(record, schematic)),
];
