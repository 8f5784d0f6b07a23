import { call, select } from 'typed-redux-saga';
import type { MissionId } from '@/features/missions/types';
import { getPendingInFieldMaintenanceActivities } from '../selectors';
import { doPostSingleInFieldMaintenance } from './doPostSingleInFieldMaintenance';

/** Sends the records that wait, of one mission or of all, one after the other. Never throws. */
export function* doUploadPendingInFieldMaintenance(missionId?: MissionId) {
  for (const record of yield* select(getPendingInFieldMaintenanceActivities))
    if (missionId === undefined || record.missionId === missionId)
      yield* call(doPostSingleInFieldMaintenance, record.requestTime);
}
