import { ReadableVersionWithPlatform } from '@/core/config';
import { getAccessToken, noteSession, type Session } from '@/core/tokens';

export type RequestHeaders = { 'Content-Type': string; Authorization: string; 'X-Aerowynd-UI': string };

const sessions = new Map<string, Session>();

/** The end of a token: enough to recognise it, too little to use it. */
const markOf = (authorization: string) => authorization.slice(-24);

/** The session in which this "Authorization" was made. A saga keeps its headers, and may send them after a logout. */
export const sessionOf = (authorization: unknown): Session =>
  sessions.get(markOf(String(authorization))) ?? noteSession();

export const getRequestHeaders = async (accessToken?: string): Promise<RequestHeaders> => {
  const session = noteSession();
  const Authorization = `Bearer ${accessToken ?? (await getAccessToken())}`;
  sessions.set(markOf(Authorization), session);
  return { 'Content-Type': 'application/json', Authorization, 'X-Aerowynd-UI': ReadableVersionWithPlatform };
};
