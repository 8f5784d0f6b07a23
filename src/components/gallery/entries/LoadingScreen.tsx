import { appColors } from '@/core/palette';
import { LoadingScreen } from '../../panels/LoadingScreen';
import type { Entry } from '../entry';

export const entry: Entry = {
  name: 'LoadingScreen',
  isScreen: true,
  states: {
    radar: (
      <LoadingScreen isProIcon text="Checking Airspace..." statusColor={appColors.missionPlanning.activeIconColor} />
    ),
    'icon, below the navigation bar': <LoadingScreen hasNavigationBar icon="drone" text="Syncing Mission..." />,
    error: (
      <LoadingScreen
        hasError
        icon="exclamation-triangle"
        customWidth={0.2}
        text={'Something went wrong.\nTap to go back.'}
      />
    ),
  },
};
