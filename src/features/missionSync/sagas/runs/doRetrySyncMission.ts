import { call } from 'typed-redux-saga';
import type { retrySyncMission } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { syncAndReport } from './syncAndReport';

export function* doRetrySyncMission({ payload: { missionId } }: ReturnType<typeof retrySyncMission>) {
  if (isServerId(missionId)) yield* call(syncAndReport, missionId);
}
