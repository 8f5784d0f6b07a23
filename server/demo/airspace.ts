import { circleAround, type Place } from '../geometry';
import type { Aerodrome, FlightStatus, RuleMessage, RuleOutcome } from '../types';
import { places } from './places';

/** The distance in metres from a place within which a check gives that place's result. */
export const ZONE_RADIUS = 700;

const rule = (
  name: string,
  [blockMessage, adviseMessage, passMessage]: [string, string, string],
  aerowyndDescription: string,
): RuleMessage => ({
  name,
  blockMessage,
  adviseMessage,
  passMessage,
  blockOutcome: blockMessage,
  adviseOutcome: adviseMessage,
  passOutcome: passMessage,
  aerowyndDescription,
  regulatorDescription: aerowyndDescription,
});

export const ruleMessages: { [code: string]: RuleMessage } = {
  1: rule(
    'Daylight',
    [
      'You may not fly at night here.',
      'Part of your flight is close to sunset.',
      'Your flight takes place between sunrise and sunset.',
    ],
    'Without a night approval you fly by day only, from sunrise to sunset.',
  ),
  2: rule(
    'Aerodromes',
    [
      'You are too close to a controlled aerodrome.',
      'There is an aerodrome close by. Watch out for aircraft.',
      'There is no aerodrome close by.',
    ],
    'Keep 3 nautical miles away from controlled aerodromes, and give way to all other aircraft.',
  ),
  3: rule(
    'Power lines',
    [
      'You may not fly over this power station.',
      'There are power lines in your area. Keep your distance.',
      'There are no power lines in your area.',
    ],
    'High-voltage lines disturb compasses and radio links. Stay at least 30 metres away.',
  ),
  4: rule(
    'Height',
    [
      'You may not fly higher than 400 feet above the ground.',
      'You plan to fly close to the greatest height allowed.',
      'You stay below 400 feet above the ground.',
    ],
    'The greatest height is 400 feet (120 metres) above the ground below the aircraft.',
  ),
  5: rule(
    'Permission',
    [
      'The land owner refuses flights here.',
      'You need the permission of the water authority to fly here.',
      'You need no further permission.',
    ],
    'Some places may be flown only with the permission of whoever looks after them.',
  ),
};

export const aerodromes: { [identifier: string]: Aerodrome } = {
  YBBB: {
    code: 'YBBB',
    name: 'Burrow Lake',
    operator: 'Burrow Shire Council',
    contacts: [
      { type: 'Tower', contact: '+61 2 5550 0140' },
      { type: 'Operations', contact: 'ops@burrowlake.example' },
    ],
    frequencies: [
      { abbreviation: 'TWR', frequency: '118.7' },
      { abbreviation: 'CTAF', frequency: '126.7' },
    ],
  },
};

const pass = (code: string): RuleOutcome => ({
  code,
  outcome: 'PASS',
  message: ruleMessages[code]?.passMessage ?? '',
  intersectingGeometry: null,
});

export const clear: RuleOutcome[] = [pass('1'), pass('2'), pass('4')];

export const tooHigh: RuleOutcome = {
  code: '4',
  outcome: 'BLOCK',
  message: ruleMessages[4]?.blockMessage ?? '',
  intersectingGeometry: null,
};

type Zone = { place: Place; flightStatus: FlightStatus; ruleOutcomes: RuleOutcome[]; announcementList: string[] };

/**
 * The places with results of their own. Elsewhere, in a jurisdiction that has an airspace check, one can fly: `clear`.
 */
export const zones: Zone[] = [
  {
    place: places.conditions,
    flightStatus: 'CAN_FLY_CONDITIONS',
    ruleOutcomes: [
      {
        code: '3',
        outcome: 'ADVISE',
        message: ruleMessages[3]?.adviseMessage ?? '',
        intersectingGeometry: circleAround(places.conditions, ZONE_RADIUS),
        reason: [
          {
            type: 'ELECTRICITY_LINE',
            identifier: 'LINE-330-7',
            subClass: 'TRANSMISSION',
            name: 'Burrow to Weir 330 kV',
            message: 'Keep 30 metres away from the line and its pylons.',
            state: 'ACTIVATED',
          },
          {
            type: 'ADVISORY',
            identifier: 'ADV-12',
            subClass: 'INSPECTION',
            name: 'Line inspection by helicopter',
            message: 'Helicopters inspect the line on weekdays. Listen on 126.7.',
            state: 'ACTIVATED',
          },
        ],
      },
      {
        code: '5',
        outcome: 'AUTHORISATION_REQUIRED',
        message: ruleMessages[5]?.adviseMessage ?? '',
        intersectingGeometry: circleAround(places.conditions, ZONE_RADIUS),
      },
    ],
    announcementList: [
      'The water authority closes the dam road on weekends. <a href="https://water.example/dam-road">Opening hours</a>',
    ],
  },
  {
    place: places.aerodrome,
    flightStatus: 'CANNOT_FLY',
    ruleOutcomes: [
      {
        code: '2',
        outcome: 'BLOCK',
        message: ruleMessages[2]?.blockMessage ?? '',
        intersectingGeometry: circleAround(places.aerodrome, ZONE_RADIUS),
        reason: [
          {
            type: 'AERODROME',
            identifier: 'YBBB',
            subClass: 'CONTROLLED',
            name: 'Burrow Lake',
            message: 'The tower is open. Ask the operator before you come closer than 3 nautical miles.',
            state: 'ACTIVATED',
          },
        ],
      },
    ],
    announcementList: [],
  },
  { place: places.notApplicable, flightStatus: 'NA', ruleOutcomes: [], announcementList: [] },
  { place: places.notRun, flightStatus: 'NOT_RUN', ruleOutcomes: [], announcementList: [] },
];

export const datasets = { aus_airspace: '2026-01', aus_grid: '2026-01' };

type Announcement = {
  title: string;
  body: string;
  url: string;
  operatorTypes?: ('AU_RECREATIONAL' | 'AU_COMMERCIAL_EXCLUDED' | 'AU_REOC')[];
};

/**
 * The announcements by jurisdiction. Devices remember what was read by its JSON text: keep the order of the fields.
 */
export const airspaceNotifications: { [jurisdiction: string]: Announcement[] } = {
  AUS: [
    {
      title: 'Flying for fun this summer',
      body: 'Beaches are busy. Stay 30 metres away from everybody outside your group.',
      url: 'https://airspace.example/summer',
      operatorTypes: ['AU_RECREATIONAL'],
    },
    {
      title: 'Excluded category: notify before you fly',
      body: 'Tell the regulator five business days before your first commercial flight.',
      url: 'https://airspace.example/excluded',
      operatorTypes: ['AU_COMMERCIAL_EXCLUDED'],
    },
    {
      title: 'New forms for certificate holders',
      body: 'Certificate holders apply for flights near aerodromes with the new form.',
      url: 'https://airspace.example/certificate-holders',
      operatorTypes: ['AU_REOC'],
    },
    {
      title: 'New airspace data',
      body: 'The airspace around Burrow Lake has changed. Check your saved missions again.',
      url: 'https://airspace.example/burrow-lake',
    },
  ],
};
