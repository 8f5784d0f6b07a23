import { use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { updateGlobalErrorCode } from '@/features/device/actions';
import { confirmLogout } from '@/features/home/service/confirmLogout';
import { updateIsAutoSync } from '@/features/settings/actions';
import { goBack } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import {
  logoutUser,
  setVerifyFailedOnNetworkError,
  verifyLoginForAuthentication,
  verifyLoginJumpToStack,
} from '../actions';
import { isLogoutInProgress } from '../rules/logoutProgress';
import { getIfSameUser, getOnNetworkError, getVerifyIsCancelled } from '../selectors';

/** The user's choices after a session has ended, and the questions that may follow a new sign-in. */
export const useVerification = () => {
  const store = useStore<RootState>();
  const { mixpanel } = use(MixpanelContext);
  const isCancelled = useSelector(getVerifyIsCancelled);
  const isSameUser = useSelector(getIfSameUser);
  const isOutOfReach = useSelector(getOnNetworkError);
  const [hasStarted, setHasStarted] = useState(false);

  // The app cannot close an alert. The user may answer it after a logout, or after this screen was closed.
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  const isOver = () => !isShown.current || isLogoutInProgress();

  const verify = () => {
    setHasStarted(true);
    store.dispatch(verifyLoginForAuthentication(mixpanel));
  };

  const leaveInManualSync = () => {
    if (isOver()) return;
    store.dispatch(updateIsAutoSync(false));
    store.dispatch(setVerifyFailedOnNetworkError(false));
    goBack();
  };

  const logOut = async () => {
    const answer = await alerts.show('Mission Data Would Not Be Saved', 'Do you want to log out?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Yes' },
    ]);
    if (answer !== 'Yes' || isOver()) return;
    store.dispatch(updateGlobalErrorCode('401', false));
    store.dispatch(logoutUser(mixpanel));
  };

  const askAboutOther = useEffectEvent(async () => {
    let isConfirmed = false;
    while (!isConfirmed) {
      const answer = await alerts.show('You logged in as a different person', 'Do you want to continue?', [
        { text: 'Continue' },
        { text: 'Login' },
      ]);
      if (isOver()) return;
      if (answer !== 'Continue') return verify();
      // Continuing deletes the previous user's work from the device.
      isConfirmed = await confirmLogout(store.getState());
    }
    store.dispatch(verifyLoginJumpToStack());
  });
  useEffect(() => {
    if (!isSameUser) askAboutOther();
  }, [isSameUser]);

  const tellOutOfReach = useEffectEvent(() =>
    alerts.show('There are network connection issues.', 'Switching to manual sync mode.').then(leaveInManualSync),
  );
  useEffect(() => {
    if (isOutOfReach) tellOutOfReach();
  }, [isOutOfReach]);

  return { isVerifying: (hasStarted && !isCancelled) || !isSameUser, verify, leaveInManualSync, logOut };
};
