import dayjs from 'dayjs';
import type { UserState, World } from '../world';
import { demoLicences } from './authorities';
import { demoMissions } from './missions';
import { demoNotices } from './notices';
import { demoOrganisations } from './organisations';
import { fleet } from './resources';

/** How many more records Ann gets, for tests that need many. */
export type Extras = { extraOrganisations?: number; extraMissions?: number; extraNotifications?: number };

const ANN = 7;

const demoNotifications = (now: Date, extra: number): World['notifications'] => {
  const notification = (id: number, organisationId: number, subject: string, action: string, reference: string) => ({
    id,
    subject,
    action,
    reference,
    // The highest id is the newest, but the extra ones are older than the rest.
    timestamp: dayjs(now)
      .subtract(id > 8300 ? 1000 + id - 8300 : 8200 - id, 'minute')
      .toISOString(),
    read: false,
    userId: ANN,
    organisationId,
  });
  return [
    notification(8001, 12, 'Dam survey', 'You were added to the crew', 'missions/1001'),
    notification(8002, 12, 'Crane lift', 'Olga Reed approved the mission', 'missions/1003'),
    notification(8003, 12, 'Harbour Works', 'The default workflow has changed', 'organisations/12'),
    notification(8101, 13, 'Ridge line', 'You were added to the crew', 'missions/1101'),
    ...Array.from({ length: extra }, (_, index) =>
      notification(8301 + index, 12, 'Dam survey', `Weekly reminder ${index + 1}`, 'missions/1001'),
    ),
  ];
};

const user = (notamCredentialsConfigured: boolean, onboardingDone?: Date): UserState => ({
  preferences: onboardingDone ? { orvane_onboardingDone: { completionTime: onboardingDone.toISOString() } } : {},
  notamCredentialsConfigured,
  pushTokens: [],
});

const missing = { registerStatus: 'NOT_ON_REGISTER', enforcementOutcome: 'ADVISE' } as const;

export const demoWorld = (
  now: Date,
  { extraOrganisations = 0, extraMissions = 0, extraNotifications = 0 }: Extras = {},
): World => {
  const organisations = demoOrganisations(now, extraOrganisations);
  return {
    lastId: 9999,
    users: { 7: user(false), 8: user(true, now), 9: user(false, now) },
    organisations,
    crafts: [...fleet(), ...fleet(10, 100)].map((craft) =>
      craft.id === 51 ? { ...craft, workgroupIdList: [1] } : craft,
    ),
    missions: demoMissions(organisations, now, extraMissions),
    notices: demoNotices(now),
    notifications: demoNotifications(now, extraNotifications),
    registers: {
      persons: {
        9: { registerStatus: 'EXPIRED', enforcementOutcome: 'ADVISE' },
        22: { registerStatus: 'SUSPENDED', enforcementOutcome: 'BLOCK' },
      },
      rpas: { 44: missing, 54: missing },
    },
    files: {},
    licences: demoLicences(now),
    flightLogs: [],
    incidentReports: [],
  };
};
