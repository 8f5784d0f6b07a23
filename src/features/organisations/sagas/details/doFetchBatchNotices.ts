import { call, type SagaGenerator } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { fetchNotices } from '@/api/notices';
import { convertQueryFailure } from '@/api/queryFailure';
import { logException } from '@/core/logging';
import { Audience, type Notice } from '@/features/notices/types';
import { callServer } from '@/store/sagas/callServer';

type Batch = {
  /** The page's notices for flight operations. */
  notices: Notice[];
  /** The number of all notices on the page. */
  results: number;
  /** The number of all notices of the organisation. */
  count: number;
};

/** Fetches one page of an organisation's notices. Returns undefined if that fails. */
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
