import { act, screen, waitFor } from '@testing-library/react';
import { app } from '@/core/app';
import {
  deleteAuthTokens,
  getAccessToken,
  getExternalAirspaceAccessToken,
  replaceAuthTokens,
  setExternalAirspaceAccessToken,
} from '@/core/tokens';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { fetchMissionPlanningDetails, setMissionPlanningOrgStatus } from '@/features/planMission/actions/organisation';
import { updateDraftMissionFlyingStatus } from '@/features/planMission/actions/saving';
import { getIsAutoSync } from '@/features/settings/selectors';
import { navigate } from '@/navigation/service/navigation';
import { files } from '@/platform/files';
import { refusal, silence } from '@/testing/fakeServer';
import {
  ada,
  authorize,
  ben,
  endedSessions,
  heldBack,
  onRoute,
  open,
  press,
  routes,
  server,
  settle,
  storedTokens,
  tokensOf,
  working,
} from '@/testing/signInScreens';
import { logoutUser, navToInteractionView, verifyLoginForAuthentication } from './actions';
import { getHeldSignIn } from './rules/heldSignIn';
import { getAuthUser, getIfOnVerify, getLastLoginUser } from './selectors';

test('in manual mode, an open plan asks for a sign-in only when the user sends something', async () => {
  await replaceAuthTokens(tokensOf('old'));
  const { dispatch } = await open({ ...working, SystemSettingsReducer: { isAutoSync: false } });
  await onRoute('mainStack home');
  await act(async () => navigate('planMission'));
  for (const picker of ['', ' missionLocation']) {
    if (picker) await act(async () => navigate('missionLocation'));
    await act(async () => dispatch(navToInteractionView()));
    expect(routes()).toBe(`mainStack home planMission${picker}`);
  }
  await act(async () => {
    dispatch(updateDraftMissionFlyingStatus(true));
    dispatch(navToInteractionView());
  });
  await onRoute('mainStack home planMission missionLocation loginStack verification');
});

describe('when the session has ended', () => {
  const endedSession = async () => {
    await replaceAuthTokens(tokensOf('old'));
    const phone = await open(working);
    await onRoute('mainStack home');
    await waitFor(() => expect(phone.actions).toContain('set_last_refreshed_app_version')); // requests the user too
    await act(async () => navigate('missionDetail', { missionId: 1 }));
    await act(async () => {
      phone.dispatch(navToInteractionView());
      phone.dispatch(navToInteractionView()); // several requests of one refresh are refused
    });
    await onRoute('mainStack home missionDetail loginStack verification');
    return phone;
  };

  test('the same person returns to where they were', async () => {
    const { select } = await endedSession();
    await deleteAuthTokens(); // as on a phone that was set up from a backup
    authorize.mockRejectedValueOnce(new Error('cancelled'));
    await press('Verify');
    await waitFor(() => expect(screen.queryByText('Verifying...')).toBeNull());
    server.on('GET /mobileapi/user/preferences', silence); // the return to a flight must not wait for them
    await press('Verify');
    await onRoute('mainStack home missionDetail');
    expect(select(getIfOnVerify)).toBe(false);
    expect(select(getMissionResultList)).toHaveLength(1);
    expect(await getAccessToken()).toBe('ada');
  });

  test.each([
    ['error', true],
    ['success', false],
  ] as const)(
    'an organisation whose sync ended in %s is synced again during a mission: %s',
    async (status, isAsked) => {
      const { dispatch, actions } = await endedSession();
      await act(async () => dispatch(setMissionPlanningOrgStatus(5, status)));
      await press('Verify');
      await onRoute('mainStack home missionDetail');
      await settle();
      expect(actions.includes(fetchMissionPlanningDetails.type)).toBe(isAsked);
    },
  );

  test('a logout that is confirmed only after the same user is back has no effect', async () => {
    const { select } = await endedSession();
    const user = heldBack();
    server.on('QUERY findCurrentUser', user.answer, 1);
    await press('Verify');
    await user.asked();
    act(() => window.device.back());
    await user.give({ findCurrentUser: ada });
    await onRoute('mainStack home missionDetail');
    await press('Yes');
    await settle();
    expect(select(getMissionResultList)).toHaveLength(1);
  });

  test('without a connection the user goes on in manual sync', async () => {
    const { select } = await endedSession();
    authorize.mockRejectedValue(new Error('Network error'));
    await press('Verify');
    await screen.findByText('There are network connection issues.');
    await press('OK');
    await onRoute('mainStack home missionDetail');
    expect(select(getIsAutoSync)).toBe(false);
  });

  test('until another person chooses to continue, nothing is sent in their name and no work is deleted', async () => {
    const { select } = await endedSession();
    await setExternalAirspaceAccessToken("ada's");
    authorize.mockResolvedValue(tokensOf('ben'));
    server.on('QUERY findCurrentUser', { findCurrentUser: ben });
    await press('Verify');
    await screen.findByText('You logged in as a different person');
    await press('Continue');
    await screen.findByText('You have 1 unsynced mission');
    await press('Cancel');
    await screen.findByText('You logged in as a different person');
    expect(select(getMissionResultList)).toHaveLength(1);
    expect(select(getAuthUser)?.id).toBe(ada.id);
    expect(await getAccessToken()).toBe('old');

    await press('Login');
    await screen.findByText('You logged in as a different person');
    await press('Continue');
    await press('Yes');
    await onRoute('mainStack home');
    expect(select(getMissionResultList)).toEqual([]);
    expect(select(getLastLoginUser)?.id).toBe(ben.id);
    expect(await getAccessToken()).toBe('ben');
    expect(await getExternalAirspaceAccessToken()).toBeNull();
  });

  test("another person's tokens are stored only after the previous user's data is gone from the files", async () => {
    await endedSession();
    authorize.mockResolvedValue(tokensOf('ben'));
    server.on('QUERY findCurrentUser', { findCurrentUser: ben });
    const write = heldBack<undefined>();
    app.flush = write.answer;
    await press('Verify');
    await press('Continue');
    await press('Yes');
    await settle();
    await write.asked();
    expect(await getAccessToken()).toBeNull();
    await write.give(undefined);
    await onRoute('mainStack home');
  });

  test('new tokens are never stored for the person of an earlier attempt', async () => {
    const { dispatch } = await endedSession();
    const user = heldBack();
    server.on('QUERY findCurrentUser', { findCurrentUser: ben }).on('QUERY findCurrentUser', user.answer, 1);
    await press('Verify');
    await user.asked();
    authorize.mockResolvedValue(tokensOf('ben'));
    await act(async () => dispatch(verifyLoginForAuthentication()));
    await user.give({ findCurrentUser: ada });
    await settle();
    expect(await getAccessToken()).toBe('old');
    await press('Login');
    await press('Continue');
    await press('Yes');
    await onRoute('mainStack home');
  });

  describe('a logout during the verification', () => {
    type Phone = Awaited<ReturnType<typeof endedSession>>;
    const logOut = async ({ dispatch, actions }: Phone) => {
      await act(async () => dispatch(logoutUser()));
      await waitFor(() => expect(actions).toContain('logout_finished'));
    };
    const expectSignedOut = async ({ select }: Phone, ...sessions: (string | null)[]) => {
      await settle();
      expect(routes()).toBe('loginStack loginMain');
      expect([select(getAuthUser), ...(await storedTokens())]).toEqual([null, null, null, null]);
      expect(getHeldSignIn()).toEqual({});
      expect(endedSessions().sort()).toEqual(sessions);
      expect(screen.queryByRole('alertdialog')).toBeNull();
    };

    type Wait = (answer: () => Promise<never>) => unknown;
    const route =
      (name: string): Wait =>
      (answer) =>
        server.on(name, answer, 1);
    test.each<[string, Wait, unknown, string[]]>([
      ['the issuer', (answer) => authorize.mockImplementation(answer), tokensOf('ada'), ['id ada', 'id old']],
      ['the user', route('QUERY findCurrentUser'), { findCurrentUser: ada }, ['id ada', 'id old']],
      ['a failure', route('QUERY findCurrentUser'), refusal(500), ['id ada', 'id old']],
      ['the preferences', route('GET /mobileapi/user/preferences'), {}, ['id ada']],
    ])('ends the wait for %s', async (_, waitAt, reply, sessions) => {
      const phone = await endedSession();
      const late = heldBack<never>();
      waitAt(late.answer);
      await press('Verify');
      await late.asked();
      await logOut(phone);
      await late.give(reply as never);
      await expectSignedOut(phone, ...sessions);
    });

    test.each([
      ['Try Again', 'Failing to Get User Info', refusal(500)],
      ['Continue', 'You logged in as a different person', { findCurrentUser: ben }],
      ['Login', 'You logged in as a different person', { findCurrentUser: ben }],
    ])('is not undone by "%s"', async (button, question, reply) => {
      const phone = await endedSession();
      server.on('QUERY findCurrentUser', reply, 1);
      await press('Verify');
      await screen.findByText(question);
      await logOut(phone);
      await press(button);
      await expectSignedOut(phone, 'id ada', 'id old');
    });

    test('is not undone by switching to manual sync', async () => {
      const phone = await endedSession();
      authorize.mockRejectedValue(new Error('Network error'));
      await press('Verify');
      await screen.findByText('There are network connection issues.');
      await logOut(phone);
      await press('OK');
      await expectSignedOut(phone, 'id old');
      expect(phone.select(getIsAutoSync)).toBe(true);
    });

    test('is not undone by a verification that begins while it runs', async () => {
      const phone = await endedSession();
      await act(async () => {
        phone.dispatch(logoutUser());
        phone.dispatch(verifyLoginForAuthentication());
      });
      await waitFor(() => expect(phone.actions).toContain('logout_finished'));
      await expectSignedOut(phone, 'id old');
    });

    test('cancels the change to another person', async () => {
      const phone = await endedSession();
      authorize.mockResolvedValue(tokensOf('ben'));
      server.on('QUERY findCurrentUser', { findCurrentUser: ben });
      const removal = heldBack<undefined>();
      jest.spyOn(files, 'remove').mockImplementationOnce(removal.answer);
      await press('Verify');
      await press('Continue');
      await press('Yes');
      await removal.asked();
      await logOut(phone);
      await removal.give(undefined);
      await expectSignedOut(phone, 'id ben', null);
    });
  });
});
