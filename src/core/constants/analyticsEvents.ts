export const MISSION_DETAILS_PROCESS = 'mission_details_process';
export const MISSION_DETAILS_DOCUMENTATION_PROCESS = 'mission_details_documentation_process';
export const NEW_MISSION_PROCESS = 'new_mission_process';
export const NEW_MISSION_DOCUMENTATION_PROCESS = 'new_mission_documentation_process';
/** @public Reserved, like the next two: the plan screen asks nothing when the server's copy has changed. */
export const MISSION_PLANNING_CONFLICT = 'mission_planning_conflict';
/** @public */
export const MISSION_PLANNING_CONFLICT_REVERT = 'mission_planning_conflict_revert';
/** @public */
export const MISSION_PLANNING_CONFLICT_UPDATE = 'mission_planning_conflict_update';
export const SIDE_MENU_OPENING = 'side_menu_opening';
export const SIDE_ALL_NOTIFICATIONS_VIEW_OPENING = 'side_all_notifications_view_opening';
export const COLLECT_ALL_FILES_ENTERING = 'collect_all_files_entering';
export const COLLECT_ALL_FILES_PROCESS = 'collect_all_files_process';
export const ABOUT_ENTERING = 'about_entering';
export const PERMISSIONS_ENTERING = 'permissions_entering';
export const MY_PROFILE_ENTERING = 'my_profile_entering';
export const SPLIT_FLIGHT_ANTICIPATION = 'split_flight_anticipation';
export const FLIGHT_RECORDS_PILOT_ICON = 'flight_records_pilot_icon';
export const FLIGHT_RECORDS_RPA_ICON = 'flight_records_rpa_icon';
export const FLIGHT_RECORDS_BATTERY_SETS_ICON = 'flight_records_battery_sets_icon';
export const FLIGHT_RECORDS_EQUIPMENTS_ICON = 'flight_records_equipments_icon';
export const ORGANISATION_CHECK_REDIRECTION = 'organisation_check_redirection';
export const AIRSPACE_CHECK_LOCATION_SEARCH = 'airspace_check_location_search';
export const AIRSPACE_CHECK_RESULT = 'airspace_check_result';
export const AIRSPACE_CHECK_NOTIFICATIONS = 'airspace_check_notifications';
export const AIRSPACE_CHECK_MAP_LAYERS = 'airspace_check_map_layers';
export const AIRSPACE_CHECK_MAP_STYLE = 'airspace_check_map_style';
export const AIRSPACE_CHECK_EXIT = 'airspace_check_exit';
