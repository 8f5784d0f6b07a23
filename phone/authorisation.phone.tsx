import { render, screen } from '@testing-library/react-native/pure';
import { control, goHome, layOutAll, natives, navigation, press, see, startSignedIn, store, until } from './walk';

const drawsSource = (id: string) =>
  until(`the source ${id}`, () => {
    layOutAll();
    for (const { props } of natives('MapView'))
      props.onMapChange({ nativeEvent: { type: 'DidFinishLoadingStyle', payload: '{}' } });
    return natives('ShapeSource').some(({ props }) => props.id.includes(id));
  });

const ring = [
  [149.12, -35.3],
  [149.13, -35.3],
  [149.13, -35.31],
  [149.12, -35.3],
];
const result = {
  flightStatus: 'CAN_FLY_CONDITIONS',
  ruleset: 'REOC',
  announcementList: ['Read <a href="https://example.test/fires">this</a>'],
  ruleOutcomes: [
    { code: '3', outcome: 'ADVISE', reason: [{ type: 'DAYTIME' }], message: '' },
    { code: '3', outcome: 'ADVISE', reason: [] },
    {
      code: '3',
      outcome: 'ADVISE',
      message: 'Lines cross the area',
      intersectingGeometry: { type: 'Polygon', coordinates: [ring] },
      reason: [{ type: 'ADVISORY', name: 'East line', message: 'Keep 30 m away', state: 'ACTIVATED' }],
    },
  ],
  ruleMessages: { 3: { name: 'Power lines', adviseMessage: 'Mind the lines' } },
};

const walkTheRule = async () => {
  await press('ADVISE, 1', 'Power lines', /East line/);
  await see('Keep 30 m away');
  await press('OK', 'View Rule');
  await see('Operating Rule 3');
  await press('OK');
};

beforeAll(startSignedIn);

test('an authorisation is drawn with all its cards, and acknowledged', async () => {
  const messageList = [{ from: 'Airspace desk', updateTime: '2030-05-01T00:00:00Z', message: 'Call the tower' }];
  const activeGridCellList = [{ cellId: 'A7', ceiling: { value: 90 } }, { cellId: '' }];
  await control('PATCH', 'missions/1001', { authorisation: { id: 55, messageList, activeGridCellList } });
  await press(/Dam survey/);
  await see('Slide to Activate Mission');
  const { getCurrentMission } = require('@/features/missions/selectors/list');
  await until('the authorisation', () => getCurrentMission(store().getState()).airspaceAuthorisationList.length > 0);
  await press(/Tap to Open/, /^Show 3 of/);
  await until(
    'its card',
    () => screen.queryAllByText(/Authorisation Number/, { includeHiddenElements: true }).length > 0,
  );
  navigation().navigate('airspaceAuthorisation');
  await see('CASA Automated Authorisation Instrument Created 55');
  await see('90ft AGL');
  await see('Call the tower');
  await drawsSource('operating-area');
  await press('Acknowledge');
  await until('the screen to close', () => !screen.queryByText('Call the tower'));
  await goHome();
});

test("a plan's check is drawn with its map and its windows", async () => {
  store().dispatch(require('@/features/airspace/actions').updateAirspaceCheckResult(result, {}));
  navigation().navigate('airspaceCheck');
  await see('Lines cross the area');
  await drawsSource('intersectingGeometry');
  await walkTheRule();
  await goHome();
});

test("an instant mission's check is drawn with its windows", async () => {
  const { Provider } = require('react-redux');
  const {
    InstantMissionAirspaceCheckSection,
  } = require('@/features/instantMission/components/InstantMissionAirspaceCheckSection');
  const state = store().getState();
  const checked = { ...state, InstantMissionReducer: { ...state.InstantMissionReducer, airspaceResult: result } };
  render(
    <Provider store={{ ...store(), getState: () => checked }}>
      <InstantMissionAirspaceCheckSection />
    </Provider>,
  );
  await press('ADVISE, 1');
  await see('Airspace Check Result');
  await walkTheRule();
});
