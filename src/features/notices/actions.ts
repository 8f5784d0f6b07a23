import { createAction } from '@reduxjs/toolkit';
import type { Notice } from './types';

export const upsertLotams = createAction('lotamStore/upsert', (notices: Notice[] | undefined, orgId: number) => ({
  payload: { notices, orgId },
}));

/** Replaces the organisation's stored notices, so `notices` has to be the complete list. */
export const reconcileOrgLotams = createAction(
  'lotamStore/reconcileOrg',
  (notices: Notice[] | undefined, orgId: number) => ({ payload: { notices, orgId } }),
);

export const LotamStoreActions = {
  UPSERT_LOTAMS: upsertLotams.type,
  RECONCILE_ORG_LOTAMS: reconcileOrgLotams.type,
} as const;
