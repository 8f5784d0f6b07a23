import { createAction } from '@reduxjs/toolkit';
import type { UserAuthority } from './types';

export const navToUserAuthoritiesView = createAction('nav_to_user_authorities_view');
export const readUserAuthorities = createAction('get_user_authorities');
export const updateUserAuthorities = createAction('update_user_authorities', (userAuthorities: UserAuthority[]) => ({
  payload: { userAuthorities },
}));

export const UserAuthoritiesActions = {
  NAV_TO_USER_AUTHORITIES_VIEW: navToUserAuthoritiesView.type,
  GET_USER_AUTHORITIES: readUserAuthorities.type,
  UPDATE_USER_AUTHORITIES: updateUserAuthorities.type,
} as const;
