import { call, select } from 'typed-redux-saga';
import { isServerId } from '@/features/missions/rules/ids';
import { getCurrentMissionResult } from '@/features/missions/selectors/currentResult';
import { syncAndReport } from './syncAndReport';

/** Syncs the mission on the screen, if the server knows it. */
export function* syncRunningMission() {
  const result = yield* select(getCurrentMissionResult);
  if (result && isServerId(result.id)) yield* call(syncAndReport, result.id);
}
