import { call } from 'typed-redux-saga';
import type { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { startRegisterMissionPrimaryDevice } from './startRegisterMissionPrimaryDevice';

/** The mission's screen does not wait for the reply: without a claim it would ask for a takeover from nobody. */
export function* doRegisterMissionPrimaryDevice({ payload }: ReturnType<typeof registerMissionPrimaryDevice>) {
  yield* call(startRegisterMissionPrimaryDevice, payload.missionId, { countsAtOnce: true });
}
