import { withEarlyReports } from './earlyReports';

const settings = { dsn: '', environment: 'test', normalizeDepth: 1, tracesSampleRate: 0 };
const create = () => {
  const sent: string[] = [];
  const note = (name: string) => (value?: unknown) => void sent.push(`${name} ${value}`);
  const reporter = withEarlyReports({
    start: () => note('start')(''),
    stop: async () => note('stop')(''),
    setUser: () => {},
    addBreadcrumb: () => {},
    captureException: note('exception'),
    captureMessage: note('message'),
  });
  return { reporter, sent };
};

test('a failure before the consent is known is reported once it is given', () => {
  const { reporter, sent } = create();
  reporter.captureException('damaged file');
  reporter.captureMessage('connected', 'info');
  expect(sent).toEqual([]);
  reporter.start(settings);
  reporter.captureException('later');
  expect(sent).toEqual(['start ', 'exception damaged file', 'message connected', 'exception later']);
});

test('an early failure is forgotten if the user does not allow reports', async () => {
  const { reporter, sent } = create();
  reporter.captureException('damaged file');
  await reporter.stop();
  reporter.start(settings);
  expect(sent).toEqual(['start ']);
});
