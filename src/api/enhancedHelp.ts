import { BASE_URL } from '@/core/config';
import type { EnhancedHelp } from '@/features/enhancedHelp/types';
import type { RequestHeaders } from './headers';
import { send } from './send';

export const getEnhancedHelp = (headers: RequestHeaders) =>
  send<EnhancedHelp[]>('getEnhancedHelp', { url: `${BASE_URL}/mobileapi/enhancedHelp`, headers });
