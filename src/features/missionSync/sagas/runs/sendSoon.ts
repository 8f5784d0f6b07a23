import { call, delay, put, select, spawn } from 'typed-redux-saga';
import { startPendingUploads } from '@/features/attachments/sagas/startPendingUploads';
import { getNetworkConnected } from '@/features/device/selectors';
import type { insertMission } from '@/features/missions/actions/copies';
import { postMissionData } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { isPastDraft, isPastReadyToFly } from '@/features/missions/rules/status';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { getIsAutoSync } from '@/features/settings/selectors';
import { getCurrentRoute } from '@/navigation/service/navigation';
import { runOnce } from '@/store/sagas/runOnce';
import { userWorker } from '@/store/sagas/userWorker';

/** Milliseconds to wait, so that several forms saved in a row go out in one post. */
const PAUSE = 2000;

/** Whether a required photo may still be taken again: the server would keep the first one. */
const isPhotographing = () => getCurrentRoute()?.name === 'requiredAttachment';

const send = userWorker({
  *sendSoon(missionId: MissionId) {
    do yield* delay(PAUSE);
    while (isPhotographing());
    const result = yield* select(getMissionResultById, missionId);
    if (!result || result.forBackup || !isServerId(result.id) || !isPastDraft(result.status)) return;
    if (!(yield* select(getIsAutoSync)) || !(yield* select(getNetworkConnected))) return;
    if (result.dirty && isPastReadyToFly(result.status)) yield* put(postMissionData(result.id));
    yield* call(startPendingUploads, result.id);
  },
});

/**
 * Sends answers and photos soon after they were saved, and not only with the crew's next step, so that the office and
 * other devices get them. Files go even before the mission has begun: an observer's device may not know that it has.
 */
export function* sendSoon(missionId: MissionId) {
  yield* spawn(() => runOnce(`saved work of ${missionId}`, () => call(send, missionId)));
}

export function* doSendSavedWork({ payload }: { payload: { missionId: MissionId } }) {
  yield* call(sendSoon, payload.missionId);
}

/** Sends a landing that was kept when a marked copy was removed, and that has been added to the new working copy. */
export function* doSendLanding({ payload: { mission } }: ReturnType<typeof insertMission>) {
  if ((yield* select(getMissionResultById, mission.id))?.dirty) yield* call(sendSoon, mission.id);
}
