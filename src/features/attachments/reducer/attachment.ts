import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import * as actions from '../actions';
import { updateAuthorityAttachmentList } from '../rules/updateAuthorityAttachmentList';
import { initialAttachmentState } from '../types';
import { addOwnerCases } from './owners';
import { addTransferCases } from './transfers';

export const attachmentReducer = createReducer(initialAttachmentState, (on) => {
  on.addCase(actions.loadAttachmentData, (state, { payload }) => ({ ...state, type: payload.type, error: null }))
    .addCase(actions.loadAttachmentDataSuccess, (state) => ({ ...state, type: null, error: null }))
    .addCase(actions.loadAttachmentDataFailed, (state, { payload }) => ({ ...state, error: payload.error }))
    .addCase(actions.storeAttachment, (state, { payload }) => {
      state.attachmentList = state.attachmentList.concat(payload.attachments);
    })
    .addCase(actions.deleteAttachmentPhoto, (state, { payload }) => {
      state.attachmentList = state.attachmentList.filter(({ path }) => path !== payload.uri);
    })
    .addCase(actions.updateAttachmentDetails, (state, { payload }) => {
      const others = state.attachmentDetailsList.filter(({ attachmentId }) => attachmentId !== payload.attachmentId);
      state.attachmentDetailsList = [...others, payload];
    })
    .addCase(actions.setUpdateAttachmentDetailsStatus, (state, { payload }) => {
      for (const details of state.attachmentDetailsList)
        if (details.attachmentId === payload.attachmentId) details.status = payload.status;
    })
    .addCase(actions.updateStoredAttachmentDetails, (state, { payload }) => {
      const { attachmentId, unsavedId, description, name, uploadTime = null } = payload;
      for (const record of state.attachmentList)
        if (attachmentId ? record.id === attachmentId : unsavedId && record.unsavedId === unsavedId)
          Object.assign(record, { description, name, uploadTime });
    })
    .addCase(actions.updateStoredAttachmentName, (state, { payload: { entityUnsavedId, name } }) => {
      for (const record of state.attachmentList)
        if (entityUnsavedId && record.entityUnsavedId === entityUnsavedId) record.name = name;
    })
    .addCase(actions.storeAuthorityAttachment, (state, { payload }) => {
      state.authorityAttachmentList = payload.attachmentList;
    })
    .addCase(actions.updateAuthorityAttachment, (state, { payload }) => {
      state.authorityAttachmentList = updateAuthorityAttachmentList(state.authorityAttachmentList, payload.attachment);
    })
    .addCase(logoutUser, () => initialAttachmentState)
    .addCase(userChanged, () => initialAttachmentState);
  addTransferCases(on);
  addOwnerCases(on);
});
