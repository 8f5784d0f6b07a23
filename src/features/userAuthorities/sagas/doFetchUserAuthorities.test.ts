import { waitFor } from '@testing-library/react';
import { getAllAuthorityAttachments } from '@/features/attachments/selectors';
import { type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import { refreshCurrentUserSuccess } from '@/features/login/actions';
import { getUserAuthorities } from '@/features/login/selectors';
import { refusal, startFakeServer } from '@/testing/fakeServer';
import { settle } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { readUserAuthorities } from '../actions';
import type { UserAuthority } from '../types';
import { userAuthoritiesRoot } from './root';

const ROUTE = 'GET /mobileapi/user/authorities';

const document = (id: number, attachmentVersionId = 1) => ({
  id,
  attachmentVersionId,
  name: `${id}.pdf`,
  purpose: null,
  contentType: 'application/pdf',
  requirementId: null,
  uploadTime: '2026-02-03T01:20:00Z',
});

const stored = (id: number, entityType: 'Authority' | 'UserAuthority'): StoredAttachment => ({
  ...document(id),
  entityId: 11,
  entityType,
  entityUnsavedId: null,
  description: '1',
  path: `/documents/attachments/${id}.pdf`,
  progress: 100,
  status: StoredAttachmentStatus.SYNCED,
  unsavedId: null,
});

const licence: UserAuthority = {
  id: 1,
  name: 'Licence',
  isPrimary: true,
  authorities: [{ id: 11, attachments: [document(101), document(102, 2), document(103)] }, { id: 12 }],
};

const slices = {
  ...signedIn,
  AttachmentReducer: {
    authorityAttachmentList: [
      stored(7, 'Authority'),
      stored(101, 'UserAuthority'),
      stored(102, 'UserAuthority'),
      stored(199, 'UserAuthority'),
    ],
  },
};

test('the list replaces the stored one, and the records of documents follow it', async () => {
  startFakeServer({ [ROUTE]: [null, { ...licence, id: 2, authorities: [] }, licence] });
  const { dispatch, select } = await startApp([userAuthoritiesRoot], slices);
  dispatch(readUserAuthorities());
  await waitFor(() => expect(select(getUserAuthorities)).toEqual([licence]));

  const missing = { path: null, progress: 0, status: StoredAttachmentStatus.REQUIRES_DOWNLOADING };
  expect(select(getAllAuthorityAttachments)).toEqual([
    stored(7, 'Authority'),
    stored(101, 'UserAuthority'),
    { ...stored(102, 'UserAuthority'), ...missing, attachmentVersionId: 2 },
    { ...stored(103, 'UserAuthority'), ...missing },
  ]);
});

test('a failure, or a reply for the previous user, changes nothing', async () => {
  const server = startFakeServer({ [ROUTE]: refusal(500) });
  const { dispatch, select } = await startApp([userAuthoritiesRoot], slices);
  const before = select(getAllAuthorityAttachments);
  dispatch(readUserAuthorities());
  await waitFor(() => expect(server.calls[0]?.end).toBe(500));

  server.on(ROUTE, () => {
    dispatch(refreshCurrentUserSuccess({ ...signedIn.AuthReducer.user, id: 99 }));
    return [licence];
  });
  dispatch(readUserAuthorities());
  await waitFor(() => expect(server.calls[1]?.end).toBe(200));
  await settle();

  expect(select(getUserAuthorities)).toEqual([]);
  expect(select(getAllAuthorityAttachments)).toBe(before);
});
