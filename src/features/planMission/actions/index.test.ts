import { PlanMissionActions } from '.';

test('the names of the actions, by which other features and stored actions know them', () => {
  const ofOrganisation =
    /^(SYNC_CURRENT_ORG|INITIATE_FETCH_REGISTER|CLEAR_ORG_REGISTER|SET_\w+_REGISTER|UPDATE_\w*REGISTER)/;
  const expected = Object.keys(PlanMissionActions).map((key) => {
    if (key === 'SET_MISSION_LOCATION_BY_USER_POSITION') return [key, 'set_mission_location_by_user_location'];
    return [key, `${ofOrganisation.test(key) ? 'planMission/' : ''}${key.toLowerCase()}`];
  });
  expect(PlanMissionActions).toEqual(Object.fromEntries(expected));
  expect(expected).toHaveLength(73);
  expect(expected.filter(([, type]) => type?.startsWith('planMission/'))).toHaveLength(10);
});
