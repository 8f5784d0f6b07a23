import { getResultsInTheAir } from '@/features/missions/selectors/results';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { BEGUN_REPORT, getUnsyncedData } from '../selectors/unsyncedData';

const IN_THE_AIR = "If you log out, its landing won't be recorded and you will lose any unsynced data";
const UNSYNCED =
  "We weren't able to sync all of your missions to the server. If you log out you will lose any unsynced data";
const UNFINISHED = 'If you log out you will lose it';

/** The title and message of the warning about lost work; undefined if a logout would lose nothing. */
const findLoss = (state: RootState): [string, string] | undefined => {
  try {
    if (getResultsInTheAir(state).length > 0) return ['You have a flight in the air', IN_THE_AIR];
    const unsynced = getUnsyncedData(state);
    return unsynced ? [`You have ${unsynced}`, unsynced === BEGUN_REPORT ? UNFINISHED : UNSYNCED] : undefined;
  } catch {
    return ['You have unsynced data', UNSYNCED]; // if the state cannot be read, it may contain some
  }
};

/**
 * A logout deletes all data on the device. Asks the user to confirm it if there is unsent work or a flight in the air.
 */
export const confirmLogout = async (state: RootState): Promise<boolean> => {
  const loss = findLoss(state);
  if (!loss) return true;
  const [title, message] = loss;
  const answer = await alerts.show(title, `${message}\nDo you wish to log out anyway?`, [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Yes' },
  ]);
  return answer === 'Yes';
};
