import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MissionStatus, MissionType } from '@/features/missions/types';
import { Permissions, Roles } from '@/features/organisations/types';
import { buildDeviceEntry, buildMission, buildMissionResult, buildOrganisation, minute } from '@/testing/builders';
import { startApp } from '@/testing/startApp';
import { Home } from './Home';

jest.mock('@/features/home/screens/MissionList', () => ({ MissionList: () => 'list' }));
jest.mock('@/features/instantMission/screens/InstantMission', () => ({ InstantMission: () => 'instant' }));

const Stack = createNativeStackNavigator();
const { PILOT, PLANNER } = Roles;
const INSTANT = [Permissions.MISSION_INSTANT_MISSION];
const PLANNING = [Permissions.MISSION_ADD_OWN, Permissions.MISSION_SUBMIT];

const draw = async (slices: Parameters<typeof startApp>[1]) => {
  const { store } = await startApp([], slices);
  const { container } = render(
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="home" component={Home} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  return container.textContent;
};

test.each([
  [PLANNER, INSTANT, 'list', 'instant'],
  [PLANNER, [...PLANNING, ...INSTANT], 'list', 'instant'],
  [PLANNER, PLANNING, 'instant', 'list'],
  [PILOT, PLANNING, 'instant', 'instant'],
  [PILOT, PLANNING, 'list', 'list'],
  [PILOT, INSTANT, 'instant', 'instant'],
  [PILOT, INSTANT, 'list', 'list'],
  [PILOT, [Permissions.MISSION_ADD], 'instant', 'list'],
])('a %s with %j whose choice is "%s" gets "%s"', async (role, permissions, choice, home) => {
  const organisationList = [buildOrganisation({ roles: [role], permissions })];
  const isForInstantMission = choice === 'instant';
  expect(await draw({ MissionListReducer: { organisationList, orgSelected: 5, isForInstantMission } })).toBe(home);
});

const { FLYING, DONE_FLYING, ON_SITE, COMPLETED } = MissionStatus;
const { STANDARD, INSTANT_MISSION } = MissionType;

test.each([
  ['list', INSTANT, STANDARD, FLYING, null, false],
  ['list', INSTANT, STANDARD, FLYING, null, true],
  ['list', INSTANT, STANDARD, DONE_FLYING, null, false],
  ['instant', INSTANT, STANDARD, ON_SITE, null, false],
  ['instant', INSTANT, STANDARD, COMPLETED, null, false],
  ['instant', INSTANT, STANDARD, FLYING, minute(1), false],
  ['instant', PLANNING, INSTANT_MISSION, FLYING, null, false],
  ['list', PLANNING, INSTANT_MISSION, COMPLETED, null, false],
  ['instant', undefined, INSTANT_MISSION, FLYING, null, false],
])(
  'the home is the %s when %j is left of the permissions, and a %s is %s; another device took over: %s; an instant one is prepared: %s',
  async (...row) => {
    const [home, permissions, type, status, endTime, isPreparing] = row;
    const claim = { ...buildDeviceEntry({ endTime }), status: 'SYNCED' as const };
    const result = buildMissionResult({ status, localPrimaryDeviceInfo: claim });
    const prepared = isPreparing ? buildMissionResult({ id: 2, status: ON_SITE }) : undefined;
    const running = type === INSTANT_MISSION ? result : prepared;
    const slices = {
      MissionListReducer: {
        organisationList: permissions ? [buildOrganisation({ roles: [PLANNER], permissions })] : [],
        orgSelected: permissions ? 5 : ('INVALID' as const),
        missionList: [buildMission({ type })],
      },
      MissionResultsReducer: {
        missionResults: [result],
        instantMissionResult: running && {
          ...running,
          step: 'flying' as const,
          nextStep: 'post_mission' as const,
        },
      },
    };
    expect(await draw(slices)).toBe(home);
  },
);
