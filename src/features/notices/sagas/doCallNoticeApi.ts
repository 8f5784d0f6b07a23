import { isNotNil } from 'es-toolkit';
import { call, type SagaGenerator } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { fetchNotices } from '@/api/notices';
import { convertQueryFailure } from '@/api/queryFailure';
import { logException } from '@/core/logging';
import { callServer } from '@/store/sagas/callServer';
import type { Notice, NoticeCriteria } from '../types';

const PAGE_SIZE = 50;

/**
 * Fetches all notices that match the criteria; null after a failure. `limit` is the time limit for each page. If the
 * caller is cancelled, so is the request.
 */
export function* doCallNoticeApi(criteria: NoticeCriteria, limit?: number): SagaGenerator<Notice[] | null> {
  try {
    const headers = yield* call(getRequestHeaders);
    const notices: Notice[] = [];
    for (let page = 0, fetched = 0; ; page++) {
      const found = yield* callServer(() => fetchNotices(criteria, headers, page, PAGE_SIZE), {
        limit,
        late: 'Fetch notices timeout',
      });
      if (!found?.results) return null;
      notices.push(...found.results.filter(isNotNil));
      fetched += found.results.length;
      if (found.results.length === 0 || fetched >= found.count) return notices;
    }
  } catch (failure) {
    if (!(failure instanceof Error && failure.name === 'AbortError'))
      yield* call(logException, convertQueryFailure(failure), 'SAGA:doCallNoticeApi');
    return null;
  }
}
