import { act, fireEvent, screen } from '@testing-library/react';
import { buildMember, buildPlanningDetails, COMMANDER, PILOT, SPOTTER } from '@/testing/buildPlanningDetails';
import { drawWith } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { forceUpdateCrew } from '../../actions/draft';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { groupListItems } from '../../rules/listGroups';
import { getNewMissionCrew } from '../../selectors';
import { INITIAL_NEW_MISSION_DETAILS, type MissionCrewEntry } from '../../types';
import { CrewSelectionContent } from './CrewSelectionContent';

const ADA = { personId: 11, missionRoleId: COMMANDER.id };
const spotter = (personId: number) => ({ personId, missionRoleId: SPOTTER.id });
const personnel = [
  buildMember(11, 'Ada', 'Okafor'),
  buildMember(1, 'Ben', 'Young'),
  buildMember(2, 'Cy', 'adams'),
  buildMember(3, 'Di', 'Moss'),
];

const open = async (others: MissionCrewEntry[], isLocked = false) => {
  const app = await startApp([], {
    ...signedIn,
    PlanMissionReducer: {
      isLocked,
      missionPlanningDetails: [buildPlanningDetails({ personnel })],
      newMissionDetails: { ...INITIAL_NEW_MISSION_DETAILS, missionCrew: [ADA, ...others] },
    },
  });
  const dispatch = jest.spyOn(app.store, 'dispatch');
  drawWith(app, <CrewSelectionContent onBack={() => {}} />);
  const checks = () => dispatch.mock.calls.map(([action]) => action).filter(initiateFetchRegisterStatuses.match);
  return { ...app, crew: () => app.select(getNewMissionCrew), checks };
};
const press = (...names: (string | RegExp)[]) => {
  for (const name of names) fireEvent.click(screen.getAllByRole('button', { name }).at(-1) as HTMLElement);
};

test('a chosen pilot is checked at once and stored by "Select"; a person without a role is neither', async () => {
  const { crew, checks } = await open([]);
  press(/^Crew Member/);
  expect(screen.getAllByText(/^(Ada|Ben|Cy|Di) /).map(({ textContent }) => textContent)).toEqual([
    'Cy adams',
    'Di Moss',
    'Ben Young',
  ]);
  fireEvent.click(screen.getByLabelText('Di Moss'));
  press(/^Role/);
  expect(screen.queryByText(COMMANDER.name)).toBeNull();
  const warnings = () => screen.queryAllByText(/^Without a role/);
  expect(warnings()).toHaveLength(1);
  press('Pilot');
  expect(warnings()).toHaveLength(0);
  press('Add crew member', /^Crew Member/);
  expect(screen.getAllByText('Di Moss')).toHaveLength(1);
  fireEvent.click(screen.getByLabelText('Ben Young'));

  const pilot = { personId: 3, missionRoleId: PILOT.id };
  expect(checks().map(({ payload }) => payload.missionCrew)).toEqual([[pilot]]);
  expect(crew()).toEqual([ADA]);
  expect(warnings()).toHaveLength(1);
  press('Select');
  expect(crew()).toEqual([ADA, pilot]);
});

test('closing a card keeps the other cards, also of people who have left the organisation', async () => {
  const { crew } = await open([1, 2, 3, 99].map(spotter));
  press('Remove Cy adams', 'Select');
  expect(crew()).toEqual([ADA, ...[1, 3, 99].map(spotter)]);
});

test('changes by the office while the crew is being chosen are kept', async () => {
  const { crew, dispatch } = await open([1, 2].map(spotter));
  press('Remove Cy adams');
  act(() => void dispatch(forceUpdateCrew([ADA, ...[2, 3].map(spotter)])));
  press('Select');
  expect(crew()).toEqual([ADA, spotter(3)]);
});

test('a locked crew cannot be changed', async () => {
  await open([spotter(1)], true);
  const usable = screen.getAllByRole('button').filter((button) => button.getAttribute('aria-disabled') !== 'true');
  expect(usable.map(({ textContent }) => textContent)).toEqual(['Back']);
});

test.each([
  [4, { North: ['c'], 'Other Workgroups': ['a', 'B'] }],
  [9, { 'Other Workgroups': ['a', 'B', 'c'] }],
])('a list is grouped by workgroup %d', (selectedWorkgroupId, expected) => {
  const items = [
    { id: 1, label: 'c', workgroupIdList: [4, 9] },
    { id: 2, label: 'B', workgroupIdList: [5] },
    { id: 3, label: 'a' },
  ];
  const workgroups = [{ id: 4, name: 'North' }];
  const groups = groupListItems(items, { selectedWorkgroupId, workgroups, enabledGroupings: true });
  expect(groups.map((group) => [group.title, group.items.map(({ label }) => label)])).toEqual(Object.entries(expected));
});
