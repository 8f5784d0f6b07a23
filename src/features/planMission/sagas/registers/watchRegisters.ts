import type { Task } from 'redux-saga';
import { cancel, fork, take } from 'typed-redux-saga';
import { stopPlanMissionLoadingRegisters } from '@/features/asyncState/actions';
import { userWorker } from '@/store/sagas/userWorker';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { type RegisterFetchOptions, RegisterFetchScope } from '../../types';
import { doInitiateFetchRegisterStatuses } from './doInitiateFetchRegisterStatuses';

const fetchStatuses = userWorker({ doInitiateFetchRegisterStatuses }, { done: stopPlanMissionLoadingRegisters() });

const isForRpas = ({ scope }: RegisterFetchOptions) => scope === RegisterFetchScope.RPA;

/** Only the newest request runs. */
export function* watchRegisters() {
  let last: { task: Task; options: RegisterFetchOptions } | undefined;
  while (true) {
    const { payload } = yield* take(initiateFetchRegisterStatuses);
    // If the RPA picker opens while the pilots' statuses are being fetched, these are fetched again too. Without them
    // the gate would let a blocked pilot fly.
    const endsPilotFetch: boolean = isForRpas(payload) && last?.task.isRunning() === true && !isForRpas(last.options);
    const options: RegisterFetchOptions = endsPilotFetch
      ? { ...payload, scope: RegisterFetchScope.ALL, forceRefetch: true }
      : payload;
    if (last) yield* cancel(last.task);
    last = { task: yield* fork(fetchStatuses, initiateFetchRegisterStatuses(options)), options };
  }
}
