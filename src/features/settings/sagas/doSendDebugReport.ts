import { call, put, select } from 'typed-redux-saga';
import { uploadingStoreState } from '@/api/settings';
import { getNetworkConnected } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getRootState } from '@/store/rootState';
import { updateUploadingStatus } from '../actions';
import { UploadingStatus } from '../types';

export function* doSendDebugReport() {
  if (!(yield* select(getNetworkConnected))) {
    yield* put(updateUploadingStatus(UploadingStatus.DISCONNECTED));
    return;
  }
  try {
    const state = yield* select(getRootState);
    yield* put(updateUploadingStatus(UploadingStatus.UPLOADING));
    yield* call(uploadingStoreState, state, getSelectedOrg(state) ?? '', getAuthUser(state)?.email ?? '');
    yield* put(updateUploadingStatus(UploadingStatus.UPLOADED));
  } catch {
    yield* put(updateUploadingStatus(UploadingStatus.FAILED));
  }
}
