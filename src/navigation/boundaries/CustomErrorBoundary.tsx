import { type ReactNode, useState } from 'react';
import { useStore } from 'react-redux';
import { messageOf } from '@/core/errors';
import { logException } from '@/core/logging';
import { CatchFailure } from '@/features/crashLog/components/CatchFailure';
import { CrashPage } from '@/features/crashLog/components/CrashPage';
import { reportCrash } from '@/features/crashLog/service/reportCrash';
import { confirmLogout } from '@/features/home/service/confirmLogout';
import { logoutUser } from '@/features/login/actions';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import { ROUTES } from '../service/routes';
import { forgetNavigationState, LOGIN_STATE, mainStackWith, saveNavigationState } from '../service/savedState';

const LOST_ROUTE = 'There is no route defined for key';

/**
 * Finds the name in the navigation's error about a lost route, which lists the known routes in quotes and the lost one
 * last.
 */
const findLostRoute = (error: unknown) => {
  const message = messageOf(error, '');
  if (!message.includes(LOST_ROUTE)) return undefined;
  const name = message.replace(LOST_ROUTE, '').split(',').at(-1)?.replaceAll("'", '').trim();
  return ROUTES.mainStack.find((known) => known === name);
};

/** Catches errors outside the screens. Its button renders the whole app again, from a place that it saves first. */
export const CustomErrorBoundary = ({ children }: { children: ReactNode }) => {
  const store = useStore<RootState>();
  const [isReturning, setReturning] = useState(false);

  const returnToLogin = async (restart: () => void) => {
    setReturning(true);
    try {
      if (await confirmLogout(store.getState())) {
        await saveNavigationState(LOGIN_STATE);
        store.dispatch(logoutUser(undefined, false, false));
      } else {
        await forgetNavigationState(); // a user who stays signed in continues on the home screen
      }
    } catch (failure) {
      logException(failure, 'CustomErrorBoundary');
    }
    setReturning(false);
    restart();
  };

  return (
    <CatchFailure
      onFailure={({ error, componentStack, focusedRoute, retry }) => {
        const lost = findLostRoute(error);
        if (lost) {
          saveNavigationState(mainStackWith('home', lost)).then(retry);
          return undefined;
        }
        const organisationId = getSelectedOrg(store.getState());
        return reportCrash(
          { boundary: 'app', error, componentStack, route: focusedRoute, organisationId },
          store.dispatch,
        );
      }}
      fallback={(crash, restart) => (
        <CrashPage
          title="Something went wrong"
          text={
            'The app encountered an unexpected error.\nYour mission data is safe. Please return to the login screen to continue.'
          }
          actions={[
            {
              title: 'Return to Login',
              label: 'Return to login screen',
              isDisabled: isReturning,
              onPress: () => returnToLogin(restart),
            },
          ]}
          crash={crash}
        />
      )}
    >
      {children}
    </CatchFailure>
  );
};
