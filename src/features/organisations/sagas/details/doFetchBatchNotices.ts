import { call, type SagaGenerator } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { fetchNotices } from '@/api/notices';
import { convertQueryFailure } from '@/api/queryFailure';
import { logException } from '@/core/logging';
import { Audience, type Notice } from '@/features/notices/types';
import { callServer } from '@/store/sagas/callServer';

type Batch = {
  /** Those for flight operations. */
  notices: Notice[];
  /** All that the page held. */
  results: number;
  /** All that the organisation has. */
  count: number;
};

/** One page of an organisation's notices, or nothing when it could not be had. */
export function* doFetchBatchNotices(
  headers: RequestHeaders,
  organisationId: number,
  page: number,
  pageSize: number,
): SagaGenerator<Batch | undefined> {
  try {
    const found = yield* callServer(() => fetchNotices({ organisationId }, headers, page, pageSize), {
      late: 'Fetch org notices timeout',
    });
    if (!found) return undefined;
    const results = found.results ?? [];
    return {
      notices: results.filter(({ audience }) => audience === Audience.FLIGHT_OPERATIONS),
      results: results.length,
      count: found.count ?? 0,
    };
  } catch (failure) {
    yield* call(logException, convertQueryFailure(failure), 'SAGA:doFetchBatchNotices');
    return undefined;
  }
}
