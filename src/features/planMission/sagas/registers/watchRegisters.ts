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
    // Opening the RPA picker must not leave the gate without the pilots' statuses: it would let a blocked one fly.
    const endsPilotFetch: boolean = isForRpas(payload) && last?.task.isRunning() === true && !isForRpas(last.options);
    const options: RegisterFetchOptions = endsPilotFetch
      ? { ...payload, scope: RegisterFetchScope.ALL, forceRefetch: true }
      : payload;
    if (last) yield* cancel(last.task);
    last = { task: yield* fork(fetchStatuses, initiateFetchRegisterStatuses(options)), options };
  }
}
