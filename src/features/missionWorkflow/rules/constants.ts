import type { EquipmentCategory } from '@/features/planMission/types';

export const EQUIPMENT_CATEGORY_TO_STRING: Record<EquipmentCategory, string> = {
  CONTROLLER: 'Controller',
  CONTROL_ACCESSORIES: 'Control Accessories',
  PAYLOAD: 'Payload',
  MONITOR: 'Monitor',
  BASE_STATION: 'Base Station',
  OTHER: 'Other',
};

/** The groups into which a flight record sorts its equipment. */
export const CategoryListType = ['Payload', 'RP Station', 'Payload Operations'] as const;

/** A sign-off keeps one flag per issue, in this order. */
export const PRESET_UNSERVICEABLE_ISSUES = [
  'Hard Landing',
  'Electronics Issue',
  'Airframe Issue',
  'Propeller Issue',
  'Motor Issue',
  'Controller Issue',
] as const;

/** First line of a test flight log. */
export const dummyFlightLogTitles = `${[
  'Latitude',
  'Longitude',
  'Height',
  'Time',
  'RPA Name',
  'RPA Serial Number',
  'Battery Serial Number',
  'Battery Level',
  'Battery Temperature',
  'Speed X',
  'Speed Y',
  'Speed Z',
  'App Version',
]
  .map((title) => `"${title}"`)
  .join(',')}\r\n`;

/** Nautical miles in a kilometre. */
export const DISTANCE_MULTIPLIER = 0.539957;

/** Shading behind the navigation bar, from the top edge downwards. */
export const NAVIGATION_BAR_COLOR_GRADIENT = [
  'rgba(0, 0, 0, 1)',
  'rgba(0, 0, 0, 0.9)',
  'rgba(0, 0, 0, 0.8)',
  'rgba(0, 0, 0, 0.7)',
  'rgba(0, 0, 0, 0.6)',
  'rgba(0, 0, 0, 0.5)',
  'rgba(0, 0, 0, 0.4)',
  'rgba(0, 0, 0, 0.3)',
  'rgba(0, 0, 0, 0.2)',
  'rgba(0, 0, 0, 0.1)',
  'rgba(0, 0, 0, 0)',
] as const;
