import {
  authorityVersionOf,
  rpaVersionsOf,
  stepsOfAuthority,
  stepsOfRpaVersion,
  stepsOfWorkflow,
} from '../demo/paperwork';
import type {
  Authority,
  MissionDocumentation,
  NamedRequiringEntity,
  Steps,
  WorkflowDocumentation,
  WorkflowVersion,
} from '../types';
import type { MissionRecord } from '../world';
import { openApproval } from './approvals';
import { authoritiesOf } from './authorities';

const EMPTY = { forms: [], attachments: [] };

/** The documentation that the workflow asks for, and each authority that has not been asked for an approval yet. */
const requirements = (version: WorkflowVersion | null, unasked: Authority[]) => {
  const missionRequiringEntities: NamedRequiringEntity[] = [];
  const missionRequiredDocumentation: Steps = version ? stepsOfWorkflow(version.id) : {};
  if (version)
    missionRequiringEntities.push({
      requiringEntityType: 'Mission',
      requiringEntityId: version.id,
      name: version.workflowName,
    });
  for (const { id } of unasked) {
    const authorityVersion = authorityVersionOf(id);
    if (!authorityVersion) continue;
    const entity = { requiringEntityType: 'AuthorityWorkflowVersion', requiringEntityId: authorityVersion.id } as const;
    missionRequiringEntities.push({ ...entity, name: authorityVersion.name });
    const { forms, attachments } = missionRequiredDocumentation['pre-submit'] ?? EMPTY;
    const asked = stepsOfAuthority(id, entity)['pre-submit'] ?? EMPTY;
    missionRequiredDocumentation['pre-submit'] = {
      forms: [...forms, ...asked.forms],
      attachments: [...attachments, ...asked.attachments],
    };
  }
  return { missionRequiringEntities, missionRequiredDocumentation };
};

const rpaSteps = (version: WorkflowVersion | null): { [rpaTypeId: string]: Steps } =>
  Object.fromEntries(
    Object.entries(version ? rpaVersionsOf(version.id) : {}).map(([type, id]) => [type, stepsOfRpaVersion(id)]),
  );

export const missionDocumentation = (mission: MissionRecord): MissionDocumentation => {
  const version = mission.missionWorkflowVersion;
  const unasked = authoritiesOf(version, mission.additionalAuthorities).filter(({ id }) => !openApproval(mission, id));
  return {
    missionId: mission.id,
    ...requirements(version, unasked),
    // The app lists the conditions of an approval only if it has a step "pre-mission".
    missionApprovalRequiredDocumentation: Object.fromEntries(
      mission.approvals.map(({ id, authorityId }) => [
        id,
        {
          'pre-mission': EMPTY,
          ...stepsOfAuthority(authorityId, { requiringEntityType: 'MissionApproval', requiringEntityId: id }),
        },
      ]),
    ),
    rpaModelRequiredDocumentation: rpaSteps(version),
    missionDocumentation: { formResponses: mission.kept.answers },
  };
};

export const workflowDocumentation = (version: WorkflowVersion): WorkflowDocumentation => {
  const rpaVersions = rpaVersionsOf(version.id);
  return {
    workflowId: version.workflowId,
    workflowVersionId: version.id,
    ...requirements(version, authoritiesOf(version)),
    rpaTypeWorkflowVersionIds: rpaVersions,
    rpaTypeWorkflowVersionMap: Object.fromEntries(Object.values(rpaVersions).map((id) => [id, stepsOfRpaVersion(id)])),
    additionalAuthorityWorkflowVersionIds: version.additionalAuthorities.flatMap(
      ({ id }) => authorityVersionOf(id)?.id ?? [],
    ),
    rpaModelRequiredDocumentation: {},
  };
};
