import { AuthorisationStatus } from '@/features/airspace/types';
import type { AirspaceAuthorisation } from '@/features/airspaceAuthorisation/types';
import { Serviceability } from '@/features/maintenance/types';
import { LocationFeatureType } from '@/features/map/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import type { Authority } from '@/features/planMission/types';
import { buildFormResponse, buildMission, buildMissionResult } from '@/testing/builders';
import { MissionOutcome, MissionStatus } from '../types';
import {
  getAirspaceAuthorityCertificate,
  getAuthorityIdentifierAndDateRange,
  getAuthorityName,
  getLatestAirspaceAuthorisation,
  getRPIC,
} from './authorities';
import { calcDuration, millisecondToHMS } from './flights/durations';
import { getServiceabilitySignoffMobileCommand } from './flights/serviceabilitySignoff';
import { updateUnlistedDetails } from './flights/unlisted';
import { missionListGroupedByDate } from './missionCards';
import { calculateFinalFormResponses, reduceMissionData } from './missionData';
import { getBearing, getLotamCenterCoordinate } from './noticePosition';
import { compareMissionStatus, mapMissionStatusToNumber, mapUnableToSyncMissionStatusToNumber } from './status';

test('statuses are ordered', () => {
  const { COMPLETED, CANCELLED, AWAITING_SYNC, DRAFT, DONE_FLYING, FLYING, FINALISED } = MissionStatus;
  expect(compareMissionStatus(COMPLETED, CANCELLED)).toBe(0);
  expect(mapMissionStatusToNumber(AWAITING_SYNC)).toBeLessThan(mapMissionStatusToNumber(DRAFT));
  expect([COMPLETED, CANCELLED, FINALISED].map(mapUnableToSyncMissionStatusToNumber)).toEqual([0, 8, 9]);
  expect([false, true].map((back) => compareMissionStatus(DONE_FLYING, FLYING, back))).toEqual([1, -1]);
});

test('durations', () => {
  const hour = 3600_000;
  expect([0, 59_999, hour - 1, hour, 100 * hour].map(millisecondToHMS)).toEqual([
    '00:00',
    '00:59',
    '59:59',
    '01:00:00',
    '100:00:00',
  ]);
  expect(calcDuration('2026-12-01T10:00:00Z', '2026-12-01T21:01:05+10:00')).toBe('01:01:05');
  expect(calcDuration('2026-12-01T10:00:00Z', 'soon')).toBe('Invalid');
  expect(calcDuration(new Date().toISOString(), null)).toBe('00:00');
});

test('an entry that the crew has typed in is in its list once', () => {
  const [first, second] = ['r1', 'r2'].map((id) => ({ id }));
  expect(updateUnlistedDetails(undefined, first)).toEqual([first]);
  expect(updateUnlistedDetails([{ id: 'r1' }], first)).toEqual([first]);
  expect(updateUnlistedDetails([{ id: 'r1' }], second)).toEqual([first, second]);
  expect(updateUnlistedDetails(undefined, null)).toBeUndefined();
});

test('answers replace unfinished ones of the same form', () => {
  const unfinished = buildFormResponse({ completed: false });
  const finished = buildFormResponse({ completed: true });
  const other = buildFormResponse({ completed: false, formId: 62 });
  const added = buildFormResponse({ values: {} });
  expect(calculateFinalFormResponses([unfinished, finished, other], [added])).toEqual([added, finished, other]);

  const result = buildMissionResult({ outcome: MissionOutcome.COMPLETED, actualEndTime: 'then' });
  const step = WorkflowStep.WFS_PRE_MISSION;
  expect(
    reduceMissionData(result, { missionId: 1, status: MissionStatus.ON_SITE, step, formResponses: [added] }),
  ).toMatchObject({
    status: MissionStatus.ON_SITE,
    outcome: MissionOutcome.COMPLETED,
    actualEndTime: undefined,
    dirty: true,
    formResponses: { [step]: [added] },
  });
});

test('authorities and authorisations are named', () => {
  const authority = {
    identifier: 'A-1',
    startDate: '2026-01-02T00:00:00Z',
    expiryDate: null,
    organisation: { id: 1, name: 'Harbour Survey' },
    authorityType: { name: 'Operator Certificate', abbreviation: null, hasIdentifier: true, identifierLabel: 'No.' },
  } as unknown as Authority;
  expect(getAuthorityName(authority)).toBe("Harbour Survey's Operator Certificate");
  expect(getAuthorityIdentifierAndDateRange(authority, 'UTC', { dateFormat: 'DD/MM/YYYY' })).toBe(
    'No. A-1 (02/01/2026)',
  );
  expect(getAuthorityName({ ...authority, authorityType: null })).toBe('Authority Approval');

  const authorisation = (status: AuthorisationStatus, updateTime: string) =>
    ({ status, updateTime }) as AirspaceAuthorisation;
  const old = authorisation(AuthorisationStatus.APPROVED, '2026-01-01T10:00:00Z');
  const same = authorisation(AuthorisationStatus.PENDING, '2026-01-01T10:00:00Z');
  const rejected = authorisation(AuthorisationStatus.REJECTED, '2026-01-02T10:00:00Z');
  expect(getLatestAirspaceAuthorisation([old, same, rejected])).toBe(same);
  expect(getLatestAirspaceAuthorisation([rejected])).toBeUndefined();
  const operatorsCertificate = { identifier: 'X1', authorityType: { abbreviation: '', identifierLabel: '' } };
  expect(getAirspaceAuthorityCertificate({ operatorsCertificate })).toBe(' : X1');
  expect(getRPIC(buildMission().missionCrewDetails)).toBe('Ada Okafor');
});

test('a notice lies at its point, else in the middle of its area', () => {
  const area = {
    name: '',
    type: LocationFeatureType.DANGER,
    geometry: {
      type: 'Polygon' as const,
      coordinates: [
        [
          [0, 0],
          [4, 0],
          [4, 2],
          [0, 0],
        ],
      ],
    },
  };
  const point = { ...area, geometry: { type: 'Point' as const, coordinates: [7, 8] } };
  expect(getLotamCenterCoordinate({ location: [area, point] })).toEqual([7, 8]);
  expect(getLotamCenterCoordinate({ location: [area] })).toEqual([2, 1]);
  const west = getBearing([0, 0], [-1, 0]);
  expect(west?.bearing).toBeCloseTo(270);
  expect(west?.distance).toBeCloseTo(60, 0);
});

test('a sign-off is sent with its issues as text', () => {
  const signoff = { rpaId: 1, unlistedRpaId: null, serviceability: Serviceability.UNSERVICEABLE };
  const reasons = getServiceabilitySignoffMobileCommand([
    { ...signoff, reason: 'loose', unserviceablePresetIssuesIndex: [true, false, true] },
    { ...signoff, unserviceablePresetIssuesIndex: [] },
  ]).map(({ reason }) => reason);
  expect(reasons).toEqual(['Hard Landing.\tAirframe Issue.\tloose', '']);
});

test('missions are grouped by their date in UTC', () => {
  const missions = ['2024-03-05T23:30:00+10:00', '2024-03-05T01:00:00+10:00', undefined, null, '2024-03-05T12:00:00Z'];
  const days = missionListGroupedByDate(
    missions.map((missionDate) => ({ missionDate })),
    'missionDate',
  );
  expect(Object.entries(days).map(([day, list]) => [day.slice(0, 10), list.length])).toEqual([
    ['2024-03-05', 2],
    ['2024-03-04', 1],
    ['Invalid da', 2],
  ]);
});
