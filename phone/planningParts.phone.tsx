import { cleanupAsync, fireEvent, render, screen } from '@testing-library/react-native/pure';
import { Provider } from 'react-redux';
import { goHome, layOutAll, natives, navigation, press, see, startSignedIn, store, until } from './walk';

const RIDGE_SURVEY = 13;
const plan = () => store().getState().PlanMissionReducer;
const label = () => natives('SymbolLayer').find(({ props }) => props.id === 'radiusFlightArea_symbolLayer_0');

beforeAll(startSignedIn);

test("the crew screen offers the organisation's people and roles", async () => {
  await until('the planning details', () => plan().missionPlanningDetails.some(({ personnel }) => personnel.length));
  navigation().navigate('crewSelection');
  await press(/^Crew Member/);
  await see('Sam Ito');
  fireEvent.press(screen.getByRole('radio', { name: 'Sam Ito' }));
  await press(/^Role/, /^(Remote )?Pilot$/, 'Select');
  expect(plan().newMissionDetails.missionCrew).toHaveLength(1);
});

test('the location screen draws the flight area, takes it up for editing and leaves it as it was', async () => {
  const { updateMissionLocation } = require('@/features/planMission/actions/draft');
  const { initCircle } = require('@/features/planMission/rules/flightArea');
  store().dispatch(updateMissionLocation(null, 80, [initCircle([149.1, -35.3], 80)]));
  const { newMissionLocation } = plan();
  navigation().navigate('missionLocation');
  await until('the map to be prepared', () => {
    layOutAll();
    return natives('MapView').length > 0;
  });
  natives('MapView')[0]?.props.onMapChange({ nativeEvent: { type: 'DidFinishLoadingStyle', payload: '{}' } });
  await until('the flight area', () => JSON.stringify(label()?.props.reactStyle ?? '').includes('80m'));

  await press('Edit flight area');
  await see('Radius');
  await until('the check', () => Boolean(store().getState().AirspaceReducer.airspaceResult));
  await press('Airspace check result', /Tap to Close/, 'Save');
  await see('Location');
  expect(plan().newMissionLocation).toBe(newMissionLocation);
  await goHome();
});

test('a move of the map takes the flight area along', async () => {
  navigation().navigate('missionLocation');
  await until('the map', () => {
    layOutAll();
    return natives('MapView').length > 0;
  });
  const tell = (type: string, payload: object) =>
    natives('MapView')[0]?.props.onMapChange({ nativeEvent: { type, payload: JSON.stringify(payload) } });
  tell('DidFinishLoadingStyle', {});
  await press('Edit flight area');
  await see('Radius');
  for (const zoom of [15, 16])
    tell('MapIdle', {
      properties: { center: [149.102, -35.304], zoom, bounds: { sw: [149.1, -35.308], ne: [149.104, -35.3] } },
    });
  await until('the new circle', () => Boolean(label()) && !JSON.stringify(label()?.props.reactStyle).includes('"80m'));
  screen.getByTestId('template-pin');
  await press('Save');
  expect(plan().newMissionLocation.centralCoordinate?.longitude).toBeCloseTo(149.102, 3);
  await goHome();
});

test('a card that is swiped open asks before it clones', async () => {
  const { changeOrganisation } = require('@/features/missions/actions/list');
  store().dispatch(changeOrganisation(RIDGE_SURVEY));
  const rows = () => screen.UNSAFE_root.findAll(({ props }) => Boolean(props.onSwipeableOpen));
  await until('the rows', () => rows().length > 0);
  await until('the planning details', () =>
    plan().missionPlanningDetails.some(({ organisationId }) => organisationId === RIDGE_SURVEY),
  );
  rows()[0]?.props.onSwipeableWillOpen();
  await see('Cloning mission');
  rows()[0]?.props.onSwipeableOpen();
  await see('Do you want to clone this mission?');
  await press('No');
});

test("a plan offers the organisation's projects", async () => {
  await press('Plan a mission', 'Project', 'View All');
  await see('Levee 2030');
  await press('Done');
});

test('hints and the comms panel are drawn', async () => {
  const { HintText } = require('@/features/planMission/components/hints/HintText');
  const { NewMissionHintsOverview } = require('@/features/planMission/components/hints/NewMissionHintsOverview');
  const { ApprovalCommsSidePanel } = require('@/features/planMission/components/comms/ApprovalCommsSidePanel');
  const { DiscussionBadge } = require('@/features/planMission/components/comms/DiscussionBadge');
  await cleanupAsync();
  render(
    <Provider store={store()}>
      <NewMissionHintsOverview />
      <HintText content="<p>Name  the mission</p>" />
      <DiscussionBadge onPress={() => {}} />
      <ApprovalCommsSidePanel isDrawerOpen onBack={() => {}} />
    </Provider>,
  );
  await see('Name the mission');
  fireEvent.changeText(screen.getByPlaceholderText('Text Message'), 'May we?');
  await see(/once the draft has been synced/);
});
