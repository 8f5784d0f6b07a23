import { Refusal } from './context';

const UPLOAD = /^\/mobileapi\/(flightLogs|user\/(missions|incidentReports)\/.+\/attachments)$/;

/** The body as handlers get it: the bytes of an uploaded file, a form or JSON as a record, null when there is none. */
export const parseBody = (method: string, path: string, contentType: string | undefined, bytes: Buffer): unknown => {
  if (method === 'POST' && UPLOAD.test(path)) return bytes;
  if (bytes.length === 0) return null;
  const text = bytes.toString('utf8');
  if (contentType?.startsWith('application/x-www-form-urlencoded'))
    return Object.fromEntries(new URLSearchParams(text));
  try {
    return JSON.parse(text);
  } catch {
    throw new Refusal(400, 'The body is not valid JSON.', { code: 'INVALID_JSON' });
  }
};
