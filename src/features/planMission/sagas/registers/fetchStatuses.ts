import type { UnknownAction } from '@reduxjs/toolkit';
import { chunk } from 'es-toolkit';
import { all, call, put, select } from 'typed-redux-saga';
import { registersApi } from '@/api/registers';
import { IDS_PER_REQUEST } from '@/core/constants/requests';
import { logException } from '@/core/logging';
import { TimeOfDay, VisualLineOfSight } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { callServer } from '@/store/sagas/callServer';
import {
  setPersonnelMissionRegisterFetchError,
  setPersonnelRegisterFetchError,
  setRpaRegisterFetchError,
  updatePersonnelMissionRegisterStatuses,
  updatePersonnelRegisterStatuses,
  updateRpaRegisterStatuses,
} from '../../actions/registers';
import { isLateAnswer } from '../../rules/form/questions';
import { mergeRpaStatuses, readRegisterReply, toPilotQuestion } from '../../rules/registerFetch';
import { getAnsweredQuestions, getRegisters } from '../../selectors';
import type { PilotQuestion, RegisterStatusEntry } from '../../types';

type Asking = { authorityIds: number[]; managingOrganisationId: number };
type Query = { authorityId: number[]; at: string; managingOrganisationId: number };

type Routine = {
  name: string;
  late: string;
  /** The ids of the people or RPAs that are asked about. */
  ids: number[];
  request: (query: Query, ids: number[]) => Promise<unknown>;
  store: (statuses: RegisterStatusEntry[], organisationId: number, state: RootState) => UnknownAction;
  failed: (organisationId: number) => UnknownAction;
  isLate?: (state: RootState) => boolean;
};

/** Stores the reply or the failure. Never fails itself, so that parallel fetches do not stop each other. */
function* fetchStatuses({ authorityIds, managingOrganisationId }: Asking, routine: Routine) {
  if (routine.ids.length === 0 || authorityIds.length === 0) return;
  try {
    const query = { authorityId: authorityIds, at: new Date().toISOString(), managingOrganisationId };
    // An organisation may offer hundreds of RPAs.
    const replies = yield* all(
      chunk(routine.ids, IDS_PER_REQUEST).map((ids) =>
        call(callServer<unknown>, () => routine.request(query, ids), { late: routine.late }),
      ),
    );
    const state = yield* select((whole: RootState) => whole);
    if (routine.isLate?.(state)) return;
    yield* put(routine.store(replies.flatMap(readRegisterReply), managingOrganisationId, state));
  } catch (failure) {
    yield* call(logException, failure, `SAGA:${routine.name}`);
    if (routine.isLate && (yield* select(routine.isLate))) return;
    yield* put(routine.failed(managingOrganisationId));
  }
}

export function* doGetRpaRegisterStatuses({ rpaIds, ...asking }: Asking & { rpaIds: number[] }) {
  yield* fetchStatuses(asking, {
    name: 'doGetRpaRegisterStatuses',
    late: 'Fetch RPA register status timeout',
    ids: rpaIds,
    request: (query, rpaId) => registersApi.fetchRpaRegisterStatuses({ ...query, rpaId }),
    store: (statuses, organisationId, state) => {
      const held = getRegisters(state).find((entry) => entry.managingOrganisationId === organisationId);
      return updateRpaRegisterStatuses(mergeRpaStatuses(held?.rpaRegisterStatuses, rpaIds, statuses), organisationId);
    },
    failed: setRpaRegisterFetchError,
  });
}

export function* doGetPersonnelRegisterStatuses({ personIds, ...asking }: Asking & { personIds: number[] }) {
  yield* fetchStatuses(asking, {
    name: 'doGetPersonnelRegisterStatuses',
    late: 'Fetch personnel register status timeout',
    ids: personIds,
    request: (query, personId) => registersApi.fetchPersonnelRegisterStatuses({ ...query, personId }),
    store: updatePersonnelRegisterStatuses,
    failed: setPersonnelRegisterFetchError,
  });
}

/** `getAsked` returns the question that the screen asks when the reply comes. The reply may be too late for it. */
export function* doGetPersonnelMissionRegisterStatuses(
  asking: PilotQuestion,
  getAsked: (state: RootState) => PilotQuestion | undefined,
) {
  const pilots = toPilotQuestion(asking);
  yield* fetchStatuses(asking, {
    name: 'doGetPersonnelMissionRegisterStatuses',
    late: 'Fetch personnel mission register status timeout',
    ids: asking.personIds,
    request: (query, personId) =>
      registersApi.fetchPersonnelMissionRegisterStatuses({
        ...query,
        personId,
        rpaId: asking.rpaIds ?? [],
        timeOfDay: asking.timeOfDay ?? TimeOfDay.DAY,
        visualLineOfSight: asking.visualLineOfSight ?? VisualLineOfSight.VLOS,
      }),
    store: (statuses, organisationId) => updatePersonnelMissionRegisterStatuses(statuses, organisationId, pilots),
    failed: setPersonnelMissionRegisterFetchError,
    isLate: (state) =>
      isLateAnswer({ pilots }, { asked: { pilots: getAsked(state) }, held: getAnsweredQuestions(state) }),
  });
}
