import { CountryCode } from '@/features/airspace/types';
import { FlightIssueStatus, Interruptions } from '../types';

export const FLIGHT_NOTE_TEXTS = {
  [FlightIssueStatus.NO_ISSUES]: { label: 'No Issues', message: 'Good Job!' },
  [FlightIssueStatus.INTERRUPTIONS]: { label: 'Interruption', message: 'Flight Interruption Noted!' },
  [FlightIssueStatus.INCIDENTS_OR_ACCIDENTS]: {
    label: 'Incident / Accident',
    message: 'Thanks!\nPlease Start An Incident Report',
  },
};

export const EMERGENCY_PHONE_NUMBERS = { [CountryCode.AUS]: '000' };

export const LocalEmergencyContacts = ['Police', 'Fire & Rescue', 'Ambulance', 'ATSB'].map((name) => ({
  name,
  number: 1234567890,
}));

export const INTERRUPTION_TYPES_MAP = [
  { name: 'Bird activity', stringMap: Interruptions.BIRD_ACTIVITY },
  { name: 'Projectiles', stringMap: Interruptions.PROJECTILES },
  { name: 'Aircraft Proximity Grounding', stringMap: Interruptions.AIRCRAFT_PROXIMITY_GROUNDING },
  { name: 'People in Area', stringMap: Interruptions.PEOPLE_IN_AREA },
  { name: 'Hard Landing', stringMap: Interruptions.HARD_LANDING },
  { name: 'Challenged by Authorities / People', stringMap: Interruptions.CHALLENGED_BY_AUTHORITIES_OR_PEOPLE },
  { name: 'Change in Weather', stringMap: Interruptions.CHANGE_IN_WEATHER },
  { name: 'Other', stringMap: Interruptions.OTHER },
  { name: 'Change in Visibility', stringMap: Interruptions.CHANGE_IN_VISIBILITY },
];
