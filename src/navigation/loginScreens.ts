import type { ComponentType } from 'react';
import { AwaitAuthentication } from '@/features/login/screens/AwaitAuthentication';
import { LoginView } from '@/features/login/screens/LoginView';
import { Permissions } from '@/features/login/screens/Permissions';
import { VerificationView } from '@/features/login/screens/VerificationView';
import type { LoginStackParams } from './service/routes';

/** One line per screen, in the order of the routes. */
export const loginScreens: { [Name in keyof LoginStackParams]: () => ComponentType } = {
  loginMain: () => LoginView,
  awaitAuthentication: () => AwaitAuthentication,
  verification: () => VerificationView,
  permissions: () => Permissions,
};
