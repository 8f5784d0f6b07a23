import type { Reducer } from '@reduxjs/toolkit';
import { airspaceReducer } from '@/features/airspace/reducer';
import { asyncStateReducer } from '@/features/asyncState/reducer';
import { attachmentReducer } from '@/features/attachments/reducer/attachment';
import { requiredAttachmentReducer } from '@/features/attachments/reducer/requiredAttachment';
import { crashLogReducer } from '@/features/crashLog/reducer';
import { nativeCapabilitiesReducer } from '@/features/device/reducer';
import { documentationReducer } from '@/features/documentation/reducer/documentation';
import { serverDocumentationReducer } from '@/features/documentation/reducer/serverDocumentation';
import { enhancedHelpReducer } from '@/features/enhancedHelp/reducer';
import { flightLoggingReducer } from '@/features/flightLogs/reducer';
import { flightRecordsAmendmentReducer } from '@/features/flightRecords/reducer';
import { incidentReportReducer } from '@/features/incidentReports/reducer';
import { instantMissionReducer } from '@/features/instantMission/reducer';
import { authReducer } from '@/features/login/reducer/auth';
import { verificationReducer } from '@/features/login/reducer/verification';
import { inFieldMaintenanceReducer } from '@/features/maintenance/reducer';
import { mapboxReducer } from '@/features/map/reducer/mapbox';
import { mapStyleReducer } from '@/features/map/reducer/mapStyle';
import { missionDetailsReducer } from '@/features/missionDetails/reducer';
import { missionListReducer } from '@/features/missions/reducer/list';
import { missionResultsReducer } from '@/features/missions/reducer/results';
import { missionSelectionReducer } from '@/features/missions/reducer/selection';
import { missionNotamsReducer } from '@/features/notams/reducer';
import { lotamStoreReducer } from '@/features/notices/reducer';
import { notificationsReducer } from '@/features/notifications/reducer';
import { offlineModeReducer } from '@/features/offlineMode/reducer';
import { orgDetailsReducer } from '@/features/organisations/reducer';
import { planMissionReducer } from '@/features/planMission/reducer/planMission';
import { privacySettingsReducer } from '@/features/settings/reducer/privacySettings';
import { settingsReducer } from '@/features/settings/reducer/settings';
import { systemSettingsReducer } from '@/features/settings/reducer/systemSettings';
import { insuranceReducer } from '@/features/sortie/reducer';
import type { RootState } from './rootState';

/** One line per slice; the names are also the keys under which the slices are stored. */
export const reducers = {
  AttachmentReducer: attachmentReducer,
  AuthReducer: authReducer,
  MissionResultsReducer: missionResultsReducer,
  PlanMissionReducer: planMissionReducer,
  MissionListReducer: missionListReducer,
  DocumentationReducer: documentationReducer,
  MissionSelectionReducer: missionSelectionReducer,
  ServerDocumentationReducer: serverDocumentationReducer,
  MissionDetailsReducer: missionDetailsReducer,
  NativeCapabilitiesReducer: nativeCapabilitiesReducer,
  IncidentReportReducer: incidentReportReducer,
  InsuranceReducer: insuranceReducer,
  RequiredAttachmentReducer: requiredAttachmentReducer,
  FlightLoggingReducer: flightLoggingReducer,
  SettingsReducer: settingsReducer,
  FlightRecordsAmendmentReducer: flightRecordsAmendmentReducer,
  InFieldMaintenanceReducer: inFieldMaintenanceReducer,
  EnhancedHelpReducer: enhancedHelpReducer,
  MapStyleReducer: mapStyleReducer,
  VerificationReducer: verificationReducer,
  OfflineModeReducer: offlineModeReducer,
  AirspaceReducer: airspaceReducer,
  NotificationsReducer: notificationsReducer,
  MapboxReducer: mapboxReducer,
  OrgDetailsReducer: orgDetailsReducer,
  InstantMissionReducer: instantMissionReducer,
  AsyncStateReducer: asyncStateReducer,
  SystemSettingsReducer: systemSettingsReducer,
  LotamStoreReducer: lotamStoreReducer,
  PrivacySettingsReducer: privacySettingsReducer,
  CrashLogReducer: crashLogReducer,
  MissionNotamsReducer: missionNotamsReducer,
} satisfies { [Slice in keyof RootState]: Reducer<RootState[Slice]> };
