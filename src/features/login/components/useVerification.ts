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

/** What the user can do about a session that has ended, and what is asked when an attempt ends otherwise than hoped. */
export const useVerification = () => {
  const store = useStore<RootState>();
  const { mixpanel } = use(MixpanelContext);
  const isCancelled = useSelector(getVerifyIsCancelled);
  const isSameUser = useSelector(getIfSameUser);
  const isOutOfReach = useSelector(getOnNetworkError);
  const [hasStarted, setHasStarted] = useState(false);

  // An alert cannot be taken back: it may be answered after a logout, or back in the app.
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
      // Going on empties the device of the other's work.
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
