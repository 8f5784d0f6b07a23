import type { ComponentType } from 'react';
import { MissionList } from '@/features/home/screens/MissionList';
import { Account } from '@/features/login/screens/Account';
import { Permissions } from '@/features/login/screens/Permissions';
import { Profile } from '@/features/login/screens/Profile';
import { VerificationView } from '@/features/login/screens/VerificationView';
import { SettingsView } from '@/features/settings/screens/SettingsView';
import { UserAuthorities } from '@/features/userAuthorities/screens/UserAuthorities';
import { Home } from './Home';
import { Placeholder } from './Placeholder';
import type { IncidentReportStackParams, MainStackParams } from './service/routes';

type Screens<Params> = { [Name in keyof Params]: () => ComponentType };

/** One line per screen, in the order of the routes. A screen's module runs when it is first opened. */
export const mainScreens: Screens<Omit<MainStackParams, 'incidentReportProcess'>> = {
  home: () => Home,
  missionList: () => MissionList,
  noticeDetails: () => Placeholder,
  missionDetail: () => Placeholder,
  aerowyndWeb: () => Placeholder,
  flightEquipment: () => Placeholder,
  planMission: () => Placeholder,
  documentation: () => Placeholder,
  crewSelection: () => Placeholder,
  missionLocation: () => Placeholder,
  airspace: () => Placeholder,
  insuranceSetup: () => Placeholder,
  flightNotes: () => Placeholder,
  reportResult: () => Placeholder,
  flightRecords: () => Placeholder,
  amendment: () => Placeholder,
  inFieldMaintenance: () => Placeholder,
  incidentReport: () => Placeholder,
  requiredAttachment: () => Placeholder,
  flightLogging: () => Placeholder,
  historicalFlight: () => Placeholder,
  about: () => SettingsView,
  settings: () => SettingsView,
  profile: () => Profile,
  account: () => Account,
  userAuthorities: () => UserAuthorities,
  cameraView: () => Placeholder,
  approvalConditionsView: () => Placeholder,
  airspaceAuthorisation: () => Placeholder,
  airspaceCheck: () => Placeholder,
  verification: () => VerificationView,
  permissions: () => Permissions,
};

/** Inside the main stack's route "incidentReportProcess". */
export const incidentReportScreens: Screens<IncidentReportStackParams> = {
  observations: () => Placeholder,
  details: () => Placeholder,
  involvement: () => Placeholder,
};
