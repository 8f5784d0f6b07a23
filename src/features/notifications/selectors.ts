import { getNotificationsState, type RootState } from '@/store/rootState';

export const getAllUserNotifications = (state: RootState) => getNotificationsState(state).userNotifications;
