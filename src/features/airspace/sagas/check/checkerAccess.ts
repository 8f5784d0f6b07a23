import { call, put, select } from 'typed-redux-saga';
import {
  postExternalAirspaceAccessToken,
  postExternalAirspaceAuthorisationToken,
  type TokenReply,
} from '@/api/airspace';
import { getCheckerHeaders, readCheckerToken, storeCheckerToken } from '@/api/checkerTokens';
import { type RequestHeaders, sessionOf } from '@/api/headers';
import { logException } from '@/core/logging';
import { changeTokens, deleteExternalTokens } from '@/core/tokens';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { callServer } from '@/store/sagas/callServer';
import { updateAirspaceCheckExternalParams } from '../../actions';
import { getAirspaceCheckExternalParams } from '../../selectors';

/** Stores the address of a jurisdiction's own checker. Without a timestamp, the next check fetches a new token. */
export const setCheckerUrl = (url?: string | null, timestamp: string | null = null) =>
  put(updateAirspaceCheckExternalParams({ url: url ?? null, token: null, timestamp }));

function* fetchToken(name: string, request: () => Promise<TokenReply>) {
  try {
    return yield* callServer(request);
  } catch (failure) {
    yield* call(logException, failure, `SAGA:${name}`);
    return undefined;
  }
}

const fetchExternalAirspaceAuthorizationToken = (missionId: number, headers: RequestHeaders) =>
  fetchToken('fetchExternalAirspaceAuthorizationToken', () =>
    postExternalAirspaceAuthorisationToken(missionId, headers),
  );

const fetchExternalAirspaceAccessToken = (headers: RequestHeaders) =>
  fetchToken('fetchExternalAirspaceAccessToken', () => postExternalAirspaceAccessToken(headers));

/** Changes the secure storage. A failure is only logged, because the check can go on without it. */
const tolerating = (change: () => Promise<void>) =>
  call(() => change().catch((failure) => logException(failure, 'SAGA:prepareRequestHeadersForAirspaceCheck')));

/**
 * Fetches and stores a token for the mission, or a general one without a mission. Returns undefined after a failure.
 */
export function* renewCheckerToken(missionId: number | null, headers: RequestHeaders) {
  const reply = yield* missionId === null
    ? fetchExternalAirspaceAccessToken(headers)
    : fetchExternalAirspaceAuthorizationToken(missionId, headers);
  if (reply) yield* tolerating(() => storeCheckerToken(missionId, reply.accessToken, sessionOf(headers.Authorization)));
  return reply?.accessToken;
}

/** The address and the headers for the check. A `url` of null means the platform's own checker. */
export function* prepareRequestHeadersForAirspaceCheck(
  checkerUrl: string | null | undefined,
  headers: RequestHeaders,
  isRequired: boolean,
) {
  const settings = yield* select(getAirspaceCheckExternalParams);
  const url = checkerUrl || settings.url;
  if (!url || !isRequired) {
    yield* tolerating(() => changeTokens(deleteExternalTokens));
    yield* setCheckerUrl(null);
    return { url: null, headers };
  }
  const currentId = yield* select(getCurrentMissionId);
  const missionId = typeof currentId === 'number' ? currentId : null;
  const stored = yield* call(readCheckerToken, missionId);
  const isDue = stored.isDue || !settings.timestamp || url !== settings.url;
  const renewed = isDue ? yield* renewCheckerToken(missionId, headers) : undefined;
  if (renewed) yield* setCheckerUrl(url, new Date().toISOString());
  return { url, headers: yield* call(getCheckerHeaders, renewed ?? stored.token) };
}
