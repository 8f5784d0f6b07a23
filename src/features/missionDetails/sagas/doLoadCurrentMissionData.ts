import { delay, put, select } from 'typed-redux-saga';
import { LOADING_DELAY } from '@/core/constants/requests';
import { startServerDocumentationLoading, stopServerDocumentationLoading } from '@/features/asyncState/actions';
import { fetchAuthorityAttachment } from '@/features/attachments/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { getPullRefreshStatus } from '@/features/missions/selectors/list';
import { getIsAutoSync } from '@/features/settings/selectors';
import type { loadCurrentMissionData } from '../actions/screen';

export function* doLoadCurrentMissionData({ payload: { missionId } }: ReturnType<typeof loadCurrentMissionData>) {
  yield* put(startServerDocumentationLoading());
  const isOnline = yield* select(getNetworkConnected);
  const maySync = (yield* select(getIsAutoSync)) || (yield* select(getPullRefreshStatus));
  if (isOnline) yield* put(fetchAuthorityAttachment(missionId));
  if (isOnline && maySync) {
    // The download clears the flag.
    yield* put(fetchServerDocumentation(missionId));
    return;
  }
  yield* delay(LOADING_DELAY);
  yield* put(stopServerDocumentationLoading());
}
