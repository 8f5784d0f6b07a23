import { logins } from '../demo/people';
import type { Account } from './tokens';

export const PATHS = {
  authorization: '/protocol/openid-connect/auth',
  token: '/protocol/openid-connect/token',
  jwks: '/protocol/openid-connect/certs',
  userinfo: '/protocol/openid-connect/userinfo',
  logout: '/protocol/openid-connect/logout',
};

const accounts = logins.map(({ id, firstName, lastName, username, password }) => ({
  account: { id, name: `${firstName} ${lastName}`, email: username },
  password,
}));
export const accountOf = (userId: number): Account | undefined =>
  accounts.find(({ account }) => account.id === userId)?.account;
export const signIn = (username: unknown, password: unknown): Account | undefined =>
  accounts.find((one) => one.account.email === String(username).trim().toLowerCase() && one.password === password)
    ?.account;

/**
 * Whether the sign-in may return to an address: the app's own on a phone, or any on this machine for the browser
 * build.
 */
export const isRedirectAllowed = (address: string, publicUrl: string): boolean => {
  if (!URL.canParse(address)) return false;
  const { protocol, hostname, origin } = new URL(address);
  if (protocol === 'http:' || protocol === 'https:') {
    return hostname === 'localhost' || hostname === '127.0.0.1' || origin === new URL(publicUrl).origin;
  }
  return !/^(javascript|data|file|blob|about):/.test(protocol) && /^[a-z][a-z0-9+.-]*:\/callback$/i.test(address);
};
