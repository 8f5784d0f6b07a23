import { BASE_URL } from '@/core/config';
import type { EnhancedHelp } from '@/features/enhancedHelp/types';
import type { RequestHeaders } from './headers';
import { isRecordList } from './replies';
import { sendList } from './send';

export const getEnhancedHelp = (headers: RequestHeaders) =>
  sendList<EnhancedHelp>(
    'getEnhancedHelp',
    { url: `${BASE_URL}/mobileapi/enhancedHelp`, headers },
    { isReply: isRecordList },
  );
