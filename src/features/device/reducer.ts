import { createReducer } from '@reduxjs/toolkit';
import { initialNativeCapabilitiesState } from './types';

export const nativeCapabilitiesReducer = createReducer(initialNativeCapabilitiesState, () => {});
