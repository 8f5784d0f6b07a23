import { put, select } from 'typed-redux-saga';
import { getPresentId } from '@/features/missions/selectors/results';
import { addInFieldMaintenance, type storeInFieldMaintenance } from '../actions';
import { toRecordedTasks } from '../rules/tasks';
import { getCurrentInFieldMaintenance, getInFieldMaintenanceActivities } from '../selectors';
import type { InFieldMaintenance } from '../types';

/** A time that no other record has, even if the device's clock was set back. It identifies the record. */
const unusedTime = (records: InFieldMaintenance[], now: number): string => {
  const time = new Date(now).toISOString();
  return records.some(({ requestTime }) => requestTime === time) ? unusedTime(records, now + 1) : time;
};

export function* doStoreInFieldMaintenance({ payload }: ReturnType<typeof storeInFieldMaintenance>) {
  const missionId = yield* select(getPresentId, payload.missionId);
  const activity = yield* select(getCurrentInFieldMaintenance);
  if (activity?.missionId !== missionId || !activity.resourceId || !activity.resourceCategory) return;
  yield* put(
    addInFieldMaintenance({
      missionId,
      dirty: true,
      reasonForRequest: 'In Field Maintenance',
      requestTime: unusedTime(yield* select(getInFieldMaintenanceActivities), Date.now()),
      resourceCategory: activity.resourceCategory,
      resourceId: activity.resourceId,
      safeToUse: payload.serviceable,
      tasks: toRecordedTasks(activity.tasks),
    }),
  );
}
