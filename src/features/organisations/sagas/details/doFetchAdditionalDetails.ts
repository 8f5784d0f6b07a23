import { all, call, delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { fetchObjectiveTypeList, fetchProjectList, fetchWorkgroupList } from '@/api/organisations';
import { convertQueryFailure } from '@/api/queryFailure';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { AerowyndError, type NormalizedError } from '@/core/errors';
import { updateObjectiveTypeList, updateProjectList, updateWorkgroups } from '../../actions';
import { resolveStepFailure } from '../../rules/stepFailure';

/** Fetches an organisation's workgroups, mission objectives and projects. */
export function* doFetchAdditionalDetails(orgId: number): SagaGenerator<NormalizedError | undefined> {
  try {
    const headers = yield* call(getRequestHeaders);
    const { found } = yield* race({
      found: all({
        workgroups: call(fetchWorkgroupList, orgId, headers),
        objectiveTypes: call(fetchObjectiveTypeList, orgId, headers),
        projects: call(fetchProjectList, orgId, headers),
      }),
      late: delay(API_REQUEST_TIMEOUT),
    });
    if (!found) throw new AerowyndError('Fetch additional planning details timeout');
    if (found.workgroups) yield* put(updateWorkgroups(orgId, found.workgroups));
    if (found.objectiveTypes) yield* put(updateObjectiveTypeList(orgId, found.objectiveTypes));
    if (found.projects) yield* put(updateProjectList(orgId, found.projects));
    return undefined;
  } catch (failure) {
    return resolveStepFailure('doFetchAdditionalDetails', orgId, convertQueryFailure(failure));
  }
}
