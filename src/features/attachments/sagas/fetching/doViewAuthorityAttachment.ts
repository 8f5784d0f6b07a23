import { call, put, select } from 'typed-redux-saga';
import { authorityDownloadUrlOf, userAuthorityDownloadUrlOf } from '@/api/attachments';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { updateAuthorityAttachment, viewAttachmentByPath, type viewAuthorityAttachment } from '../../actions';
import { getAuthoritiesOfCurrentMission, getAuthorityAttachmentById } from '../../selectors';
import type { StoredAttachment } from '../../types';
import { tell } from '../tell';
import { requireOrganisationId } from './doFetchAuthorityAttachment';
import { download } from './download';

const DOWNLOAD_LIMIT = 300000;
const NOT_FOUND = 'Failing to find the file';

function* findAddress(id: number, record: StoredAttachment) {
  if (record.entityType === 'UserAuthority') return userAuthorityDownloadUrlOf(record);
  const organisationId = yield* call(requireOrganisationId);
  const authority = (yield* select(getAuthoritiesOfCurrentMission)).find((one) => one.id === record.entityId);
  if (!authority) throw new AerowyndError('No matched authority');
  return authorityDownloadUrlOf(authority.id, organisationId, id);
}

function* mark(id: number, downloading: boolean) {
  const record = yield* select(getAuthorityAttachmentById, id);
  if (record) yield* put(updateAuthorityAttachment({ ...record, downloading }));
}

function* fetchFile(id: number, record: StoredAttachment) {
  yield* call(mark, id, true);
  try {
    const url = yield* call(findAddress, id, record);
    yield* call(download, { id, contentType: record.contentType, url, isAuthority: true, limit: DOWNLOAD_LIMIT });
  } catch (failure) {
    yield* call(logException, failure, 'open authority attachment');
    yield* call(tell, 'Unable to Download File', 'Check your connection and the free storage, and try again.');
  }
  yield* call(mark, id, false);
}

/** The first press fetches the file, the second opens it. */
export function* doViewAuthorityAttachment({ payload: { attachmentId } }: ReturnType<typeof viewAuthorityAttachment>) {
  const record = yield* select(getAuthorityAttachmentById, attachmentId);
  if (!record) {
    yield* call(tell, NOT_FOUND);
    yield* call(logException, NOT_FOUND, 'open authority attachment');
  } else if (record.path) yield* put(viewAttachmentByPath(record.path, record.contentType, attachmentId, true));
  else if (!record.downloading) yield* call(fetchFile, attachmentId, record);
}
