import {
  changeTokens,
  getAccessToken,
  getIdToken,
  getRefreshToken,
  type Session,
  setRefreshToken,
} from '@/core/tokens';

/** Reads the tokens while no renewal is running, so that all three belong together. */
export const readTokensForPage = () =>
  changeTokens(async () => {
    const kcToken = await getAccessToken();
    const kcRefresh = await getRefreshToken();
    return { kcToken, kcRefresh, kcIdToken: (await getIdToken()) || kcToken };
  });

/** Stores a refresh token from the page, unless its session has ended: it must not replace the next user's token. */
export const storeRefreshTokenOfPage = (token: string, session: Session) =>
  changeTokens(async () => {
    if (!session.hasEnded()) await setRefreshToken(token);
  });
