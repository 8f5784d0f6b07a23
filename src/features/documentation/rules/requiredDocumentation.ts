import type { DisplayableMission } from '@/features/missions/types';
import { ApprovalStatus, type Craft } from '@/features/planMission/types';
import type {
  NamedRequiringEntity,
  RequiredDocumentation,
  RequiredDocumentationEntry,
  RequiringEntity,
  ServerDocumentation,
  StepRequirements,
  StepRequirementsByStep,
} from '../types';

type Steps = StepRequirementsByStep | null | undefined;

/** Removes requirements without an `entity`, which can be neither shown nor met. */
const withoutBlanks = (requirements: StepRequirements): StepRequirements => ({
  ...requirements,
  forms: (requirements.forms ?? []).filter((form) => form?.entity),
  attachments: (requirements.attachments ?? []).filter((attachment) => attachment?.entity),
});

/** One entry for each step. */
const toEntries = (
  steps: Steps,
  build: (requirements: StepRequirements) => RequiredDocumentationEntry,
): RequiredDocumentation =>
  Object.fromEntries(
    Object.entries(steps ?? {}).map(([step, requirements]) => [
      step,
      requirements ? [build(withoutBlanks(requirements))] : [],
    ]),
  );

const NO_RPA = { relatedEntityId: null, relatedEntityType: null };

/** The forms and photos that one entity requires. A step for which it requires nothing keeps an empty entry. */
export const buildMissionRequiredDocumentation = (
  documentation: Steps,
  { requiringEntityId, requiringEntityType, name }: NamedRequiringEntity,
): RequiredDocumentation => {
  const isOwn = (item: RequiringEntity) =>
    item.requiringEntityId === requiringEntityId && item.requiringEntityType === requiringEntityType;
  return toEntries(documentation, (requirements) => ({
    ...requirements,
    ...NO_RPA,
    name: name ?? null,
    id: requiringEntityId,
    entityType: requiringEntityType,
    forms: requirements.forms.filter(isOwn),
    attachments: requirements.attachments.filter(isOwn),
  }));
};

export const buildMissionApprovalRequiredDocumentation = (documentation: Steps, id: number): RequiredDocumentation =>
  toEntries(documentation, (requirements) => ({
    ...requirements,
    ...NO_RPA,
    name: null,
    id,
    entityType: 'MissionApproval',
  }));

/** The entry 0 applies to every RPA type without one of its own. */
export const buildRpasRequiredDocumentation = (
  documentation: Record<number, StepRequirementsByStep>,
  crafts: Pick<Craft, 'id' | 'rpaTypeId' | 'nickname'>[],
): RequiredDocumentation =>
  mergeRequiredDocumentation(
    crafts.map(({ id, rpaTypeId, nickname }) =>
      toEntries(documentation[rpaTypeId] ?? documentation[0], (requirements) => ({
        ...requirements,
        relatedEntityId: id,
        relatedEntityType: 'Craft',
        name: nickname,
      })),
    ),
  );

export const mergeRequiredDocumentation = (list: RequiredDocumentation[]): RequiredDocumentation => {
  const merged: Record<string, RequiredDocumentationEntry[]> = {};
  for (const documentation of list)
    for (const [step, entries] of Object.entries(documentation)) merged[step] = [...(merged[step] ?? []), ...entries];
  return merged;
};

const OF_DRAFTS: ApprovalStatus[] = [ApprovalStatus.DRAFT, ApprovalStatus.PENDING];
const OF_MISSIONS: ApprovalStatus[] = [ApprovalStatus.ACCEPTED, ApprovalStatus.APPROVED];

type Mission = Partial<Pick<DisplayableMission, 'status' | 'approvals' | 'crafts'>>;

/**
 * The required documentation by step: first that of the approvals, then of the other requiring entities, then of the
 * RPAs.
 */
export const computeRequiredMissionDocumentation = (
  { status, approvals, crafts }: Mission,
  documentation: Partial<ServerDocumentation> | null | undefined,
): RequiredDocumentation => {
  if (!documentation) return {};
  const counted = status === 'DRAFT' ? OF_DRAFTS : OF_MISSIONS;
  return mergeRequiredDocumentation([
    ...(approvals ?? [])
      .filter((approval) => counted.includes(approval.status))
      .map(({ id }) =>
        buildMissionApprovalRequiredDocumentation(documentation.missionApprovalRequiredDocumentation?.[id], id),
      ),
    ...(documentation.missionRequiringEntities ?? [])
      .filter(({ requiringEntityType }) => requiringEntityType !== 'MissionApproval')
      .map((entity) => buildMissionRequiredDocumentation(documentation.missionRequiredDocumentation, entity)),
    buildRpasRequiredDocumentation(documentation.rpaModelRequiredDocumentation ?? {}, crafts ?? []),
  ]);
};
