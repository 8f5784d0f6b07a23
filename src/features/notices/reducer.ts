import type { UnknownAction } from '@reduxjs/toolkit';
import { keyBy } from 'es-toolkit';
import { isSame } from '@/core/isSame';
import { logoutUser, userChanged } from '@/features/login/actions';
import { sliceReducer } from '@/features/missions/reducer/slice';
import { reconcileOrgLotams, upsertLotams } from './actions';
import { initialLotamStoreState, type Lotam, type LotamStoreState, type Notice } from './types';

type Lotams = LotamStoreState['notices'];

/**
 * Adds an organisation's notices to `kept`. Unchanged notices stay the same objects, so that nothing is drawn again.
 */
const store = (held: Lotams, kept: Lotam[], notices: Notice[], orgId: number): Partial<LotamStoreState> => {
  const next: Lotams = keyBy(kept, ({ id }) => id);
  for (const notice of notices) {
    const lotam = { ...notice, _orgId: orgId };
    const old = held[notice.id];
    next[notice.id] = old && isSame(old, lotam) ? old : lotam;
  }
  return { notices: isSame(held, next) ? held : next, lastFetchedAt: new Date().toISOString() };
};

const reduce = sliceReducer<LotamStoreState>((on) => {
  on([upsertLotams], ({ notices: held }, { notices, orgId }) =>
    notices?.length ? store(held, Object.values(held), notices, orgId) : {},
  );
  on([reconcileOrgLotams], ({ notices: held }, { notices = [], orgId }) => {
    const others = Object.values(held).filter(({ _orgId }) => _orgId !== orgId);
    return store(held, others, notices, orgId);
  });
});

export const lotamStoreReducer = (
  state: LotamStoreState = initialLotamStoreState,
  action: UnknownAction,
): LotamStoreState =>
  logoutUser.match(action) || userChanged.match(action) ? initialLotamStoreState : reduce(state, action);
