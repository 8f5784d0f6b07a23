import { xor } from 'es-toolkit';
import type { CurrentMaintenanceTask, InFieldMaintenanceTask } from '../types';

export const updateTaskTypeId = (chosen: number[] | null, id: number): number[] => xor(chosen ?? [], [id]);

export const isTaskSelected = (entry: CurrentMaintenanceTask | undefined, taskTypeId: number) =>
  Boolean(entry?.taskTypeId?.includes(taskTypeId));

export const isFilled = (entry?: CurrentMaintenanceTask) => Boolean(entry?.notes || entry?.taskTypeId?.length);

/** One task for each chosen task type, all with the component's note; a note alone is a task without a type. */
export const toRecordedTasks = (entries: CurrentMaintenanceTask[]): InFieldMaintenanceTask[] =>
  entries
    .filter(isFilled)
    .flatMap(({ componentId, notes, taskTypeId: chosen }) =>
      (chosen?.length ? chosen : [null]).map((taskTypeId) => ({ componentId, notes, taskTypeId })),
    );
