/** The queries that the apps use. `Long` and `JSON` values are passed on as they are. */
export const graphqlSchema = `
scalar Long
scalar JSON

type Query {
  findCurrentUser: CurrentUser
  findWorkgroups(organisationId: Int!): [Workgroup!]!
  findProjects(organisationId: Long!): [Project!]!
  findMissionObjectives(organisationId: Long!): [Named!]!
  findNotices(criteria: NoticeCriteria!, sortFields: [NoticeSortField], page: Int, pageSize: Int): NoticePage!
}

type Named { id: Long! name: String }

type CurrentUser {
  id: Long!
  firstName: String
  lastName: String
  email: String
  phoneNumber: String
  personalOrganisationId: Long
  defaultOrganisationId: Long
  activeJurisdictions: [UserJurisdiction!]!
}
type UserJurisdiction {
  id: Long!
  name: String
  enabled: Boolean
  identifier: String
  ansp: Named
  caa: Named
  atsb: Named
  usersIdentifier: UsersIdentifier
  notamAccess: NotamAccess
}
type UsersIdentifier { id: Long! name: String identifier: String startDate: String expiryDate: String status: String }
type NotamAccess { available: Boolean integration: String credentialsConfigured: Boolean }

type Workgroup {
  id: Long!
  name: String
  archived: Boolean
  personnelList: [Person!]
  rpaList: [Rpa!]
  workflowList: [Workflow!]
  defaultMissionWorkflow: Workflow
  defaultOperationType: OperationType
  defaultMaximumHeight: Float
}
type Person { id: Long! firstName: String lastName: String }
type Rpa { id: Long! nickname: String }
type Workflow {
  id: Long!
  name: String
  activeVersionId: Long
  creationTime: String
  modificationTime: String
  archived: Boolean
}
type OperationType {
  id: Long!
  name: String
  description: String
  active: Boolean
  selectable: Boolean
  coreType: String
}
type Project { id: Long! name: String startDate: String endDate: String }

input NoticeCriteria { organisationId: Int! searchArea: JSON time: NoticeTime includeNoLocation: Boolean }
input NoticeTime { start: String end: String }
input NoticeSortField { field: String direction: String }

type NoticePage { count: Int! results: [Notice!]! }
type Notice {
  id: Long!
  subject: String
  description: String
  startTime: String
  endTime: String
  requiresAcknowledgement: Boolean
  audience: String
  pointOfContact: String
  pointOfContactPhoneNumber: String
  location: [NoticeLocation!]
  importance: String
  status: String
  attachmentList: [NoticeAttachment!]
  linkList: [NoticeLink!]
  upperLimit: NoticeLimit
  lowerLimit: NoticeLimit
  noticeType: NoticeType
  currentUserAcknowledgementTime: String
  operatingRequirement: String
  displayLocation: NoticeDisplayLocation
}
type NoticeLocation { name: String type: String geometry: JSON properties: JSON }
type NoticeAttachment {
  id: Long!
  attachmentVersionId: Long
  name: String
  description: String
  purpose: String
  contentType: String
  version: Int
  originalFileName: String
  changes: String
  uploadTime: String
  requiresAcknowledgement: Boolean
  requirementId: Long
}
type NoticeLink { id: Long! title: String url: String }
type NoticeLimit { height: Float units: String datum: String }
type NoticeType {
  id: Long!
  name: String
  archived: Boolean
  description: String
  icon: String
  iconFamily: String
  colour: String
}
type NoticeDisplayLocation { type: String spriteList: [Sprite!] featureCollection: FeatureCollection }
type Sprite { id: String! url: String }
type FeatureCollection { type: String features: [Feature!] }
type Feature { type: String properties: JSON geometry: JSON }
`;
