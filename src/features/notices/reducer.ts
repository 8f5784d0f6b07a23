import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../login/actions';
import { initialLotamStoreState } from './types';

export const lotamStoreReducer = createReducer(initialLotamStoreState, (on) =>
  on.addCase(logoutUser, () => initialLotamStoreState),
);
