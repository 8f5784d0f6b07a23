import { use } from 'react';
import { useStore } from 'react-redux';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { logoutUser } from '@/features/login/actions';
import type { RootState } from '@/store/rootState';
import { confirmLogout } from '../service/confirmLogout';

export const useLogout = () => {
  const store = useStore<RootState>();
  const { mixpanel } = use(MixpanelContext);
  return async () => {
    if (await confirmLogout(store.getState())) store.dispatch(logoutUser(mixpanel));
  };
};
