import type { Action } from '@reduxjs/toolkit';
import { updatePullRefreshStatus } from '../actions/list';

export const isListRefreshEnd = (action: Action) =>
  updatePullRefreshStatus.match(action) && !action.payload.pullRefreshStatus;
