import {
  getHasUnfinishedIncidentSubmission,
  getIncidentReportPhotos,
  getNewIncidentReport,
} from '@/features/incidentReports/selectors';
import type { Field } from './explore';
import { control, pass, press, state, takePhoto, type } from './phone';

const REPORTS = '/mobileapi/user/incidentReports';

/** The possible outcomes of a request: it succeeds, is refused, or only its reply is lost. */
const TROUBLES = [
  undefined,
  { path: `${REPORTS}/new`, status: 500 },
  { path: `${REPORTS}/new`, drop: true, applyFirst: true },
  { path: `${REPORTS}/*/attachments`, status: 500 },
];

export type Reported = { reports: string[]; photos: number };
type Journal = { requests: { path: string; status: number | null; body: { report: string } }[] };

/**
 * The reports and photos that the server has confirmed. A report whose reply was lost is sent again, and the server
 * may have it twice.
 */
export const getReported = async (): Promise<Reported> => {
  const { requests }: Journal = await control('GET', 'requests');
  const confirmed = requests.filter(({ path, status }) => path.startsWith(REPORTS) && status === 200);
  const reports = confirmed.filter(({ path }) => path.endsWith('/new'));
  return { reports: reports.map(({ body }) => body.report), photos: confirmed.length - reports.length };
};

let written: Reported = { reports: [], photos: 0 };
export const forgetIncidents = () => {
  written = { reports: [], photos: 0 };
};

const write = async (report: string) => {
  const isWritten =
    (await press('Minor Injury to Person', 'NEXT')) &&
    (await type('What happened?', report)) &&
    (await press('Take Photos')) &&
    (await takePhoto()) &&
    (await press('Cancel', 'Complete'));
  if (isWritten) written = { reports: [...written.reports, report], photos: written.photos + 1 };
  return isWritten;
};

/**
 * Each report must reach the office once, with its photo. Until then the app opens with it, because a sync does not
 * send it.
 */
export const incident: Field<{ reported: Reported }> = {
  set: async (variant) => {
    const isBegun = getHasUnfinishedIncidentSubmission(state());
    if (!(await press(/^(Report Incident|Finish Unsent Incident Report)$/, 'Start an Incident Report'))) return false;
    const trouble = TROUBLES[variant % TROUBLES.length];
    if (trouble) await control('POST', 'rules', { ...trouble, times: 1 });
    if (!(isBegun ? await press('NEXT') : await write(`Gull ${variant}`))) return false;
    await press('NEXT', 'Submit an Incident Report');
    await pass(2000);
    await press('OK');
    while (await press('Go back'));
    return { entered: written };
  },
  held: () => undefined,
  sent: ({ reported }) => {
    const { id, body } = getNewIncidentReport(state());
    const waiting = id === null && body.report !== null ? [body.report] : [];
    return {
      reports: [...reported.reports, ...waiting],
      photos: reported.photos + getIncidentReportPhotos(state()).length,
    };
  },
};
