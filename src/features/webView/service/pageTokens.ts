import {
  changeTokens,
  getAccessToken,
  getIdToken,
  getRefreshToken,
  type Session,
  setRefreshToken,
} from '@/core/tokens';

/** Read in turn with renewals, so that the three belong together. */
export const readTokensForPage = () =>
  changeTokens(async () => {
    const kcToken = await getAccessToken();
    const kcRefresh = await getRefreshToken();
    return { kcToken, kcRefresh, kcIdToken: (await getIdToken()) || kcToken };
  });

/** A page that outlives its session must not put that person's token in the place of the next one's. */
export const storeRefreshTokenOfPage = (token: string, session: Session) =>
  changeTokens(async () => {
    if (!session.hasEnded()) await setRefreshToken(token);
  });
