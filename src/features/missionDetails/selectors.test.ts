import type { DisplayableMission } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { buildApproval, buildMission, buildMissionResult } from '@/testing/builders';
import { signedIn, startApp } from '@/testing/startApp';
import { getMissionFlag } from './selectors';

test.each<[string, ApprovalStatus[]]>([
  ['READY', []],
  ['READY', [ApprovalStatus.CANCELLED]],
  ['READY', [ApprovalStatus.REJECTED]],
  ['APPROVED', [ApprovalStatus.CANCELLED, ApprovalStatus.APPROVED]],
  ['APPROVED', [ApprovalStatus.ACCEPTED]],
])('a mission is called %s where its approvals are %j', async (label, statuses) => {
  const approvals = statuses.map((status) => buildApproval({ status }));
  const mission: DisplayableMission = buildMission({ approvals, latestApproval: approvals.at(-1) ?? null });
  const { select } = await startApp([], {
    ...signedIn,
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [mission] },
    MissionSelectionReducer: { currentMissionId: mission.id },
    MissionResultsReducer: { missionResults: [buildMissionResult({ status: mission.status })] },
  });
  expect(select(getMissionFlag).label).toBe(label);
});
