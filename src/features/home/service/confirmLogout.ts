import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { getUnsyncedData } from '../selectors/unsyncedData';

const findUnsynced = (state: RootState): string => {
  try {
    return getUnsyncedData(state);
  } catch {
    return 'unsynced data'; // what cannot be read may hold some
  }
};

/** A logout empties the device: with work on it that the server does not have, the user decides. */
export const confirmLogout = async (state: RootState): Promise<boolean> => {
  const unsynced = findUnsynced(state);
  if (!unsynced) return true;
  const answer = await alerts.show(
    `You have ${unsynced}`,
    "We weren't able to sync all of your missions to the server. If you log out you will lose any unsynced data\nDo you wish to log out anyway?",
    [{ text: 'Cancel', style: 'cancel' }, { text: 'Yes' }],
  );
  return answer === 'Yes';
};
