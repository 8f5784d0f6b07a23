import { box } from '../geometry';
import type { AirspaceJurisdiction, UserJurisdiction } from '../types';

/** `airspaceCheckerUrl` and `mobileAuthorisationUiUrl` are paths on this server; `withAddresses` makes them whole. */
export const jurisdictions: AirspaceJurisdiction[] = [
  {
    id: 1,
    identifier: 'AUS',
    name: 'Australia',
    boundary: box([148, -36, 149.5, -34]),
    hasAirspaceChecker: true,
    airspaceCheckerUrl: null,
    rulesetList: [
      { id: 11, identifier: 'EXCLUDED', name: 'Excluded category', abbreviation: 'Ex' },
      { id: 12, identifier: 'RECREATIONAL', name: 'Recreational', abbreviation: 'Rec' },
      { id: 13, identifier: 'INCLUDED', name: 'Included category', abbreviation: 'In' },
    ],
    airspaceCheckSupport: 'AIRSPACE_CHECK',
    authorisationSettingsList: [],
  },
  {
    id: 2,
    identifier: 'NZL',
    name: 'New Zealand',
    boundary: box([149.5, -36, 151, -34]),
    hasAirspaceChecker: true,
    airspaceCheckerUrl: '/checkers/nzl',
    rulesetList: [
      { id: 21, identifier: '101', name: 'Part 101', abbreviation: '101' },
      { id: 22, identifier: '102', name: 'Part 102', abbreviation: '102' },
    ],
    airspaceCheckSupport: 'AIRSPACE_CHECK',
    authorisationSettingsList: [
      { type: 'NZL_AIRSHARE', mobileAuthorisationUiMode: 'EMBEDDED', mobileAuthorisationUiUrl: '/authority/nzl' },
    ],
  },
  {
    id: 3,
    identifier: 'USA',
    name: 'United States',
    boundary: box([146.5, -36, 148, -34]),
    hasAirspaceChecker: true,
    airspaceCheckerUrl: null,
    rulesetList: [{ id: 31, identifier: 'PART_107', name: 'Part 107', abbreviation: '107' }],
    airspaceCheckSupport: 'AUTHORISATION_CHECK',
    authorisationSettingsList: [
      { type: 'USA_LAANC', mobileAuthorisationUiMode: 'EXTERNAL', mobileAuthorisationUiUrl: '/authority/usa' },
    ],
  },
];

/** The same for every user, except for the login to the NOTAM service. */
export const userJurisdictions: (Omit<UserJurisdiction, 'notamAccess'> & { notamIntegration: string | null })[] = [
  {
    id: 1,
    name: 'Australia',
    identifier: 'AUS',
    enabled: true,
    ansp: { id: 101, name: 'Airservices Australia' },
    caa: { id: 102, name: 'Civil Aviation Safety Authority' },
    atsb: { id: 103, name: 'Australian Transport Safety Bureau' },
    usersIdentifier: null,
    notamIntegration: 'ASA',
  },
  {
    id: 2,
    name: 'New Zealand',
    identifier: 'NZL',
    enabled: true,
    ansp: { id: 201, name: 'Airways New Zealand' },
    caa: { id: 202, name: 'Civil Aviation Authority' },
    atsb: { id: 203, name: 'Transport Accident Investigation Commission' },
    usersIdentifier: null,
    notamIntegration: null,
  },
];
