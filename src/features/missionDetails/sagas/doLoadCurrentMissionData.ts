import { put, select } from 'typed-redux-saga';
import { fetchAuthorityAttachment } from '@/features/attachments/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { isBeingFetched } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { getDocumentationQuestion } from '@/features/documentation/selectors';
import { getPullRefreshStatus } from '@/features/missions/selectors/list';
import { getIsAutoSync } from '@/features/settings/selectors';
import type { loadCurrentMissionData } from '../actions/screen';

export function* doLoadCurrentMissionData({ payload: { missionId } }: ReturnType<typeof loadCurrentMissionData>) {
  if (!(yield* select(getNetworkConnected))) return;
  yield* put(fetchAuthorityAttachment(missionId));
  const maySync = (yield* select(getIsAutoSync)) || (yield* select(getPullRefreshStatus));
  // The documentation may already have been requested when the mission was opened.
  const isAsked = isBeingFetched(missionId, yield* select(getDocumentationQuestion, missionId));
  if (maySync && !isAsked) yield* put(fetchServerDocumentation(missionId));
}
