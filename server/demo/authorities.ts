import dayjs from 'dayjs';
import type { Attachment, Authority, Ref, Time, UserAuthority } from '../types';
import { jurisdictions } from './jurisdictions';

type Known = {
  identifier: string;
  name: string;
  abbreviation: string;
  identifierLabel: string;
  isPrimary: boolean;
  requiresApproval: boolean;
  jurisdiction: string;
  ruleset: string;
};
const certificate = { name: 'Operator certificate', abbreviation: 'OC', identifierLabel: 'Certificate number' };
const known: { [id: number]: Known } = {
  81: {
    identifier: 'REOC.0081',
    name: 'Remote operator certificate',
    abbreviation: 'ReOC',
    identifierLabel: 'Certificate number',
    isPrimary: true,
    requiresApproval: true,
    jurisdiction: 'AUS',
    ruleset: 'INCLUDED',
  },
  82: {
    identifier: 'SITE-82',
    name: 'Site permit',
    abbreviation: 'SP',
    identifierLabel: 'Permit number',
    isPrimary: false,
    requiresApproval: true,
    jurisdiction: 'AUS',
    ruleset: 'INCLUDED',
  },
  83: {
    identifier: 'ARN-83',
    name: 'Excluded category',
    abbreviation: 'Ex',
    identifierLabel: 'Reference number',
    isPrimary: true,
    requiresApproval: false,
    jurisdiction: 'AUS',
    ruleset: 'EXCLUDED',
  },
  84: {
    ...certificate,
    identifier: 'NZ-84',
    isPrimary: true,
    requiresApproval: false,
    jurisdiction: 'NZL',
    ruleset: '102',
  },
  85: {
    ...certificate,
    identifier: 'US-85',
    isPrimary: true,
    requiresApproval: false,
    jurisdiction: 'USA',
    ruleset: 'PART_107',
  },
};

const inDays = (now: Date, days: number): Time => dayjs(now).add(days, 'day').startOf('day').toISOString();

export const authorityOf = (id: number, organisation: Ref, now: Date): Authority => {
  const authority = known[id];
  const jurisdiction = jurisdictions.find(({ identifier }) => identifier === authority?.jurisdiction);
  const ruleset = jurisdiction?.rulesetList.find(({ identifier }) => identifier === authority?.ruleset);
  if (!authority || !jurisdiction || !ruleset) throw new Error(`There is no authority ${id}.`);
  const { name, abbreviation, isPrimary, identifierLabel } = authority;
  return {
    id,
    identifier: authority.identifier,
    startDate: inDays(now, -400),
    expiryDate: inDays(now, 700),
    requiresApproval: authority.requiresApproval,
    organisation,
    authorityType: {
      name,
      abbreviation,
      isPrimary,
      hasIdentifier: true,
      identifierLabel,
      hasExpiry: true,
      jurisdiction: {
        id: jurisdiction.id,
        identifier: jurisdiction.identifier,
        name: jurisdiction.name,
        boundary: jurisdiction.boundary,
        airspaceCheckSupport: jurisdiction.airspaceCheckSupport,
      },
      ruleset,
    },
  };
};

const document = (id: number, name: string): Attachment => ({
  id,
  attachmentVersionId: id,
  name,
  description: null,
  purpose: 'authority document',
  contentType: 'application/pdf',
  requirementId: null,
  uploadTime: '2026-02-03T01:20:00.000Z',
});

/** The documents by authority, the same for every organisation that holds it. */
export const authorityDocuments: { [authorityId: string]: Attachment[] } = {
  81: [document(4101, 'REOC.0081.pdf')],
  82: [document(4102, 'SITE-82.pdf')],
};

export const demoLicences = (now: Date): { [userId: string]: UserAuthority[] } => ({
  7: [
    {
      id: 31,
      name: 'Remote pilot licence',
      isPrimary: true,
      authorities: [
        {
          id: 311,
          identifier: 'RPL-311',
          startDate: inDays(now, -365),
          expiryDate: inDays(now, 365),
          attachments: [document(4201, 'RPL-311.pdf')],
        },
        {
          id: 312,
          identifier: 'RPL-100',
          startDate: inDays(now, -1500),
          expiryDate: inDays(now, -400),
          attachments: [],
        },
      ],
    },
    {
      id: 32,
      name: 'Radio certificate',
      isPrimary: false,
      authorities: [{ id: 321, identifier: 'RC-321', startDate: inDays(now, -900), expiryDate: null, attachments: [] }],
    },
  ],
});
