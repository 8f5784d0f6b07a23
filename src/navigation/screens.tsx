import type { ComponentType } from 'react';
import { Placeholder } from './Placeholder';
import type { LoginStackParams, MainStackParams } from './service/routes';

type Screens<Params> = { [Name in keyof Params]: ComponentType };

/** One line per screen, in the order of the routes. */
export const loginScreens: Screens<LoginStackParams> = {
  loginMain: Placeholder,
  awaitAuthentication: Placeholder,
  verification: Placeholder,
  permissions: Placeholder,
};

export const mainScreens: Screens<MainStackParams> = {
  home: Placeholder,
  missionList: Placeholder,
  noticeDetails: Placeholder,
  missionDetail: Placeholder,
  aerowyndWeb: Placeholder,
  flightEquipment: Placeholder,
  planMission: Placeholder,
  documentation: Placeholder,
  crewSelection: Placeholder,
  missionLocation: Placeholder,
  airspace: Placeholder,
  insuranceSetup: Placeholder,
  flightNotes: Placeholder,
  reportResult: Placeholder,
  flightRecords: Placeholder,
  amendment: Placeholder,
  inFieldMaintenance: Placeholder,
  incidentReport: Placeholder,
  incidentReportProcess: Placeholder,
  requiredAttachment: Placeholder,
  flightLogging: Placeholder,
  historicalFlight: Placeholder,
  about: Placeholder,
  settings: Placeholder,
  profile: Placeholder,
  account: Placeholder,
  userAuthorities: Placeholder,
  cameraView: Placeholder,
  approvalConditionsView: Placeholder,
  airspaceAuthorisation: Placeholder,
  airspaceCheck: Placeholder,
  verification: Placeholder,
  permissions: Placeholder,
};
