import { ReadableVersionWithPlatform } from '@/core/config';
import { getAccessToken } from '@/core/tokens';

export type RequestHeaders = { 'Content-Type': string; Authorization: string; 'X-Aerowynd-UI': string };

export const getRequestHeaders = async (accessToken?: string): Promise<RequestHeaders> => ({
  'Content-Type': 'application/json',
  Authorization: `Bearer ${accessToken ?? (await getAccessToken())}`,
  'X-Aerowynd-UI': ReadableVersionWithPlatform,
});
