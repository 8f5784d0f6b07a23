import { call } from 'typed-redux-saga';
import type { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { startRegisterMissionPrimaryDevice } from './startRegisterMissionPrimaryDevice';

export function* doRegisterMissionPrimaryDevice({ payload }: ReturnType<typeof registerMissionPrimaryDevice>) {
  yield* call(startRegisterMissionPrimaryDevice, payload.missionId);
}
