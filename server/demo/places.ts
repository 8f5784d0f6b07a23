import type { Place } from '../geometry';

/** Places around Lake Burrow. The result of an airspace check at each of them is in `airspace.ts`. */
export const places = {
  home: [149.1, -35.3],
  conditions: [149.12, -35.3],
  aerodrome: [149.14, -35.3],
  notApplicable: [149.16, -35.3],
  notRun: [149.18, -35.3],
  cranes: [149.1, -35.32],
  rockets: [149.12, -35.32],
  wildlife: [149.14, -35.32],
  newZealand: [149.7, -35.3],
  unitedStates: [147.5, -35.3],
  outside: [152, -35.3],
} satisfies { [name: string]: Place };
