import dayjs from 'dayjs';
import { type Place, squareAround } from '../geometry';
import type { Notice } from '../types';
import type { NoticeRecord } from '../world';
import { places } from './places';

/** The side of a notice's area in metres. */
const AREA = 600;

export const noticeArea = (centre: Place, name: string, type = 'AREA_OF_INTEREST'): Notice['location'] => [
  { name, type, geometry: squareAround(centre, AREA), properties: {} },
];

const types = {
  works: {
    id: 1,
    name: 'Works',
    archived: false,
    description: 'Building sites and machines',
    icon: 'hard-hat',
    iconFamily: 'FONT_AWESOME',
    colour: '#C76B00',
  },
  aircraft: {
    id: 2,
    name: 'Other aircraft',
    archived: false,
    description: 'Aircraft that fly low',
    icon: 'plane',
    iconFamily: 'FONT_AWESOME',
    colour: '#1F6FB2',
  },
  hazard: {
    id: 3,
    name: 'Hazard',
    archived: false,
    description: 'Dangers to crews and aircraft',
    icon: 'exclamation-triangle',
    iconFamily: 'FONT_AWESOME',
    colour: '#B3261E',
  },
  general: {
    id: 4,
    name: 'General',
    archived: false,
    description: 'News for everybody',
    icon: 'info-circle',
    iconFamily: 'FONT_AWESOME',
    colour: '#4A5568',
  },
} satisfies { [name: string]: Notice['noticeType'] };

export const blankNotice = (id: number, organisationId: number, now: Date): NoticeRecord => ({
  id,
  organisationId,
  subject: 'Notice',
  description: '',
  startTime: now.toISOString(),
  endTime: dayjs(now).add(30, 'day').toISOString(),
  requiresAcknowledgement: true,
  audience: 'FLIGHT_OPERATIONS',
  pointOfContact: 'Olga Reed',
  pointOfContactPhoneNumber: '+61 2 5550 1121',
  location: null,
  importance: 'MEDIUM',
  status: 'ACTIVE',
  operatingRequirement: 'ACKNOWLEDGE',
  attachmentList: [],
  linkList: [],
  upperLimit: null,
  lowerLimit: null,
  noticeType: types.general,
  displayLocation: null,
  acknowledgements: {},
});

type Entry = Partial<NoticeRecord> & { id: number; subject: string; at?: Place; areaType?: string; drawn?: true };

const entries: Entry[] = [
  {
    id: 701,
    subject: 'Crane works',
    description: 'Two tower cranes stand on the east bank, 60 metres high and lit at night. Stay 50 metres away.',
    at: places.cranes,
    areaType: 'DANGER',
    drawn: true,
    noticeType: types.works,
    upperLimit: { height: 200, units: 'FEET', datum: 'AGL' },
    lowerLimit: { height: 0, units: 'FEET', datum: 'AGL' },
  },
  {
    id: 702,
    subject: 'Low flying',
    description: 'Aircraft spray the fields west of the river in the mornings. Listen on 126.7 and give way.',
    at: places.cranes,
    noticeType: types.aircraft,
  },
  {
    id: 703,
    subject: 'Rocket test',
    description: 'The university tests rocket engines. Nobody flies here until the range is open again.',
    at: places.rockets,
    areaType: 'NO_FLY',
    drawn: true,
    importance: 'HIGH',
    operatingRequirement: 'BLOCK',
    requiresAcknowledgement: false,
    noticeType: types.hazard,
  },
  {
    id: 704,
    subject: 'Blasting',
    description: 'The quarry blasts on weekdays at noon. Land at the first siren.',
    at: places.rockets,
    areaType: 'DANGER',
    importance: 'HIGH',
    noticeType: types.hazard,
  },
  {
    id: 705,
    subject: 'Wildlife',
    description: 'Sea eagles are nesting at the point. They attack drones and leave their nests.',
    at: places.wildlife,
    areaType: 'NO_FLY',
    drawn: true,
    operatingRequirement: 'AUTOMATIC',
    noticeType: types.hazard,
  },
  {
    id: 706,
    subject: 'Film crew',
    description: 'A film crew works at the old mill. Call before you fly over the set.',
    at: places.wildlife,
    importance: 'LOW',
    operatingRequirement: 'NONE',
    requiresAcknowledgement: false,
    noticeType: types.general,
  },
  {
    id: 708,
    subject: 'Open day',
    description: 'Families visit the yard on Saturday. Visitors park at the north gate.',
    at: places.cranes,
    audience: 'GENERAL',
    importance: 'LOW',
    operatingRequirement: 'NONE',
    requiresAcknowledgement: false,
    noticeType: types.general,
  },
];

const manual: Entry = {
  id: 707,
  subject: 'New operations manual',
  description: 'The operations manual has a new chapter on flights near power lines. Read it before your next flight.',
  operatingRequirement: 'NONE',
  requiresAcknowledgement: false,
  noticeType: types.general,
  linkList: [{ id: 1, title: 'What has changed', url: 'https://ridge.example/manual' }],
  attachmentList: [
    {
      id: 4301,
      attachmentVersionId: 4301,
      name: 'Operations manual.pdf',
      description: 'Chapter 7',
      purpose: 'notice',
      contentType: 'application/pdf',
      requirementId: null,
      uploadTime: '2026-11-02T22:10:00.000Z',
      version: 2,
      originalFileName: 'operations-manual-7.pdf',
      changes: 'New chapter on power lines',
      requiresAcknowledgement: false,
    },
  ],
};

/** How the map shows a notice; geometry and properties come as JSON text. */
const displayOf = (subject: string, centre: Place, noticeId: number): Notice['displayLocation'] => ({
  type: 'NoticeDisplayLocation',
  spriteList: [{ id: 'notice', url: '/sprites/notice.png' }],
  featureCollection: {
    type: 'FeatureCollection',
    features: [squareAround(centre, AREA), { type: 'Point' as const, coordinates: centre }].map((geometry) => ({
      type: 'Feature',
      properties: JSON.stringify({ noticeId, subject, icon: 'notice' }),
      geometry: JSON.stringify(geometry),
    })),
  },
});

const noticeOf = (
  { at, areaType, drawn, ...entry }: Entry,
  organisationId: number,
  idOffset: number,
  now: Date,
): NoticeRecord => {
  const id = entry.id + idOffset;
  return {
    ...blankNotice(id, organisationId, now),
    startTime: dayjs(now).subtract(1, 'day').toISOString(),
    ...entry,
    id,
    location: at ? noticeArea(at, entry.subject, areaType) : null,
    displayLocation: at && drawn ? displayOf(entry.subject, at, id) : null,
  };
};

export const demoNotices = (now: Date): NoticeRecord[] => [
  ...entries.map((entry) => noticeOf(entry, 12, 0, now)),
  ...[...entries.slice(0, 6), manual, ...entries.slice(6)].map((entry) => noticeOf(entry, 13, 100, now)),
];
