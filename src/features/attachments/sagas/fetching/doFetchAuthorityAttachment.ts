import { call, put, select } from 'typed-redux-saga';
import { getOrganisationAuthorityAttachmentsDetails } from '@/api/attachments';
import { getRequestHeaders, type RequestHeaders } from '@/api/headers';
import { AerowyndError, normalizeError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { startAttachmentLoading } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { updateAuthorities } from '@/features/missionDetails/actions/screen';
import { getCurrentMissionOrganisationId } from '@/features/missions/selectors/currentMission';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import {
  loadAttachmentData,
  loadAttachmentDataFailed,
  loadAttachmentDataSuccess,
  storeAuthorityAttachment,
  updateAuthorityAttachment,
} from '../../actions';
import { authorityRecordsOf } from '../../rules/records';
import { getAllAuthorityAttachments, getAuthoritiesOfCurrentMission } from '../../selectors';

export function* requireOrganisationId() {
  const organisationId = yield* select(getCurrentMissionOrganisationId);
  if (!organisationId) throw new AerowyndError('No organisation id assigned in current mission');
  return organisationId;
}

function* refreshList(authorityId: number, organisationId: number, headers: RequestHeaders) {
  const listed = yield* callServer(() =>
    getOrganisationAuthorityAttachmentsDetails(authorityId, organisationId, headers),
  );
  const stored = yield* select(getAllAuthorityAttachments);
  const kept = stored.filter(
    ({ entityType, entityId, id }) =>
      entityType !== 'Authority' || entityId !== authorityId || listed.some((one) => one.id === id),
  );
  yield* put(storeAuthorityAttachment(kept));
  for (const record of authorityRecordsOf(authorityId, listed, stored)) yield* put(updateAuthorityAttachment(record));
}

/** Updates the lists of documents that belong to the open mission's authorities. */
export function* doFetchAuthorityAttachment() {
  yield* put(startAttachmentLoading());
  yield* put(loadAttachmentData('authorityAttachmentList'));
  try {
    if (!(yield* select(getNetworkConnected)))
      throw new AerowyndError('No internet while fetching authority attachment');
    const organisationId = yield* call(requireOrganisationId);
    const authorities = yield* select(getAuthoritiesOfCurrentMission);
    yield* put(updateAuthorities(authorities));
    const headers = yield* call(getRequestHeaders);
    for (const { id } of authorities) yield* call(refreshList, id, organisationId, headers);
    yield* put(loadAttachmentDataSuccess());
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
    yield* put(loadAttachmentDataFailed(normalizeError(failure).message));
    yield* call(handleErrorCode, failure);
  }
}
