import { createServer, type ServerOptions } from './app';

type Options = { method?: string; body?: unknown; headers?: { [name: string]: string }; token?: string | null };
type SignedIn = { access_token: string; refresh_token: string; id_token: string; expires_in: number };
export type TestServer = Awaited<ReturnType<typeof startTestServer>>;

/** Starts a server for one test on a free port, with the calls that all tests need. */
export const startTestServer = async (options: Partial<ServerOptions> = {}) => {
  const server = await createServer({ port: 0, ...options });

  const send = async (path: string, { method, body, headers, token }: Options = {}): Promise<Response> => {
    const isRaw = typeof body === 'string' || body instanceof Uint8Array || body instanceof URLSearchParams;
    return fetch(server.url + path, {
      method: method ?? (body === undefined ? 'GET' : 'POST'),
      body: isRaw || body === undefined ? (body as BodyInit | undefined) : JSON.stringify(body),
      headers: {
        ...(!(body instanceof URLSearchParams) && { 'content-type': 'application/json' }),
        ...(token !== undefined && { authorization: `Bearer ${token}` }),
        ...headers,
      },
      redirect: 'manual',
    });
  };

  return {
    ...server,
    send,

    /** Sends a request and returns the status, and the JSON body if there is one. */
    // biome-ignore lint/suspicious/noExplicitAny: tests look into replies as the app does
    call: async (path: string, given: Options = {}): Promise<{ status: number; body: any }> => {
      const reply = await send(path, given);
      const text = await reply.text();
      return { status: reply.status, body: text ? JSON.parse(text) : null };
    },

    /** Signs a demo user in, such as "ann", and returns the tokens. */
    signIn: async (name: string): Promise<SignedIn> => {
      const reply = await send('/sso/protocol/openid-connect/token', {
        body: new URLSearchParams({
          client_id: 'aerowynd-orvane',
          grant_type: 'password',
          username: `${name}@example.test`,
          password: name,
        }),
      });
      return reply.json();
    },
  };
};
