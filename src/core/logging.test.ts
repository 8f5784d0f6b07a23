import { crashReporter } from '@/platform/crashReporter';
import { network } from '@/platform/network';
import type { NetworkReport } from '@/platform/network/types';
import { ApiError } from './errors';
import { logException, serializeError } from './logging';

const capture = jest.spyOn(crashReporter, 'captureException').mockImplementation(() => {});
const breadcrumb = jest.spyOn(crashReporter, 'addBreadcrumb').mockImplementation(() => {});
const report = { type: 'wifi', details: null, isInternetReachable: true };

const settle = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(() => jest.clearAllMocks());

it.each([
  ['is captured online', { ...report, isConnected: true }, 1],
  ['is only noted offline', { ...report, isConnected: false }, 0],
])('a call without a reply %s', async (_, state, captured) => {
  jest.spyOn(network, 'current').mockResolvedValue(state as NetworkReport as never);
  logException(new ApiError('Network Error', 'request'), 'fetchMissions');
  await settle();
  expect([capture.mock.calls.length, breadcrumb.mock.calls.length]).toEqual([captured, 1 - captured]);
  if (!captured)
    expect(breadcrumb).toHaveBeenCalledWith({
      category: 'known-issue',
      level: 'warning',
      message: 'fetchMissions: Network Error',
      data: expect.objectContaining({ type: 'request', OV_context: 'fetchMissions' }),
    });
});

it('captures whatever was thrown', () => {
  const loop: { self?: unknown } = {};
  loop.self = loop;
  for (const thrown of ['timeout', { code: 7 }, undefined, loop]) logException(thrown, 'SAGA:x');
  expect(capture.mock.calls.map(([error]) => (error as Error).message)).toEqual([
    'timeout',
    '{"code":7}',
    'undefined',
    '[object Object]',
  ]);
  expect(capture).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ tags: { OV_context: 'SAGA:x' } }));
});

it('reports neither reply bodies nor the headers of a request', () => {
  const refused = new ApiError('Refused', 'response', { email: 'ada@example.com' }, 403);
  const raw = Object.assign(new Error('Refused'), { status: 403, config: { headers: { Authorization: 'Bearer x' } } });
  for (const error of [refused, raw]) {
    expect(serializeError(error)).toMatchObject({ status: 403, message: 'Refused', stack: expect.any(String) });
    expect(JSON.stringify(serializeError(error))).not.toMatch(/ada|Bearer/);
  }
});
