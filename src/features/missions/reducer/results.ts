import type { UnknownAction } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialMissionResultsState, type MissionResultsState } from '../types';
import { reduceApprovals } from './approvals';
import { reduceCopies } from './copies';
import { reduceDrafts } from './drafts';
import { reduceFlights } from './flights';
import { followMark, reduceInstantMission } from './instantMission';
import { reduceMoves } from './moves';
import { reduceMissionRun } from './run';
import { withFields } from './slice';
import { reduceReplies, reduceSyncState } from './sync';

const ofOneResult = [reduceMissionRun, reduceFlights, reduceSyncState, reduceApprovals];
const ofTheSlice = [reduceCopies, reduceReplies, reduceDrafts, reduceInstantMission, reduceMoves];

export const missionResultsReducer = (
  state: MissionResultsState = initialMissionResultsState,
  action: UnknownAction,
): MissionResultsState => {
  if (logoutUser.match(action) || userChanged.match(action)) return initialMissionResultsState;
  const missionResults = ofOneResult.reduce((results, reduce) => reduce(results, action), state.missionResults);
  const next = ofTheSlice.reduce((before, reduce) => reduce(before, action), withFields(state, { missionResults }));
  const { instantMissionResult: running } = next;
  return running ? withFields(next, { instantMissionResult: followMark(running, next.missionResults) }) : next;
};
