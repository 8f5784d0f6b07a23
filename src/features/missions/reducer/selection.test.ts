import { logoutUser } from '@/features/login/actions';
import { updateOfflineMission, updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import { buildMission, DEVICE_ID } from '@/testing/builders';
import { refreshMissions, selectMission, showMissionDetails } from '../actions/list';
import { missionSelectionReducer as reduce } from './selection';

const posted = updatePostedOfflineMissionCandidate('u', buildMission({ id: 7 }), DEVICE_ID);

test.each([
  { from: 1, action: selectMission(null), to: null },
  { from: 1, action: showMissionDetails(2, 5), to: 2 },
  { from: 1, action: startLoadingDraftForPlanning('u'), to: 'u' },
  { from: 1, action: updateOfflineMission({ ...buildMission(), unsavedMissionId: 'u' }, false), to: 'u' },
  { from: 'u', action: posted, to: 7 },
  { from: 1, action: posted, to: 1 },
  { from: 1, action: refreshMissions(), to: 1 },
  { from: 1, action: logoutUser(), to: null },
])('from $from $action.type leads to $to', ({ from, action, to }) => {
  expect(reduce({ currentMissionId: from }, action)).toEqual({ currentMissionId: to });
});
