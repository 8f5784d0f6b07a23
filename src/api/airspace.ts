import { isPlainObject } from 'es-toolkit';
import { BASE_URL } from '@/core/config';
import type { RequestHeaders } from './headers';
import { send } from './send';

/** By group, then by dataset identifier. */
type ValidDatasets = { datasets?: Record<string, Record<string, string> | null> | null };

export const fetchValidDatasets = (headers: RequestHeaders, time: string) =>
  send<ValidDatasets>(
    'fetchValidDatasets',
    { url: `${BASE_URL}/mobileapi/airspace/validDatasets?dateTime=${time}`, headers },
    { isReply: isPlainObject },
  );
