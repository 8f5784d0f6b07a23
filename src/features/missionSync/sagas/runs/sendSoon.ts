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

/** Milliseconds. What the crew saves in a row goes in one post. */
const PAUSE = 2000;

/** Where a photo may still be taken anew: the server would keep the first one. */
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
 * Sends what the crew has saved of a begun mission, as an answer or a photo, without waiting for its next step: until then the
 * office and whoever takes the mission over would lack it. Nobody waits for it. An observer's copy may not know that the
 * mission has begun, so files go before that too.
 */
export function* sendSoon(missionId: MissionId) {
  yield* spawn(() => runOnce(`saved work of ${missionId}`, () => call(send, missionId)));
}

export function* doSendSavedWork({ payload }: { payload: { missionId: MissionId } }) {
  yield* call(sendSoon, payload.missionId);
}

/** The landing that a marked copy has left to the server's. */
export function* doSendLanding({ payload: { mission } }: ReturnType<typeof insertMission>) {
  if ((yield* select(getMissionResultById, mission.id))?.dirty) yield* call(sendSoon, mission.id);
}
