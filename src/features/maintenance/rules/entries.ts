import { groupBy, sortBy, uniqBy } from 'es-toolkit';
import { entriesOf } from '@/core/general';
import { type InFieldMaintenance, type MaintenanceLog, type MaintenanceLogTask, ResourceCategory } from '../types';
import { findLogOf } from './logs';
import type { RpaSchematic } from './schematic';

/** A maintenance log from the server or an unsent record, in the form that is shown to the crew. */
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

/** The key for tasks without a component. They share one row without a name, which comes first. */
const NO_COMPONENT = -1;

const summarise = (tasks: Task[]): Pick<MaintenanceEntry, 'rows' | 'notes'> => {
  const done = tasks.filter(({ taskName }) => taskName !== undefined);
  const rows = Object.entries(groupBy(done, ({ componentId }) => componentId ?? NO_COMPONENT)).map(([id, group]) => ({
    componentId: Number(id),
    name: group[0]?.name ?? '',
    taskNames: group.map(({ taskName }) => taskName ?? ''),
  }));
  // All tasks of a component have the same note, so show it only once.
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

/**
 * The maintenance of one RPA. If the reply to a record was lost, the server's list may already contain its log while
 * the record still waits. Then it is shown only once.
 */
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
