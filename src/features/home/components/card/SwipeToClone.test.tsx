import { act, fireEvent, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { getClonedMissions } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { Permissions } from '@/features/organisations/types';
import { alerts } from '@/platform/alerts';
import { buildMission, buildMissionResult, buildOrganisation } from '@/testing/builders';
import { buildPlanningDetails } from '@/testing/buildPlanningDetails';
import { drawWith } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { refuseCloneOffline } from '../../service/refuseCloneOffline';
import { MissionListItem } from './MissionListItem';

// The real row measures its button before it opens, but in these tests nothing has a size.
let mockOpenRow: (() => void) | undefined;
jest.mock('react-native-gesture-handler/ReanimatedSwipeable', () => ({
  __esModule: true,
  default: (props: { onSwipeableOpen: () => void; children: ReactNode }) => {
    mockOpenRow = props.onSwipeableOpen;
    return props.children;
  },
}));

const QUESTION = 'Do you want to clone this mission?';

const swipe = async ({ isConnected = true, other = MissionStatus.COMPLETED, flag = 'orvaneCloneMissions' } = {}) => {
  const mission = buildMission({ id: 1, name: 'Dam survey' });
  const permissions = [Permissions.MISSION_ADD];
  const app = await startApp([], {
    ...signedIn,
    NativeCapabilitiesReducer: { isConnected },
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [buildOrganisation({ featureFlags: [flag], permissions })],
      missionList: [mission, buildMission({ id: 2, organisationId: 6 })],
    },
    MissionResultsReducer: { missionResults: [buildMissionResult({ id: 2, status: other })] },
    PlanMissionReducer: { missionPlanningDetails: [buildPlanningDetails()] },
  });
  mockOpenRow = undefined;
  const onSwipeItem = () => app.select(refuseCloneOffline);
  drawWith(app, <MissionListItem entry={{ mission }} onPressItem={() => {}} onSwipeItem={onSwipeItem} />);
  act(() => mockOpenRow?.());
  return app;
};

test.each([
  ['Yes', [1]],
  ['No', []],
])('the answer %s', async (answer, originals) => {
  const { select } = await swipe();
  expect(screen.getByText('Name').nextSibling?.textContent).toBe('Dam survey');
  fireEvent.click(screen.getByText(answer));
  expect(select(getClonedMissions).map(({ clonedFromMissionId }) => clonedFromMissionId)).toEqual(originals);
  expect(screen.queryByText(QUESTION)).toBeNull();
});

test.each([
  [{ flag: 'workgroups' }, 0],
  [{ other: MissionStatus.FLYING }, 0],
  [{ isConnected: false }, 1],
])('no clone is offered with %j', async (given, alertCount) => {
  const show = jest.spyOn(alerts, 'show').mockClear().mockResolvedValue('OK');
  await swipe(given);
  expect(screen.queryByText(QUESTION)).toBeNull();
  expect(show).toHaveBeenCalledTimes(alertCount);
});
