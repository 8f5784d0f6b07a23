import { fireEvent, render, screen } from '@testing-library/react-native/pure';
import { control, expectNoProblems, press, see, startSignedIn, store, until } from './walk';

const touch = async (text: string) => {
  await see(text);
  fireEvent.press(screen.getAllByText(text).at(-1) as Parameters<typeof fireEvent.press>[0]);
};
const drawnIn = (type: string) =>
  screen.queryAllByLabelText('Schematic').flatMap((picture) => picture.findAll((one) => one.type === type));

beforeAll(startSignedIn);

test('the schematics are drawn, and an activity reaches the server', async () => {
  await touch('Bridge forms');
  await touch('Tap to Open');
  await until('the cards', () => screen.queryAllByLabelText(/^Show \d+ of/).length > 0);
  fireEvent.press(screen.getAllByLabelText(/^Show \d+ of/).at(-1) as Parameters<typeof fireEvent.press>[0]);
  await press('ADD MAINTENANCE ACTIVITY');
  await see('RPA needs to be selected');

  await press('Show the RPAs', 'Alpha', /Motor/, 'Show 2 of 3');
  await until('the PNG', () => drawnIn('Image').length > 0);
  expect(drawnIn('Image')[0]?.props.source.headers).toEqual({ Authorization: expect.stringMatching(/^Bearer ./) });

  await press('Show 1 of 3', /Propeller/, 'Show 2 of 3');
  await until('the SVG', () => drawnIn('RNSVGCircle').length > 0);
  await press(/Tap to Enlarge/, 'Ok');
  fireEvent.press(screen.getByRole('checkbox', { name: 'Inspect: Propeller Front left' }));
  await press('Note: Propeller Front left');
  await see('Please add in field maintenance notes');
  fireEvent.changeText(screen.getByPlaceholderText('Add More Information'), 'Chipped tip');
  await until('the note', () => Boolean(screen.queryByDisplayValue('Chipped tip')));
  fireEvent.press(screen.getAllByText('Save')[0] as Parameters<typeof fireEvent.press>[0]); // the dialog's
  await press('Show 3 of 3', /Unserviceable$/, 'Save');
  await see('Please explain why the RPA needs examination');
  await press('Confirm', /Declared Unserviceable/);
  await see('Chipped tip');

  const { getPendingInFieldMaintenanceActivities } = require('@/store/selectors');
  await until('the post', () => getPendingInFieldMaintenanceActivities(store().getState()).length === 0);
  expect((await control('GET', 'missions/1002')).mission.maintenanceLogs).toMatchObject([{ safeToUse: false }]);
});

test('a drawing is fitted into its square, and one that cannot be read leaves it empty', async () => {
  const { SvgPicture } = require('@/platform/svgPicture') as typeof import('@/platform/svgPicture');
  const draw = (svg: string) => render(<SvgPicture svg={svg} size={60} label="Schematic" />);
  draw('<svg width="400px" height="200"><style>.a{fill:red}</style><circle class="a" r="9"/></svg>');
  expect(drawnIn('RNSVGSvgView').concat(drawnIn('RNSVGSvgViewAndroid'))[0]?.props).toMatchObject({ vbWidth: 400 });
  expect(drawnIn('RNSVGCircle')[0]?.props.fill.payload >>> 0).toBe(0xffff0000);
  draw('<svg><g></svg>');
  expect(drawnIn('RNSVGGroup')).toEqual([]);
  expectNoProblems();
});
