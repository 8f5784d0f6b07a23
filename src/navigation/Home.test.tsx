import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { Permissions, Roles } from '@/features/organisations/types';
import { buildOrganisation } from '@/testing/builders';
import { startApp } from '@/testing/startApp';
import { Home } from './Home';

jest.mock('@/features/home/screens/MissionList', () => ({ MissionList: () => 'list' }));
jest.mock('@/features/instantMission/screens/InstantMission', () => ({ InstantMission: () => 'instant' }));

const Stack = createNativeStackNavigator();
const { PILOT, PLANNER } = Roles;
const INSTANT = [Permissions.MISSION_INSTANT_MISSION];
const PLANNING = [Permissions.MISSION_ADD_OWN, Permissions.MISSION_SUBMIT];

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
  const { store } = await startApp([], {
    MissionListReducer: {
      organisationList: [buildOrganisation({ roles: [role], permissions })],
      orgSelected: 5,
      isForInstantMission: choice === 'instant',
    },
  });
  const { container } = render(
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="home" component={Home} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  expect(container.textContent).toBe(home);
});
