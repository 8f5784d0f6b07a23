import { AsyncStateActions } from '@/features/asyncState/actions';
import { CrashLogActions } from '@/features/crashLog/actions';
import * as actions from './actions';

/**
 * The text of a type identifies its action, also in stored state, so it must not change. Each table names the prefix
 * of its texts, and the texts that are not their key in lower case. Ordinary new actions need no entry.
 */
const TABLES: { [table: string]: [string, { [key: string]: string }] } = {
  AirspaceActions: ['', {}],
  AsyncStateActions: ['async_state/', {}],
  AttachmentListActions: ['', {}],
  CrashLogActions: ['crashLog/', { RECORD_CRASH: 'crashLog/RECORD_CRASH' }],
  DocumentationActions: ['', { UPDATE_FORM_CONTROL_VALUE: 'update_control_value' }],
  EnhancedHelpActions: ['', {}],
  FlightLoggingActions: [
    '',
    {
      START_FLIGHT_LOGGING_MODE: 'start_flight_logging',
      STOP_FLIGHT_LOGGING_MODE: 'stop_flight_logging',
      UPLOAD_BULK_FLIGHT_LOG_FAILED: 'upload_bulk_FLIGHT_LOG_FAILED',
    },
  ],
  FlightRecordsAmendmentActions: ['', { STORE_FLIGHT_NOTE_BUFFER: 'store_flight_note' }],
  HistoricalFlightActions: ['', {}],
  IncidentReportActions: ['', {}],
  InstantMissionActions: [
    'instant_mission/',
    {
      UPDATE_INSTANT_MISSION_AIRSPACE_MESSAGE: 'instant_mission/update_airspace_message',
      REFRESH_INSTANT_MISSION_AIRSPACE_CHECK: 'instant_mission/refresh_airspace_check',
      RESET_INSTANT_MISSION: 'isntant_mission/reset',
      START_INSTANT_MISSION: 'instant_mission/start',
      CANCEL_INSTANT_MISSION: 'instant_mission/cancel',
      FLY_INSTANT_MISSION: 'instant_mission/fly',
      FINISH_FLYING_INSTANT_MISSION: 'instant_mission/finish_flying',
      COMPLETE_INSTANT_MISSION: 'instant_mission/complete',
      UPDATE_SETUP_INSTANT_MISSION: 'instant_mission/update_setup',
      UPDATE_INSTANT_MISSION_NAME: 'instant_mission/update_name',
      UPDATE_INSTANT_MISSION_AUTOMATIC_NAME: 'instant_mission/update_automatic_name',
      START_INSTANT_MISSION_NOTIFICATION: 'instant_mission/instant_missionstart_notification',
      FLY_INSTANT_MISSION_NOTIFICATION: 'instant_mission/fly_notification',
      FINISH_FLYING_INSTANT_MISSION_NOTIFICATION: 'instant_mission/finish_flying_notification',
      UPDATE_INSTANT_MISSION_BASED_ON_STATUS: 'instant_mission/update_based_on_status',
      UPDATE_INSTANT_MISSION_DETAILS_ERROR: 'instant_mission/update_details_error',
      INITIATE_FETCH_NOTICE_INSTANT_MISSION: 'instant_mission/initiate_fetch_notice',
      COMPLETE_AND_WIPE_INSTANT_MISSION: 'instant_mission/clean_and_wipe',
      INITIATE_FETCH_REGISTER_STATUSES_INSTANT_MISSION: 'instant_mission/initiate_fetch_register_statuses',
      INIT_INSTANT_MISSION_SCREEN: 'instant_mission/init_screen',
    },
  ],
  InsuranceActions: ['', {}],
  LoginActions: ['', { VERIFY_LOGIN_JUMP_TO_STACK: 'verify_jump_to_stack' }],
  MaintenanceActivityActions: ['', {}],
  MapStyleActions: ['', {}],
  MapboxActions: ['', {}],
  MissionActions: ['', {}],
  MissionDetailsActions: [
    '',
    {
      TOGGLE_DURATION_MODAL: 'toggle_edit_duration_modal',
      DELETE_NOTICE_ACKNOWLEDGEMENT_BY_MISSION_ID: 'delete_notice_acknowledgement_by_id',
    },
  ],
  MissionListActions: ['', {}],
  MissionNotamsActions: ['mission_notams/', {}],
  NativeCapabilitiesActions: ['', {}],
  NotificationsActions: [
    '',
    {
      ADD_DISCLAIMER_USER_ID: 'update_disclaimer_user_id',
      UPDATE_ENHANCED_NOTIFICATION: 'update_enhanced_notifications',
      SELECT_MISSION_FROM_NOTIFICATION: 'SELECT_MISSION_FROM_NOTIFICATION',
    },
  ],
  OfflineModeActions: ['', { POST_NEW_OFFINE_MISSION_FAIL: 'post_new_offline_mission_fail' }],
  OrgDetailsActions: [
    'organisation_details/',
    {
      UPDATE_OBJECTIVE_TYPE_LIST: 'organisation_details/update_objective_list',
      SET_ROUTE_BASED_ON_PERMISSIONS: 'set_route_based_on_permissions',
      RESET_ALL_NOTICES: 'reset_all_notices',
    },
  ],
  PlanMissionActions: [
    '',
    {
      SYNC_CURRENT_ORG: 'planMission/sync_current_org',
      SYNC_CURRENT_ORG_DONE: 'planMission/sync_current_org_done',
      SET_MISSION_LOCATION_BY_USER_POSITION: 'set_mission_location_by_user_location',
      UPDATE_RPA_REGISTER_STATUSES: 'planMission/update_rpa_register_statuses',
      UPDATE_PERSONNEL_REGISTER_STATUSES: 'planMission/update_personnel_register_statuses',
      UPDATE_PERSONNEL_MISSION_REGISTER_STATUSES: 'planMission/update_personnel_mission_register_statuses',
      CLEAR_ORG_REGISTER_STATUSES: 'planMission/clear_org_register_statuses',
      INITIATE_FETCH_REGISTER_STATUSES: 'planMission/initiate_fetch_register_statuses',
      SET_RPA_REGISTER_FETCH_ERROR: 'planMission/set_rpa_register_fetch_error',
      SET_PERSONNEL_REGISTER_FETCH_ERROR: 'planMission/set_personnel_register_fetch_error',
      SET_PERSONNEL_MISSION_REGISTER_FETCH_ERROR: 'planMission/set_personnel_mission_register_fetch_error',
    },
  ],
  PrivacySettingsActions: [
    'privacy/',
    {
      UPDATE_ALLOW_PERFORMANCE_DATA: 'privacy/UPDATE_ALLOW_PERFORMANCE_DATA',
      UPDATE_ALLOW_PRODUCT_DATA: 'privacy/UPDATE_ALLOW_PRODUCT_DATA',
    },
  ],
  RequiredAttachmentActions: ['', {}],
  ServerDocumentationActions: ['', {}],
  SettingsActions: ['', {}],
  SystemSettingsActions: ['', {}],
  UserAuthoritiesActions: ['', {}],
  VerificationActions: ['', {}],
  WebViewActions: ['', {}],
};

const tables = Object.fromEntries(
  Object.entries({ ...actions, AsyncStateActions, CrashLogActions }).filter(([name]) => /^[A-Z]\w+Actions$/.test(name)),
) as unknown as { [table: string]: { [key: string]: string } };

test.each(Object.entries(TABLES))('the texts of %s', (table, [path, others]) => {
  const texts = tables[table] ?? {};
  const ordinary = Object.keys(texts).map((key) => [key, path + key.toLowerCase()]);
  expect(texts).toEqual({ ...Object.fromEntries(ordinary), ...others });
});

test('no table is left out, and two tables share a text only where one handler serves both', () => {
  expect(Object.keys(tables).sort()).toEqual(Object.keys(TABLES).sort());
  const texts = Object.values(tables).flatMap((table) => Object.values(table));
  const shared = texts.filter((text, i) => texts.indexOf(text) !== i);
  expect(shared.sort()).toEqual(['send_debug_report', 'update_is_auto_sync', 'update_uploading_status']);
});
