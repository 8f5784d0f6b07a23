// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import { buildMission, buildMissionResult } from './builders';
import { signedIn, startApp } from './startApp';

/** Starts an app without sagas whose open mission has these fields. `show` renders a part of its screens. */
export const openMission = async (mission: Partial<DisplayableMission>, result: Partial<MissionResult>) => {
  const app = await startApp([], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [buildMission(mission)] },
    MissionResultsReducer: { missionResults: [buildMissionResult(result)] },
    MissionSelectionReducer: { currentMissionId: 1 },
  });
  const show = (part: ReactNode) =>
    render(
      <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
        <Provider store={app.store}>{part}</Provider>
      </SafeAreaInsetsContext>,
    );
  return { ...app, show };
};

/** Presses the last element with each of these names, which is the one on top. */
export const tap = (...names: (string | RegExp)[]) => {
  for (const name of names) fireEvent.click(screen.getAllByText(name).at(-1) as HTMLElement);
};
