import { isForFlightWith } from '@/features/documentation/rules/stepDocumentation';
import type { Progress, StepDocumentation } from '@/features/documentation/types';
import { isFuelRpa } from '@/features/missions/rules/lookups';
import type { DisplayableMission, MissionResult, Sortie } from '@/features/missions/types';
import { choicesOf } from '@/features/sortie/rules/choices';

type Flight = Partial<Sortie>;

/** Pilot, RPA and, unless the RPA runs on fuel, battery set. Set 0, "Reconcile later", is a choice. */
export const preFlightConfigurationProgress = (flight: Flight, { crafts, rpaTypes }: DisplayableMission): Progress => {
  const { pilot, craft, batterySet } = choicesOf(flight);
  const isFuel = typeof craft === 'number' && isFuelRpa(craft, crafts, rpaTypes);
  const needed = isFuel ? [pilot, craft] : [pilot, craft, batterySet];
  return { total: needed.length, progress: needed.filter((id) => id !== null).length };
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
