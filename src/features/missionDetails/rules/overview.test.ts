import { appColors } from '@/core/palette';
import { MissionStatus } from '@/features/missions/types';
import { MissionSubStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import { buildMission } from '@/testing/builders';
import { getOnTopFlightStatus, type Standing, setupLocationName } from './overview';

const { READY_TO_FLY, FLYING, COMPLETED, FINALISED } = MissionStatus;
const { rtfColor, flyingColor, planned, completedColor, finalisedColor } = appColors;

test.each<[Partial<Standing>, string | undefined, string]>([
  [{ status: READY_TO_FLY, hasApproval: true }, 'APPROVED', rtfColor],
  [{ status: FLYING }, 'READY TO FLY', rtfColor],
  [{ status: FLYING, sortieStatus: SortieStatus.STARTED }, 'FLYING', flyingColor],
  [{ status: FLYING, sortieStatus: SortieStatus.ABORTED }, 'ABORTED', planned],
  [{ status: FINALISED }, undefined, finalisedColor],
  [{ status: FINALISED, isDevicePrimaryRole: false }, undefined, finalisedColor],
  [{ status: COMPLETED, isDevicePrimaryRole: false }, 'COMPLETED', completedColor],
  [{ status: COMPLETED, subStep: MissionSubStep.TAKEOVER_PRIMARY_ROLE }, 'TAKEOVER', rtfColor],
])('the flag of %j says %s', (standing, label, colour) => {
  expect(getOnTopFlightStatus({ isDevicePrimaryRole: true, hasApproval: false, ...standing })).toEqual({
    label,
    colour,
  });
});

test('a mission with the same name as its location shows the coordinates', () => {
  const { location } = buildMission();
  const name = 'North pier';
  expect(setupLocationName({ name: 'Survey', location })).toBe(name);
  expect(setupLocationName({ name, location })).toBe(`33°59'24"S   151°0'36"E`);
  expect(setupLocationName({ name, location: location && { ...location, features: [] } })).toBe('No Location Recorded');
});
