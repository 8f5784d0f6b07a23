import { BASE_URL } from '@/core/config';
import type { UserAuthority } from '@/features/userAuthorities/types';
import type { RequestHeaders } from './headers';
import { send } from './send';

export const fetchUserAuthorities = (headers: RequestHeaders) =>
  send<(UserAuthority | null)[]>('fetchUserAuthorities', { url: `${BASE_URL}/mobileapi/user/authorities`, headers });
