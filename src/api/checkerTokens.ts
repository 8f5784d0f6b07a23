import { omit } from 'es-toolkit';
import * as tokens from '@/core/tokens';
import { EXTERNAL_TOKEN_VALIDITY_IN_MINUTES } from '@/features/airspace/types';
import { getRequestHeaders, type RequestHeaders } from './headers';

// A jurisdiction's own checker takes tokens that the platform issues for it: a general one (no mission id), or one that
// holds for a single saved mission.

export type CheckerHeaders = Omit<RequestHeaders, 'Authorization'> & { Authorization?: string };

/**
 * The headers for a checker, with the token that was issued for it or none. It never gets the user's platform token.
 */
export const getCheckerHeaders = async (token: string | null): Promise<CheckerHeaders> =>
  token ? getRequestHeaders(token) : omit(await getRequestHeaders(), ['Authorization']);

const read = async (missionId: number | null) => {
  if (missionId === null)
    return Promise.all([tokens.getExternalAirspaceAccessToken(), tokens.getExternalAirspaceAccessTokenExpiry()]);
  if ((await tokens.getExternalAirspaceAuthorisationMissionId()) !== String(missionId)) return [null, null] as const;
  return Promise.all([
    tokens.getExternalAirspaceAuthorisationAccessToken(),
    tokens.getExternalAirspaceAuthorisationAccessTokenExpiry(),
  ]);
};

/** The token that is stored for this mission, and whether it must be renewed. */
export const readCheckerToken = async (missionId: number | null) => {
  const [token, obtained] = await tokens.changeTokens(() => read(missionId));
  const minutes = (Date.now() - Date.parse(obtained ?? '')) / 60_000;
  const isFresh = minutes >= 0 && minutes < EXTERNAL_TOKEN_VALIDITY_IN_MINUTES;
  return { token, isDue: !token || !isFresh };
};

/** Stores a token, unless the user has signed out since it was requested. */
export const storeCheckerToken = (missionId: number | null, token: string, session: tokens.Session) =>
  tokens.changeTokens(async () => {
    if (session.hasEnded()) return;
    const now = new Date().toISOString();
    if (missionId === null) {
      await tokens.setExternalAirspaceAccessToken(token);
      await tokens.setExternalAirspaceAccessTokenExpiry(now);
      return;
    }
    // If the app ends between these steps, the new token belongs to no mission instead of to the previous one.
    await tokens.setExternalAirspaceAuthorisationMissionId('none');
    await tokens.setExternalAirspaceAuthorisationAccessToken(token);
    await tokens.setExternalAirspaceAuthorisationAccessTokenExpiry(now);
    await tokens.setExternalAirspaceAuthorisationMissionId(String(missionId));
  });
