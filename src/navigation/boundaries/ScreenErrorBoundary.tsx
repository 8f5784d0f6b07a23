import type { NavigationProp, ParamListBase, RouteProp } from '@react-navigation/native';
import { type ReactNode, useEffect } from 'react';
import { useStore } from 'react-redux';
import { CatchFailure } from '@/features/crashLog/components/CatchFailure';
import { CrashPage } from '@/features/crashLog/components/CrashPage';
import { reportCrash } from '@/features/crashLog/service/reportCrash';
import { confirmLogout } from '@/features/home/service/confirmLogout';
import { logoutUser } from '@/features/login/actions';
import { refreshMissions } from '@/features/missions/actions/list';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import { navigate } from '../service/navigation';
import { avoidAtStart } from '../service/savedState';

type Props = {
  route: RouteProp<ParamListBase>;
  navigation: Pick<NavigationProp<ParamListBase>, 'canGoBack' | 'goBack'>;
  children: ReactNode;
};

const AvoidAtStart = ({ routeKey }: { routeKey: string }) => {
  useEffect(() => avoidAtStart(routeKey), [routeKey]);
  return null;
};

/** Keeps an error in one screen from affecting the others. */
export const ScreenErrorBoundary = ({ route, navigation, children }: Props) => {
  const store = useStore<RootState>();

  const returnToLogin = async () => {
    if (await confirmLogout(store.getState())) store.dispatch(logoutUser(undefined, false, false));
  };

  const actionsFor = (retry: () => void) => {
    if (navigation.canGoBack()) return [{ title: 'Go back', onPress: () => navigation.goBack() }];
    if (route.name === 'loginMain') return [{ title: 'Retry', onPress: retry }];
    if (route.name !== 'home') return [{ title: 'Go to Home', onPress: () => navigate('home') }];
    // Refresh here, because otherwise only the home screen does: a faulty stored copy would stay, and unsent work with
    // it.
    const refreshAndRetry = () => {
      store.dispatch(refreshMissions(true));
      retry();
    };
    return [
      { title: 'Retry', onPress: refreshAndRetry },
      { title: 'Return to Login', onPress: returnToLogin },
    ];
  };

  return (
    <CatchFailure
      retryOn={route.params}
      onFailure={({ error, componentStack }) => {
        const organisationId = getSelectedOrg(store.getState());
        return reportCrash(
          { boundary: 'screen', error, componentStack, route: route.name, organisationId },
          store.dispatch,
        );
      }}
      fallback={(crash, retry) => (
        <>
          <AvoidAtStart routeKey={route.key} />
          <CrashPage
            title="This screen could not be shown"
            text="Your mission data is safe."
            actions={actionsFor(retry)}
            crash={crash}
          />
        </>
      )}
    >
      {children}
    </CatchFailure>
  );
};

export const screenLayout = (props: Props) => <ScreenErrorBoundary {...props} />;
