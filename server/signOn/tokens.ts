import { randomUUID } from 'node:crypto';
import { importJWK, type JWTPayload, jwtVerify, SignJWT } from 'jose';
import type { Caller } from '../context';
import { signOnKey } from '../demo/signOnKey';

export const CLIENT_ID = 'aerowynd-orvane';
export const SCOPE = 'openid profile email offline_access';
const CHECKER_SECONDS = 30 * 60;

export type SignOnState = {
  accessTokenSeconds: number;
  /** Tokens issued up to these moments (ms) are refused. */
  accessRevokedAt: number;
  refreshRevokedAt: number;
  endedSessions: string[];
};
export const newSignOnState = (): SignOnState => ({
  accessTokenSeconds: 900,
  accessRevokedAt: 0,
  refreshRevokedAt: 0,
  endedSessions: [],
});

type Use = 'access' | 'refresh' | 'id' | 'checker';
export type Account = { id: number; name: string; email: string };
export type Tokens = ReturnType<typeof createTokens>;

/** Issues and reads tokens. They are signed texts that contain all that they stand for, so none needs to be stored. */
export const createTokens = (state: SignOnState, issuer: string) => {
  const key = importJWK(signOnKey);
  let lastIssued = Date.now();

  const sign = async (use: Use, userId: number, seconds: number | null, claims: JWTPayload) => {
    // a new time for each token, so that a revocation can tell earlier tokens from later ones
    lastIssued = Math.max(Date.now(), lastIssued + 1);
    const token = new SignJWT({ ...claims, use, issued: lastIssued })
      .setProtectedHeader({ alg: signOnKey.alg, kid: signOnKey.kid, typ: 'JWT' })
      .setIssuer(issuer)
      .setAudience(CLIENT_ID)
      .setSubject(String(userId))
      .setIssuedAt();
    if (seconds !== null) token.setExpirationTime(Math.floor(Date.now() / 1000) + seconds);
    return token.sign(await key);
  };

  const read = async (token: string, ...uses: Use[]) => {
    const payload = await jwtVerify(token, await key, { audience: CLIENT_ID }).then(
      (result) => result.payload,
      () => undefined,
    );
    if (!payload?.sub || !uses.some((use) => use === payload.use)) return undefined;
    const { sub, sid, issued, missionId } = payload;
    return { use: payload.use, userId: Number(sub), session: String(sid), issued: Number(issued), missionId };
  };

  return {
    state,

    /** The reply of the token endpoint. */
    issue: async (account: Account, session: string = randomUUID(), nonce?: string) => {
      const { id, name, email } = account;
      const seconds = state.accessTokenSeconds;
      return {
        access_token: await sign('access', id, seconds, { sid: session }),
        refresh_token: await sign('refresh', id, null, { sid: session }),
        id_token: await sign('id', id, seconds, { sid: session, name, email, ...(nonce && { nonce }) }),
        expires_in: seconds,
        token_type: 'Bearer',
        scope: SCOPE,
      };
    },

    issueChecker: (userId: number, missionId?: number) =>
      sign('checker', userId, CHECKER_SECONDS, missionId === undefined ? {} : { missionId }),

    /** The user and session of a refresh token; undefined if it is no longer valid. */
    readRefresh: async (token: string) => {
      const payload = await read(token, 'refresh');
      if (!payload || payload.issued <= state.refreshRevokedAt) return undefined;
      return state.endedSessions.includes(payload.session) ? undefined : payload;
    },

    /** The caller, by the header `Authorization`. */
    caller: async (authorization: string | undefined): Promise<Caller | undefined> => {
      const payload = await read(authorization?.replace(/^Bearer /i, '') ?? '', 'access', 'checker');
      if (!payload) return undefined;
      if (payload.use === 'checker') {
        return typeof payload.missionId === 'number'
          ? { checker: true, missionId: payload.missionId }
          : { checker: true };
      }
      return payload.issued > state.accessRevokedAt ? { userId: payload.userId } : undefined;
    },

    revokeAccess: () => {
      state.accessRevokedAt = lastIssued;
    },
    revokeRefresh: () => {
      state.refreshRevokedAt = lastIssued;
    },

    /** Ends the session of a token, even if that has expired: the apps send an old one at logout. */
    endSession: async (idToken: string) => {
      const payload = await jwtVerify(idToken, await key, { audience: CLIENT_ID, clockTolerance: Infinity }).then(
        (result) => result.payload,
        () => undefined,
      );
      const session = payload?.sid;
      if (typeof session === 'string' && !state.endedSessions.includes(session)) state.endedSessions.push(session);
    },
  };
};
