import type { OidcError } from './types';

/** Whether the sign-on server gave no answer of its own: that says nothing about the session. */
export const isOutOfReach = ({ message, code }: OidcError): boolean =>
  message === 'Network error' || code === 'server_error' || code === 'temporarily_unavailable';
