import { fireEvent, screen } from '@testing-library/react-native/pure';
import { Dimensions } from 'react-native';
import { layOutAll, natives, navigation, press, see, startSignedIn, until } from './walk';

const tapMap = (coordinates: [number, number]) => {
  const payload = JSON.stringify({ type: 'Feature', geometry: { type: 'Point', coordinates }, properties: {} });
  natives('MapView')[0]?.props.onPress({ nativeEvent: { type: 'press', payload } });
};

beforeAll(startSignedIn);

test('a tap on the airspace map is checked and drawn', async () => {
  navigation().navigate('airspace');
  await until('the map', () => {
    layOutAll();
    return natives('MapView').length > 0;
  });
  natives('MapView')[0]?.props.onMapChange({ nativeEvent: { type: 'DidFinishLoadingStyle', payload: '{}' } });
  tapMap([149.12, -35.3]);
  await see('IMPORTANT NOTICE');
  await press('OK');
  await until('the verdict on the map', () =>
    natives('SymbolLayer').some(({ props }) => JSON.stringify(props.reactStyle).includes('MARKER_AIRSPACE_ADVISE')),
  );
});

test('the card shows the rules, their reasons and the conditions', async () => {
  await press('Airspace check result');
  await see('FLY WITH CONDITIONS');
  await press(/^ADVISE/, 'Power lines');
  await see(/KV/);
  await press('View Rule');
  await see('Operating Rule 3');
  await press('OK', /^Time window/);
  await see('Location Timezone: Australia/Sydney');
  await press('Cancel', /^Flight height/);
  fireEvent.changeText(screen.getByLabelText('Manually Enter'), '500');
  await press('Save');
  await see(/YOU CANNOT FLY HERE/);
  fireEvent.press(screen.getByRole('tab', { name: 'INFO' }));
  await until('the other tab', () => !screen.queryByRole('button', { name: /^Flight height/ }));
  await press(/YOU CANNOT FLY HERE/);
});

test('notifications count as read once their tab has gone', async () => {
  await press('Notifications, unread');
  await see('Visit Website');
  fireEvent.press(screen.getByRole('tab', { name: 'HELP AND RESOURCES' }));
  await see('MyCASA Portal');
  await press('Close', 'Notifications');
});

test('sideways the card is split, and opens its conditions and rules', async () => {
  const turned = { ...Dimensions.get('window'), width: 844, height: 390 };
  Dimensions.set({ window: turned, screen: turned });
  await press('Airspace check result', /^Ruleset/);
  await see('Set Ruleset');
  fireEvent.press(screen.getAllByRole('radio')[1] as never);
  await press(/^BLOCK/, 'Height', 'View Rule');
  await see('Operating Rule 4');
  await press('OK', /YOU CANNOT FLY HERE/);
});
