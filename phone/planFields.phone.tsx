import { fireEvent, screen } from '@testing-library/react-native/pure';
import { found, press, see, startSignedIn, store, until } from './walk';

const plan = () => store().getState().PlanMissionReducer;

const tick = async (role: 'radio' | 'checkbox' | 'tab', name: string | RegExp) =>
  fireEvent.press(await found(`the ${role} ${name}`, () => screen.queryAllByRole(role, { name })[0]));
const enter = async (label: string, text: string) => {
  const input = await found(label, () => screen.queryByLabelText(label));
  fireEvent.changeText(input, text);
  fireEvent(input, 'submitEditing');
};

beforeAll(async () => {
  await startSignedIn();
  await tick('tab', 'Drafts');
  await press(/Roof draft/);
  await until('the draft', () => plan().newMissionDetails.name === 'Roof draft');
  await see('OBJECTIVES');
});

test('the flight radius is changed', async () => {
  await press(/^Radius/);
  await tick('radio', '500m');
  await press('OK');
  await until('the circle', () => plan().newMissionLocation.flightAreaRadius === 500);
});

test('RPAs and equipment are picked', async () => {
  await press('RPA');
  await tick('checkbox', /^Mule/);
  await press('Done', 'Equipment');
  await tick('checkbox', 'Field monitor');
  await press('Done');
  await until('the choice', () => plan().newMissionDetails.equipmentIds.includes(73));
  expect(plan().newMissionDetails.craftIds).toContain(43);
});

test('the planning rows open and take their values', async () => {
  await press('Planned Time');
  await see(/^UTC: +\d\d\/\d\d\/\d{4} \d\d:\d\d/);
  await press('Estimated Duration');
  await enter('Hours', '2');
  await see(/^2 h \d+ m$/);
  await press('Expected Maximum Height');
  await enter('Expected Maximum Height', '250');
  await see('250 ft AGL');
  await press('Radio Frequencies');
  await enter('Radio Frequencies', '126.7');
  await see('126.7');
  await press('Crew Notes');
  await enter('Crew Notes', 'Meet at the gate');
  expect(plan().newMissionDetails.crewNotes).toBe('Meet at the gate');
});

test('all workflows are offered in a picker', async () => {
  await press('Workflow', 'View All');
  await see('Done');
  expect(screen.queryAllByRole('radio').length).toBeGreaterThan(3);
  await press('Done');
  await until('the form', () => screen.queryAllByRole('radio').length === 0);
});
