import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { storeAuthorityAttachment, updateAuthorityAttachment } from '../actions';
import { updateAuthorityAttachmentList } from '../rules/updateAuthorityAttachmentList';
import { initialAttachmentState } from '../types';

export const attachmentReducer = createReducer(initialAttachmentState, (on) =>
  on
    .addCase(storeAuthorityAttachment, (state, { payload }) => {
      state.authorityAttachmentList = payload.attachmentList;
    })
    .addCase(updateAuthorityAttachment, (state, { payload }) => {
      state.authorityAttachmentList = updateAuthorityAttachmentList(state.authorityAttachmentList, payload.attachment);
    })
    .addCase(logoutUser, () => initialAttachmentState)
    .addCase(userChanged, () => initialAttachmentState),
);
