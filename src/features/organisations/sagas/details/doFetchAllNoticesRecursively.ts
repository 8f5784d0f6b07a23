import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { type NormalizedError, normalizeError, Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';
import { reconcileOrgLotams, upsertLotams } from '@/features/notices/actions';
import { mergeNoticesById, pruneNoticesToRun } from '@/features/notices/rules/noticeLists';
import { getAllLotams } from '@/features/notices/selectors';
import type { Lotam, Notice } from '@/features/notices/types';
import { updateOrgNotices } from '../../actions';
import { doFetchBatchNotices } from './doFetchBatchNotices';
import { getCachedOrgNotices } from './getCachedOrgNotices';

export const NOTICE_PAGE_SIZE = 10;
/** The limit for one organisation in one run. */
export const MAX_NOTICE_PAGES = 100;

/** The stored notices as they were when their page was requested or, before that, when the run began. */
type Known = Record<number, Lotam | undefined>;

function* storePage(orgId: number, notices: Notice[], known: Known) {
  const held = yield* select(getAllLotams);
  // Leave out notices that have changed in the store: a plan or an airspace check may have fetched a newer version.
  const newest = notices.filter(({ id }) => held[id] === known[id]);
  yield* put(upsertLotams(newest, orgId));
  const cached = yield* call(getCachedOrgNotices, orgId);
  yield* put(updateOrgNotices(orgId, mergeNoticesById(cached, notices)));
}

/**
 * Deletes stored notices that the organisation no longer has. `notices` is its complete list, except for those that
 * were fetched elsewhere during the run.
 */
function* storeEnd(orgId: number, notices: Notice[], known: Known) {
  const cached = yield* call(getCachedOrgNotices, orgId);
  const ids = notices.map(({ id }) => id);
  const kept = pruneNoticesToRun(cached, ids);
  if (kept.length < cached.length) yield* put(updateOrgNotices(orgId, kept));
  const held = Object.values(yield* select(getAllLotams));
  const newer = held.filter((lotam) => lotam._orgId === orgId && lotam !== known[lotam.id]);
  yield* put(reconcileOrgLotams([...notices, ...newer], orgId));
}

/** Notices are stored each time their number has grown by this factor, as the device then writes all of them again. */
const GROWTH_BETWEEN_STORES = 4;

/** Fetches an organisation's notices page by page. If a page fails, the earlier ones are kept. */
export function* doFetchAllNoticesRecursively(orgId: number): SagaGenerator<NormalizedError | undefined> {
  const notices: Notice[] = [];
  let stored = 0;
  const known: Known = { ...(yield* select(getAllLotams)) };
  function* storeArrived() {
    if (stored < notices.length) yield* call(storePage, orgId, notices.slice(stored), known);
    stored = notices.length;
  }
  try {
    const headers = yield* call(getRequestHeaders);
    let fetched = 0;
    let remaining = 0;
    let hasShifted = false;
    for (let page = 0; page < MAX_NOTICE_PAGES; page++) {
      const held = yield* select(getAllLotams);
      const batch = yield* call(doFetchBatchNotices, headers, orgId, page, NOTICE_PAGE_SIZE);
      if (!batch) {
        yield* storeArrived();
        return normalizeError(`Fetch org notices failed on page ${page}`);
      }
      notices.push(...batch.notices);
      for (const { id } of batch.notices) known[id] = held[id];
      // If a notice has expired since the last page, the others have moved up and one was missed.
      hasShifted ||= page > 0 && batch.count !== fetched + remaining;
      fetched += batch.results;
      remaining = batch.count - fetched;
      if (remaining <= 0 || notices.length >= GROWTH_BETWEEN_STORES * stored) yield* storeArrived();
      if (remaining <= 0) {
        if (!hasShifted) yield* call(storeEnd, orgId, notices, known);
        return undefined;
      }
    }
    yield* storeArrived();
    const state = `org ${orgId} still reports ${remaining} notices after ${MAX_NOTICE_PAGES} pages`;
    yield* call(logMessage, `doFetchAllNoticesRecursively: ${state} — stopping`, Severity.Warning);
    return undefined;
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doFetchAllNoticesRecursively');
    return normalizeError(failure);
  }
}
