import { isPlainObject } from 'es-toolkit';
import { BASE_URL } from '@/core/config';
import type { IncidentReport } from '@/features/incidentReports/types';
import { uploadFile } from './fileTransfers';
import type { RequestHeaders } from './headers';
import { send } from './send';

const REPORTS = `${BASE_URL}/mobileapi/user/incidentReports`;
const PHOTO_QUERY = 'purpose=incident%20report&name=incident%20report%20photo';

export const postNewIncidentReport = (body: IncidentReport['body'], headers: RequestHeaders) =>
  send<{ id?: number | null }>(
    'API:postNewIncidentReport',
    { method: 'POST', url: `${REPORTS}/new`, data: body, headers },
    { isReply: isPlainObject },
  );

/** The caller reports a failure. */
export const uploadIncidentPhoto = (reportId: number, path: string, headers: RequestHeaders) => {
  const url = `${REPORTS}/${encodeURIComponent(reportId)}/attachments?${PHOTO_QUERY}`;
  return uploadFile({ url, path, contentType: 'image/jpeg', headers }, (reply) => reply !== undefined);
};
