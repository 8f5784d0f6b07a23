import type { ShowDocumentationPayload } from '@/features/documentation/types';
import type { MissionId, Sortie } from '@/features/missions/types';

/** The routes of each navigator in order, with the parameters of their screens. */
export type LoginStackParams = {
  loginMain: undefined;
  awaitAuthentication: undefined;
  verification: undefined;
  permissions: { fromSettings?: boolean } | undefined;
};

export type MainStackParams = {
  /** A new `openedAt` resets the screen for instant missions. The mission list stays as it is. */
  home: { isFromAirspaceCheck?: boolean; openedAt?: number } | undefined;
  /** The list of planners who are no pilots. It opens above their home screen, the instant mission. */
  missionList: MainStackParams['home'];
  noticeDetails: { missionId?: MissionId; noticeId: number; forPlanMission: boolean; forAirspace: boolean };
  missionDetail: { missionId?: MissionId } | undefined;
  aerowyndWeb: { url?: string; title?: string; missionId?: MissionId } | undefined;
  flightEquipment: undefined;
  /** A new `startedAt` resets the form, for the plan that is then in the store. */
  planMission: { isFromAirspaceCheck?: boolean; startedAt?: number } | undefined;
  documentation: { payload: ShowDocumentationPayload };
  crewSelection: undefined;
  missionLocation: { previousRouteName?: string; callback?: () => void } | undefined;
  airspace: undefined;
  insuranceSetup: undefined;
  flightNotes: undefined;
  reportResult: { type: string };
  /** The flight's place in the list, where the highest number comes first; -1 adds a missing flight. */
  flightRecords: { index: number };
  amendment: { flight: Sortie; name?: string };
  inFieldMaintenance: undefined;
  incidentReport: undefined;
  incidentReportProcess: undefined;
  requiredAttachment: undefined;
  flightLogging: undefined;
  historicalFlight: undefined;
  about: undefined;
  settings: undefined;
  profile: undefined;
  account: undefined;
  userAuthorities: undefined;
  cameraView: { missionPlanning?: string } | undefined;
  approvalConditionsView: { approvalId: number };
  airspaceAuthorisation: undefined;
  airspaceCheck: { missionId?: MissionId } | undefined;
  verification: undefined;
  permissions: { fromSettings?: boolean } | undefined;
};

export type IncidentReportStackParams = { observations: undefined; details: undefined; involvement: undefined };
type PermissionStackParams = { permissions: undefined };
export type RootStackParams = { loginStack: undefined; mainStack: undefined; permissionStack: undefined };

export type ScreenParams = LoginStackParams & MainStackParams & IncidentReportStackParams;
export type ScreenName = keyof ScreenParams;

const namesOf =
  <Params>() =>
  <const Names extends readonly (keyof Params)[]>(
    names: Names & ([keyof Params] extends [Names[number]] ? unknown : never),
  ): readonly (keyof Params)[] =>
    names;

export const ROUTES = {
  root: namesOf<RootStackParams>()(['loginStack', 'mainStack', 'permissionStack']),
  loginStack: namesOf<LoginStackParams>()(['loginMain', 'awaitAuthentication', 'verification', 'permissions']),
  mainStack: namesOf<MainStackParams>()([
    'home',
    'missionList',
    'noticeDetails',
    'missionDetail',
    'aerowyndWeb',
    'flightEquipment',
    'planMission',
    'documentation',
    'crewSelection',
    'missionLocation',
    'airspace',
    'insuranceSetup',
    'flightNotes',
    'reportResult',
    'flightRecords',
    'amendment',
    'inFieldMaintenance',
    'incidentReport',
    'incidentReportProcess',
    'requiredAttachment',
    'flightLogging',
    'historicalFlight',
    'about',
    'settings',
    'profile',
    'account',
    'userAuthorities',
    'cameraView',
    'approvalConditionsView',
    'airspaceAuthorisation',
    'airspaceCheck',
    'verification',
    'permissions',
  ]),
  permissionStack: namesOf<PermissionStackParams>()(['permissions']),
  incidentReportProcess: namesOf<IncidentReportStackParams>()(['observations', 'details', 'involvement']),
};

/**
 * The stack of a screen. "verification" and "permissions" are in both, and open in the login stack, which works
 * without a session.
 */
export const stackOf = (screen: string): 'loginStack' | 'mainStack' | undefined =>
  (['loginStack', 'mainStack'] as const).find((stack) => (ROUTES[stack] as readonly string[]).includes(screen));
