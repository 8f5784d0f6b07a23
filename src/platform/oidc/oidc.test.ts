import { oidc } from '.';

const config = { issuer: 'http://localhost/sso', clientId: 'app', redirectUrl: 'app:/callback', scopes: ['openid'] };
const endpoints = { token_endpoint: 'http://localhost/sso/token' };

const serverSends = (status: number, body?: object) => {
  window.fetch = jest.fn(async (url) =>
    String(url).endsWith('/openid-configuration')
      ? Response.json(endpoints)
      : new Response(body ? JSON.stringify(body) : '<html>', { status }),
  ) as typeof fetch;
};

test('a refresh gives new tokens, or an error by which the reason can be told', async () => {
  jest.useFakeTimers({ now: new Date('2026-03-01T10:00:00Z') });
  serverSends(200, { access_token: 'new', expires_in: 900 });
  expect(await oidc.refresh(config, 'old')).toEqual({
    accessToken: 'new',
    refreshToken: 'old',
    idToken: '',
    accessTokenExpirationDate: '2026-03-01T10:15:00.000Z',
  });
  jest.useRealTimers();

  serverSends(400, { error: 'invalid_grant', error_description: 'Session not active' });
  await expect(oidc.refresh(config, 'old')).rejects.toMatchObject({
    code: 'invalid_grant',
    message: 'Session not active',
  });
  serverSends(503);
  await expect(oidc.refresh(config, 'old')).rejects.toMatchObject({ code: 'temporarily_unavailable' });
  serverSends(200, {});
  await expect(oidc.refresh(config, 'old')).rejects.toThrow('no token');
  window.fetch = () => Promise.reject(new TypeError('Failed to fetch'));
  await expect(oidc.refresh(config, 'old')).rejects.toMatchObject({ message: 'Network error' });
});

test('the addresses of the sign-on are fetched once, and again after a failure', async () => {
  const asked = () =>
    jest.mocked(window.fetch).mock.calls.filter(([url]) => String(url).endsWith('/openid-configuration')).length;
  const other = { ...config, issuer: 'http://localhost/other' };
  serverSends(200, { access_token: 'new' });
  await oidc.refresh(other, 'old');
  await oidc.refresh(other, 'old');
  expect(asked()).toBe(1);
  serverSends(404);
  await expect(oidc.refresh(other, 'old')).rejects.toThrow('404');
  expect(asked()).toBe(0);
  serverSends(200, { access_token: 'new' });
  await oidc.refresh(other, 'old');
  expect(asked()).toBe(1);
});
