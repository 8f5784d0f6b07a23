import { call } from 'typed-redux-saga';
import { keyValue } from '@/platform/keyValue';
import type { setNoticeLayerForcedMode } from '../actions';

const KEY = '@aerowynd/noticeLayerForcedMode';

export function* onSetForcedMode({ payload: { forcedMode } }: ReturnType<typeof setNoticeLayerForcedMode>) {
  yield* call(() => (forcedMode ? keyValue.set(KEY, forcedMode) : keyValue.remove(KEY)).catch(() => {}));
}
