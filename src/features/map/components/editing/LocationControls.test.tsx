import { act, screen } from '@testing-library/react';
import { cancelAirspaceCheck } from '@/features/airspace/actions';
import { FlightStatus } from '@/features/airspace/types';
import { navToMissionPlanningView } from '@/features/planMission/actions/navigation';
import { onNavToMissionLocationView } from '@/features/planMission/components/fields/location/locationEdits';
import { planMissionRoot } from '@/features/planMission/sagas/root';
import { drawWith } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { LocationControls } from './LocationControls';

type App = Awaited<ReturnType<typeof startApp>>;

test.each([
  ['a new plan', ({ dispatch }: App) => dispatch(navToMissionPlanningView())],
  ['a plan that was not checked', ({ store }: App) => onNavToMissionLocationView(store)],
  ['a circle that was cleared', ({ dispatch }: App) => dispatch(cancelAirspaceCheck())],
])('the map shows no check result for %s', async (_, begin) => {
  const app = await startApp([planMissionRoot], {
    ...signedIn,
    NativeCapabilitiesReducer: { isConnected: false },
    AirspaceReducer: { airspaceResult: { flightStatus: FlightStatus.CAN_FLY } },
  } as never);
  await act(async () => drawWith(app, <LocationControls hasLayers />));
  const button = screen.getByRole('button', { name: 'Airspace check result' });
  expect(button.getAttribute('aria-disabled')).toBeNull();
  await act(async () => void begin(app));
  expect(button.getAttribute('aria-disabled')).toBe('true');
});
