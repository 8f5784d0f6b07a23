import { takeLatest } from 'typed-redux-saga';
import { stopPlanMissionLoadingRegisters } from '@/features/asyncState/actions';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { doInitiateFetchRegisterStatuses } from './doInitiateFetchRegisterStatuses';

export function* watchRegisters() {
  yield* takeLatest(
    initiateFetchRegisterStatuses,
    worker('doInitiateFetchRegisterStatuses', withLogoutRace(doInitiateFetchRegisterStatuses), {
      done: stopPlanMissionLoadingRegisters(),
    }),
  );
}
