import { act, screen } from '@testing-library/react';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { buildSortie, minute } from '@/testing/builders';
import { openFlights, tap } from '@/testing/flightScreens';
import { PostFlightDocumentationList } from './PostFlightDocumentationList';

const List = () => (
  <PostFlightDocumentationList documentation={null} iconBackgroundColor="orange" hasPostFlightDurationEdit />
);

test.each([
  ['9 9 9 9 Save', '01:40:39', 6039],
  ['1 2 3 4 5 6 7 Save', '12:34:56', 45296],
  ['7 AC Backspace 4 5 Backspace Save', '00:00:04', 4],
  ['0 Save', '00:00:00', 0],
  ['Save', '00:02:00', undefined],
  ['5 Cancel', '00:02:00', undefined],
])('the keys %s leave the flight at %s', async (keys, shown, manualDuration) => {
  const sorties = [buildSortie({ startTime: minute(0), endTime: minute(2) })];
  const { result } = await openFlights({ missionDetail: List }, { sorties });
  await tap('Edit duration', ...keys.split(' '));
  screen.getByLabelText(`Duration ${shown}`);
  expect(result().sorties[0]?.manualDuration).toBe(manualDuration);
});

test('a duration typed for one flight is not used for the next one, which has started since', async () => {
  const flown = buildSortie({ startTime: minute(0), endTime: minute(2) });
  const { result, dispatch } = await openFlights({ missionDetail: List }, { sorties: [flown] });
  await tap('Edit duration', '5');
  const others = { ...flown, id: 32, unsavedId: 'theirs', number: 2 };
  await act(async () => dispatch(updateMissionResult({ ...result(), sorties: [flown, others] })));
  expect(screen.queryByText('Save')).toBeNull();
});
