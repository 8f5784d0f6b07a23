import { render, screen } from '@testing-library/react';
import { HeightUnit } from '@/core/constants/units';
import { type DisplayableMission, MissionType } from '@/features/missions/types';
import type { Organisation } from '@/features/organisations/types';
import { buildMission, buildOrganisation } from '@/testing/builders';
import { OnPhone } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { DetailsView } from './DetailsView';

const { INSTANT_MISSION, ORVANE_BACKUP } = MissionType;

test.each<[HeightUnit, Partial<DisplayableMission>, string]>([
  [HeightUnit.FEET, {}, '120 ft'],
  [HeightUnit.METRE, {}, '120 m'],
  [HeightUnit.METRE, { type: INSTANT_MISSION }, '120 ft'],
  [HeightUnit.METRE, { type: ORVANE_BACKUP, originalMissionType: INSTANT_MISSION }, '120 ft'],
])('with heights in %s, the one of %j is shown as %s', async (heightUnit, fields, shown) => {
  const unitsPreferences = { heightUnit } as Organisation['unitsPreferences'];
  const { store } = await startApp([], {
    MissionListReducer: { ...signedIn.MissionListReducer, organisationList: [buildOrganisation({ unitsPreferences })] },
  });
  render(
    <OnPhone store={store}>
      <DetailsView mission={buildMission({ maximumHeight: 120, ...fields })} />
    </OnPhone>,
  );
  expect(screen.getByText(/^120/).textContent).toBe(shown);
});
