import { logoutUser } from '@/features/login/actions';
import type { RootState } from '@/store/rootState';
import { updateEnhancedHelpDetails } from './actions';
import { enhancedHelpReducer } from './reducer';
import { getEnhancedHelpMissionEdit } from './selectors';
import type { EnhancedHelpState } from './types';

const hintsOf = (state: EnhancedHelpState) => getEnhancedHelpMissionEdit({ EnhancedHelpReducer: state } as RootState);

test('the plan-mission form has hints from the first fetch until the logout', () => {
  const crew = { screen: 'mission-edit-v2-dialogue', helpTitle: 'Crew', helpText: 'Who comes along' };
  const battery = { screen: 'battery-edit', helpTitle: 'Name', helpText: 'As printed on the label' };

  const before = enhancedHelpReducer(undefined, { type: 'start' });
  const fetched = enhancedHelpReducer(before, updateEnhancedHelpDetails([battery, crew]));
  const after = enhancedHelpReducer(fetched, logoutUser());

  expect(hintsOf(before)).toEqual([]);
  expect(hintsOf(fetched)).toEqual([crew]);
  expect(hintsOf({ ...fetched })).toBe(hintsOf(fetched));
  expect(hintsOf(after)).toEqual([]);
});
