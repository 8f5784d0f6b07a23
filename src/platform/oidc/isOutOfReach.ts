import type { OidcError } from './types';

/** Whether the sign-on server could not answer. The session may still be valid then. */
export const isOutOfReach = ({ message, code }: OidcError): boolean =>
  message === 'Network error' || code === 'server_error' || code === 'temporarily_unavailable';
