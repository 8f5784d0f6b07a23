import { fullNameOf } from '@/core/general';
import type { AuthenticatedUser } from '../types';

export const accountDetailsOf = (user: AuthenticatedUser | null) => [
  { label: 'Name', value: fullNameOf(user) },
  { label: 'Email', value: user?.email ?? '' },
  { label: 'Mobile', value: user?.phoneNumber ?? '' },
];
