import { isNotNil } from 'es-toolkit';
import { call, type SagaGenerator } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { fetchNotices } from '@/api/notices';
import { convertQueryFailure } from '@/api/queryFailure';
import { logException } from '@/core/logging';
import { callServer } from '@/store/sagas/callServer';
import type { Notice, NoticeCriteria } from '../types';

const PAGE_SIZE = 50;

/** The first page, unfiltered; null after a failure. A caller that is cancelled takes the request with it. */
export function* doCallNoticeApi(criteria: NoticeCriteria): SagaGenerator<Notice[] | null | undefined> {
  try {
    const headers = yield* call(getRequestHeaders);
    const found = yield* callServer(() => fetchNotices(criteria, headers, 0, PAGE_SIZE), {
      late: 'Fetch notices timeout',
    });
    return found?.results?.filter(isNotNil);
  } catch (failure) {
    if (!(failure instanceof Error && failure.name === 'AbortError'))
      yield* call(logException, convertQueryFailure(failure), 'SAGA:doCallNoticeApi');
    return null;
  }
}
