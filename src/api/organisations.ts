import type { ObjectiveType, Project, Workgroup } from '@/features/organisations/types';
import { type QueryText, sendQuery } from './graphql';
import type { RequestHeaders } from './headers';

type Query<Name extends string, Answer> = QueryText<{ [name in Name]: Answer[] | null }, { organisationId: number }>;

const FIND_WORKGROUPS: Query<'findWorkgroups', Workgroup> = `
  query findWorkgroups($organisationId: Int!) {
    findWorkgroups(organisationId: $organisationId) {
      id
      name
      archived
      personnelList { id firstName lastName }
      rpaList { id nickname }
      workflowList { id }
      defaultMissionWorkflow { id name activeVersionId creationTime modificationTime archived }
      defaultOperationType { id name description active selectable coreType }
      defaultMaximumHeight
    }
  }
`;

const FIND_PROJECTS: Query<'findProjects', Project> = `
  query findProjects($organisationId: Long!) {
    findProjects(organisationId: $organisationId) { id name startDate endDate }
  }
`;

const FIND_MISSION_OBJECTIVES: Query<'findMissionObjectives', ObjectiveType> = `
  query findMissionObjectives($organisationId: Long!) {
    findMissionObjectives(organisationId: $organisationId) { id name }
  }
`;

export const fetchWorkgroupList = (organisationId: number, headers: RequestHeaders) =>
  sendQuery(FIND_WORKGROUPS, { organisationId }, headers, ({ findWorkgroups }) => findWorkgroups);

export const fetchProjectList = (organisationId: number, headers: RequestHeaders) =>
  sendQuery(FIND_PROJECTS, { organisationId }, headers, ({ findProjects }) => findProjects);

export const fetchObjectiveTypeList = (organisationId: number, headers: RequestHeaders) =>
  sendQuery(FIND_MISSION_OBJECTIVES, { organisationId }, headers, ({ findMissionObjectives }) => findMissionObjectives);
