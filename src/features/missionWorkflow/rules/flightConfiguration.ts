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
 * Pilot, RPA and, unless the RPA runs on fuel, battery set, as the set-up shows them: who or what has left the mission is
 * no choice. Set 0, "Reconcile later", is one.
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

/** Without the checklists of the RPAs that this flight does not use. */
export const documentationOfFlight = (step: StepDocumentation, { craftId }: Flight): StepDocumentation => ({
  ...step,
  documentation: step.documentation.filter(isForFlightWith(craftId)),
});
