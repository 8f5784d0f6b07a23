import { call } from 'typed-redux-saga';
import type { sendMissionMessage } from '@/features/missions/actions/sync';
import { doUploadSingleMessage } from './doUploadSingleMessage';

export function* doSendMissionMessage({ payload }: ReturnType<typeof sendMissionMessage>) {
  yield* call(doUploadSingleMessage, payload.missionId, payload);
}
