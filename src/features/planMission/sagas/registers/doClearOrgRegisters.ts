import { put, select } from 'typed-redux-saga';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { clearOrgRegisterStatuses } from '../../actions/registers';

export function* doClearOrgRegisters() {
  const orgId = yield* select(getSelectedOrg);
  if (typeof orgId === 'number') yield* put(clearOrgRegisterStatuses(orgId));
}
