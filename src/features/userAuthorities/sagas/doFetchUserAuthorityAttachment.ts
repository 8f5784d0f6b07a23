import { call, put, select } from 'typed-redux-saga';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { storeAuthorityAttachment, updateAuthorityAttachment } from '@/features/attachments/actions';
import { getAllAuthorityAttachments } from '@/features/attachments/selectors';
import { getUserAuthorities } from '@/features/login/selectors';
import { documentsOf } from '../rules/documents';

/** Updates the records of the user's documents to match the stored authorities. Other records are not changed. */
export function* doFetchUserAuthorityAttachment() {
  try {
    const documents = documentsOf(yield* select(getUserAuthorities));
    const listed = new Set(documents.map(({ id }) => id));
    const stored = yield* select(getAllAuthorityAttachments);
    yield* put(
      storeAuthorityAttachment(stored.filter(({ entityType, id }) => entityType !== 'UserAuthority' || listed.has(id))),
    );
    for (const document of documents) yield* put(updateAuthorityAttachment(document));
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
  }
}
