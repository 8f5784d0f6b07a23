import { getPlanMissionOrgStatuses } from '@/features/asyncState/selectors';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { pilotChangesOrganisation, refreshMissions } from '@/features/missions/actions/list';
import { getFallbackOrganisationId, getOrgList, getSelectedOrg } from '@/features/missions/selectors/list';
import { buildOrganisation } from '@/testing/builders';
import { refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import type { SelectedOrganisation } from '../../types';

const ORGANISATIONS = 'GET /mobileapi/user/organisations';

const refresh = async (
  answer: Parameters<typeof startFakeServer>[0],
  selected: SelectedOrganisation = 5,
  seconds = 1,
) => {
  startFakeServer({ 'GET /mobileapi/user/missions': [], ...answer });
  const { user } = signedIn.AuthReducer;
  const { dispatch, select } = await startApp([missionSyncRoot], {
    ...signedIn,
    AuthReducer: { user: { ...user, defaultOrganisationId: 8, personalOrganisationId: 6 } },
    MissionListReducer: { ...signedIn.MissionListReducer, orgSelected: selected },
  });
  jest.useFakeTimers();
  dispatch(refreshMissions());
  await pass(seconds);
  return select;
};

afterEach(() => {
  jest.useRealTimers();
});

const visible = (...ids: number[]) => ids.map((id) => buildOrganisation({ id }));
const hidden = buildOrganisation({ id: 8, permissions: [] });

test.each<[string, SelectedOrganisation, (typeof hidden)[], SelectedOrganisation, number | undefined]>([
  ['the choice stays', 5, visible(4, 5, 8), 5, undefined],
  ['the default is chosen', null, visible(4, 6, 8), 8, undefined],
  ['the personal one is chosen where the default shows no missions', null, [...visible(4, 6), hidden], 6, undefined],
  ['else the first is', null, visible(4, 3), 4, undefined],
  ['a choice that is gone is withdrawn', 5, visible(4, 6), 'INVALID', 6],
  ['nothing can be chosen', null, [hidden], 'INVALID', undefined],
])('%s', async (_, before, organisations, selected, fallback) => {
  const select = await refresh({ [ORGANISATIONS]: organisations }, before);
  expect(select(getSelectedOrg)).toBe(selected);
  expect(select(getFallbackOrganisationId)).toBe(fallback);
  expect(select(getOrgList)).toEqual(organisations.filter((organisation) => organisation !== hidden));
});

test('an organisation that the office has given back is selected again, unless the user has switched', async () => {
  const server = startFakeServer({ 'GET /mobileapi/user/missions': [], [ORGANISATIONS]: visible(4) });
  const { dispatch, select } = await startApp([missionSyncRoot], signedIn);
  jest.useFakeTimers();
  const retry = async (...ids: number[]) => {
    server.on(ORGANISATIONS, visible(...ids));
    dispatch(refreshMissions());
    await pass(1);
    return select(getSelectedOrg);
  };
  expect(await retry(4)).toBe('INVALID');
  expect(await retry(4)).toBe('INVALID');
  expect(await retry(4, 5)).toBe(5);
  expect(await retry(4)).toBe('INVALID');
  dispatch(pilotChangesOrganisation(4, 'INVALID'));
  expect(await retry(4, 5)).toBe(4);
});

test.each([
  ['Refused', refusal(500)],
  ['Fetch organisations failed', null],
  ['Fetch organisations timeout', silence],
])('if the list does not arrive, the old one is kept and the failure is recorded: %s', async (message, answer) => {
  const select = await refresh({ [ORGANISATIONS]: answer }, 5, 61);
  expect(select(getOrgList)).toEqual(visible(5));
  expect(select(getPlanMissionOrgStatuses)).toMatchObject({ 5: { status: 'error', error: { message } } });
});

test.each([null, undefined])('an organisation whose name and feature flags are %s is stored whole', async (missing) => {
  const select = await refresh({ [ORGANISATIONS]: [{ ...buildOrganisation(), name: missing, featureFlags: missing }] });
  expect(select(getOrgList)).toEqual([buildOrganisation({ name: 'Organisation 5', featureFlags: [] })]);
});
