import { MissionStatus } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { buildApproval, buildCraft, buildMission } from '@/testing/builders';
import type { StepRequirementsByStep } from '../types';
import { computeRequiredMissionDocumentation } from './requiredDocumentation';

const MISSION = { requiringEntityType: 'Mission', requiringEntityId: 1 };
const OTHER = { requiringEntityType: 'AuthorityWorkflowVersion', requiringEntityId: 2 };
const photo = (entity: typeof MISSION) => ({
  ...entity,
  entity: { id: 9, name: 'Site', instructions: '', minimumInstances: 1 },
});
const steps = (...entities: (typeof MISSION)[]): StepRequirementsByStep => ({
  'pre-mission': { forms: [], attachments: entities.map(photo) },
});

const documentation = {
  missionRequiringEntities: [
    { ...MISSION, name: 'Mission' },
    { ...OTHER, name: 'Authority' },
    { requiringEntityType: 'MissionApproval', requiringEntityId: 71, name: 'Approval' },
  ],
  missionRequiredDocumentation: steps(MISSION, OTHER, OTHER),
  missionApprovalRequiredDocumentation: { 71: steps(MISSION), 72: steps(MISSION) },
  rpaModelRequiredDocumentation: { 0: steps(), 31: steps(MISSION) },
};

test.each([
  [MissionStatus.READY_TO_FLY, 71],
  [MissionStatus.DRAFT, 72],
])('%s: the approvals that count are listed first, then the other entities, then each RPA', (status, approvalId) => {
  const mission = buildMission({
    status,
    approvals: [
      buildApproval({ id: 71, status: ApprovalStatus.ACCEPTED }),
      buildApproval({ id: 72, status: ApprovalStatus.PENDING }),
    ],
    crafts: [buildCraft({ id: 21, nickname: 'Kestrel' }), buildCraft({ id: 22, nickname: 'Mule', rpaTypeId: 32 })],
  });
  const entries = computeRequiredMissionDocumentation(mission, documentation)['pre-mission'];
  expect(
    entries?.map(({ id, name, relatedEntityId, attachments }) => [id ?? relatedEntityId, name, attachments.length]),
  ).toEqual([
    [approvalId, null, 1],
    [1, 'Mission', 1],
    [2, 'Authority', 2],
    [21, 'Kestrel', 1],
    [22, 'Mule', 0],
  ]);
});
