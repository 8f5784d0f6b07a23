import { fireEvent, render, screen } from '@testing-library/react-native/pure';
import { control, expectNoProblems, press, see, startSignedIn, store, touch, until } from './walk';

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
  const png = drawnIn('Image')[0]?.props;
  // Android ignores the headers of a picture unless its source is a list.
  expect(png?.source).toMatchObject([{ headers: { Authorization: expect.stringMatching(/^Bearer ./) } }]);

  await press('Show 1 of 3', /Propeller/, 'Show 2 of 3');
  await until('the SVG', () => drawnIn('RNCWebView').length > 0);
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

test('a drawing cannot get out of its picture', () => {
  const { SvgPicture } = require('@/platform/svgPicture') as typeof import('@/platform/svgPicture');
  const svg = '<svg>")}</style><img src="https://elsewhere.test/a">\\\n</svg>';
  render(<SvgPicture svg={svg} size={60} label="Schematic" />);
  const view = drawnIn('RNCWebView')[0]?.props;
  const address = /url\("data:image\/svg\+xml;charset=utf-8,([^"<\\\s]*)"\)/.exec(view?.newSource.html)?.[1];
  expect([decodeURIComponent(address ?? ''), view?.javaScriptEnabled]).toEqual([svg, false]);
  expectNoProblems();
});
