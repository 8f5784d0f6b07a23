import { isPlainObject, pick, uniq } from 'es-toolkit';
import { AerowyndError } from '@/core/errors';
import {
  type MissionPlanningDetails,
  type NewMissionDetails,
  type OrgRegisterStatuses,
  type PilotQuestion,
  type RegisterFetchOptions,
  type RegisterFetchParams,
  RegisterFetchScope,
  type RegisterStatusEntry,
} from '../types';
import { isPilotRole } from './crew';
import { getWorkflowAuthorityIds } from './registerStatuses';

type Plan = { details: MissionPlanningDetails | null; draft: NewMissionDetails; held: OrgRegisterStatuses | null };

const isIn = (statuses: RegisterStatusEntry[] | undefined, id: number) =>
  Boolean(statuses?.some(({ entityId }) => entityId === id));

/** Null if there is nothing to fetch. */
export const toRegisterFetchParams = (
  { details, draft, held }: Plan,
  { missionCrew = [], rpaIds, scope, forceRefetch }: RegisterFetchOptions,
): RegisterFetchParams | null => {
  if (details?.organisationId == null) return null;
  const personIds = uniq(
    [...draft.missionCrew, ...missionCrew]
      .filter(({ missionRoleId }) => isPilotRole(details.missionRoles.find(({ id }) => id === missionRoleId)))
      .flatMap(({ personId }) => personId || []),
  );
  const arePilotsKnown = personIds.every((id) => isIn(held?.personnelRegisterStatuses, id));
  if (arePilotsKnown && !forceRefetch && scope !== RegisterFetchScope.PERSONNEL_MISSION) return null;

  const workflow = details.missionWorkflows.find(({ id }) => id === draft.missionWorkflowVersionId);
  const authorityIds = workflow ? getWorkflowAuthorityIds(workflow) : [];
  if (authorityIds.length === 0) return null;

  const selectedRpaIds = uniq(draft.craftIds).filter((craftId): craftId is number =>
    details.aircrafts.some(({ id }) => id === craftId),
  );
  return {
    authorityIds,
    unfetchedRpaIds: (rpaIds ?? selectedRpaIds).filter((id) => forceRefetch || !isIn(held?.rpaRegisterStatuses, id)),
    selectedRpaIds,
    personIds,
    managingOrganisationId: details.organisationId,
    timeOfDay: draft.timeOfDay,
    visualLineOfSight: draft.visualLineOfSight,
  };
};

/** Keeps only the fields of the question. */
export const toPilotQuestion = (asking: PilotQuestion): PilotQuestion =>
  pick(asking, ['authorityIds', 'managingOrganisationId', 'personIds', 'rpaIds', 'timeOfDay', 'visualLineOfSight']);

/** Fails for a reply that is no list: taken for an empty one, it would remove a status that forbids the flight. */
export const readRegisterReply = (reply: unknown): RegisterStatusEntry[] => {
  if (!Array.isArray(reply)) throw new AerowyndError('The register statuses could not be read');
  return reply.filter(isPlainObject).map((entry) => {
    if (!('registerStatusGroupList' in entry)) return entry;
    const groups: unknown = entry.registerStatusGroupList;
    return { ...entry, registerStatusGroupList: Array.isArray(groups) ? groups.filter(isPlainObject) : [] };
  }) as RegisterStatusEntry[];
};

/** The RPAs that were not asked about keep their statuses. */
export const mergeRpaStatuses = (
  held: RegisterStatusEntry[] | undefined,
  askedIds: number[],
  reply: RegisterStatusEntry[],
): RegisterStatusEntry[] => [
  ...(held ?? []).filter(({ entityId }) => !askedIds.includes(entityId) && !isIn(reply, entityId)),
  ...reply,
];
