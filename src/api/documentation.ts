import { isEqual } from 'es-toolkit';
import { BASE_URL } from '@/core/config';
import { isServerRegisteredId } from '@/core/ids';
import type { ServerDocumentation } from '@/features/documentation/types';
import type { RequestHeaders } from './headers';
import { isRecordWith, orEmpty } from './replies';
import { send, sendList } from './send';

const MISSIONS = `${BASE_URL}/mobileapi/user/missions`;

const namesMission = isRecordWith({ missionId: isServerRegisteredId });

export const fetchServerDocumentation = (missionId: number, headers: RequestHeaders) =>
  send<ServerDocumentation | null>(
    'fetchServerDocumentation',
    { url: `${MISSIONS}/${missionId}/documentation`, headers },
    { isReply: orEmpty((body) => namesMission(body) || isEqual(body, {})) },
  );

export const fetchMultipleServerDocumentation = (missionIds: number[], headers: RequestHeaders) =>
  sendList<ServerDocumentation>('fetchMultipleServerDocumentation', {
    url: `${MISSIONS}/documentation?${missionIds.map((id) => `missionId=${id}`).join('&')}`,
    headers,
  });
