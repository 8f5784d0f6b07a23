import { delay, retry, select } from 'typed-redux-saga';
import { getDeviceUniqueId } from '@/features/device/selectors';
import type { uploadMissionDone } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { hasOtherDevices } from '@/features/missions/rules/primaryDevice';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { takeServerCopy } from '../merge/takeServerCopy';

/** Milliseconds in which a post that is already on its way usually arrives. */
const PAUSE = 10_000;
const ATTEMPTS = 3;

/**
 * Fetches a mission again after its post if several devices have had it: another device's late post may have replaced
 * the flights. If that device changes its own flight some minutes later, this looks like a correction by the office.
 */
export function* fetchAfterPost({ payload: { displayableMission } }: ReturnType<typeof uploadMissionDone>) {
  const { id } = displayableMission;
  if (!isServerId(id) || !hasOtherDevices(displayableMission, (yield* select(getDeviceUniqueId)) ?? '')) return;
  yield* delay(PAUSE);
  if (yield* select(getMissionResultById, id)) yield* retry(ATTEMPTS, PAUSE, takeServerCopy, id);
}
