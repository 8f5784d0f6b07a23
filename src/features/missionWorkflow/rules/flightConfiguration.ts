import { isForFlightWith } from '@/features/documentation/rules/stepDocumentation';
import type { Progress, StepDocumentation } from '@/features/documentation/types';
import type { MissionResult, Sortie } from '@/features/missions/types';
import {
  choicesOf,
  type FlightResources,
  getBatterySetLabel,
  getCraftLabel,
  getPilotLabel,
  needsBatterySet,
} from '@/features/sortie/rules/choices';

type Flight = Partial<Sortie>;

/**
 * Counts what has been chosen of pilot, RPA and, unless the RPA runs on fuel, battery set. A person or RPA that has
 * left the mission does not count. Battery set 0, "Reconcile later", does.
 */
export const preFlightConfigurationProgress = (flight: Flight, resources: FlightResources): Progress => {
  const { pilot, craft, batterySet } = choicesOf(flight);
  const labels = [
    getPilotLabel(resources, pilot),
    getCraftLabel(resources, craft),
    ...(needsBatterySet(resources, craft) ? [getBatterySetLabel(resources, batterySet)] : []),
  ];
  return { total: labels.length, progress: labels.filter((label) => label !== undefined).length };
};

/** Whether the flight's answers were given for another RPA. */
export const isRpaChanged = (flight: Flight, confirmedRpa: MissionResult['confirmedRpa']): boolean =>
  (confirmedRpa !== undefined && choicesOf(flight).craft !== confirmedRpa) ||
  Object.values(flight.formResponses ?? {})
    .flat()
    .some((response) => response.completed && !isForFlightWith(flight.craftId)(response));

/** The step's documentation without the checklists of RPAs that this flight does not use. */
export const documentationOfFlight = (step: StepDocumentation, { craftId }: Flight): StepDocumentation => ({
  ...step,
  documentation: step.documentation.filter(isForFlightWith(craftId)),
});
