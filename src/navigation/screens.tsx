import type { ComponentType } from 'react';
import { Airspace } from '@/features/airspace/screens/Airspace';
import { AirspaceAuthorisation } from '@/features/airspaceAuthorisation/screens/AirspaceAuthorisation';
import { AirspaceCheck } from '@/features/airspaceAuthorisation/screens/AirspaceCheck';
import { CameraView } from '@/features/attachments/screens/CameraView';
import { RequiredAttachment } from '@/features/attachments/screens/RequiredAttachment';
import { Documentation } from '@/features/documentation/screens/Documentation';
import { FlightLoggingView } from '@/features/flightLogs/screens/FlightLoggingView';
import { HistoricalFlightView } from '@/features/flightLogs/screens/HistoricalFlightView';
import { FlightRecordsAmendmentView } from '@/features/flightRecords/screens/FlightRecordsAmendmentView';
import { FlightRecordsView } from '@/features/flightRecords/screens/FlightRecordsView';
import { MissionList } from '@/features/home/screens/MissionList';
import { IncidentDetailView } from '@/features/incidentReports/screens/IncidentDetailView';
import { IncidentInvolvementView } from '@/features/incidentReports/screens/IncidentInvolvementView';
import { IncidentObservationView } from '@/features/incidentReports/screens/IncidentObservationView';
import { IncidentReportView } from '@/features/incidentReports/screens/IncidentReportView';
import { Account } from '@/features/login/screens/Account';
import { Permissions } from '@/features/login/screens/Permissions';
import { Profile } from '@/features/login/screens/Profile';
import { VerificationView } from '@/features/login/screens/VerificationView';
import { InFieldMaintenanceView } from '@/features/maintenance/screens/InFieldMaintenanceView';
import { MissionLocationView } from '@/features/map/screens/MissionLocationView';
import { ApprovalConditionsView } from '@/features/missionDetails/screens/ApprovalConditionsView';
import { MissionDetails } from '@/features/missionDetails/screens/MissionDetails';
import { NoticeDetails } from '@/features/notices/screens/NoticeDetails';
import { CrewSelection } from '@/features/planMission/screens/CrewSelection';
import { PlanMission } from '@/features/planMission/screens/PlanMission';
import { SettingsView } from '@/features/settings/screens/SettingsView';
import { Camera } from '@/features/sortie/screens/Camera';
import { FlightEquipmentView } from '@/features/sortie/screens/FlightEquipmentView';
import { FlightNoteCompletion } from '@/features/sortie/screens/FlightNoteCompletion';
import { FlightNotesView } from '@/features/sortie/screens/FlightNotesView';
import { UserAuthorities } from '@/features/userAuthorities/screens/UserAuthorities';
import { AerowyndWeb } from '@/features/webView/screens/AerowyndWeb';
import { Home } from './Home';
import type { IncidentReportStackParams, MainStackParams } from './service/routes';

type Screens<Params> = { [Name in keyof Params]: () => ComponentType };

/** One line per screen, in the order of the routes. A screen's module runs when it is first opened. */
export const mainScreens: Screens<Omit<MainStackParams, 'incidentReportProcess'>> = {
  home: () => Home,
  missionList: () => MissionList,
  noticeDetails: () => NoticeDetails,
  missionDetail: () => MissionDetails,
  aerowyndWeb: () => AerowyndWeb,
  flightEquipment: () => FlightEquipmentView,
  planMission: () => PlanMission,
  documentation: () => Documentation,
  crewSelection: () => CrewSelection,
  missionLocation: () => MissionLocationView,
  airspace: () => Airspace,
  insuranceSetup: () => Camera,
  flightNotes: () => FlightNotesView,
  reportResult: () => FlightNoteCompletion,
  flightRecords: () => FlightRecordsView,
  amendment: () => FlightRecordsAmendmentView,
  inFieldMaintenance: () => InFieldMaintenanceView,
  incidentReport: () => IncidentReportView,
  requiredAttachment: () => RequiredAttachment,
  flightLogging: () => FlightLoggingView,
  historicalFlight: () => HistoricalFlightView,
  about: () => SettingsView,
  settings: () => SettingsView,
  profile: () => Profile,
  account: () => Account,
  userAuthorities: () => UserAuthorities,
  cameraView: () => CameraView,
  approvalConditionsView: () => ApprovalConditionsView,
  airspaceAuthorisation: () => AirspaceAuthorisation,
  airspaceCheck: () => AirspaceCheck,
  verification: () => VerificationView,
  permissions: () => Permissions,
};

/** Inside the main stack's route "incidentReportProcess". */
export const incidentReportScreens: Screens<IncidentReportStackParams> = {
  observations: () => IncidentObservationView,
  details: () => IncidentDetailView,
  involvement: () => IncidentInvolvementView,
};
