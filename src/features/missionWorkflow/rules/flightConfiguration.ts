import { isForFlightWith } from '@/features/documentation/rules/stepDocumentation';
import type { Progress, StepDocumentation } from '@/features/documentation/types';
import { isFuelRpa } from '@/features/missions/rules/lookups';
import type { DisplayableMission, Sortie } from '@/features/missions/types';
import { choicesOf } from '@/features/sortie/rules/choices';

type Flight = Partial<Sortie>;

/** A number for a listed RPA, a text for an unlisted one. */
export const rpaOf = (flight: Flight) => choicesOf(flight).craft;

/** Pilot, RPA and, unless the RPA runs on fuel, battery set. Set 0, "Reconcile later", is a choice. */
export const preFlightConfigurationProgress = (flight: Flight, { crafts, rpaTypes }: DisplayableMission): Progress => {
  const { pilot, craft, batterySet } = choicesOf(flight);
  const isFuel = typeof craft === 'number' && isFuelRpa(craft, crafts, rpaTypes);
  const needed = isFuel ? [pilot, craft] : [pilot, craft, batterySet];
  return { total: needed.length, progress: needed.filter((id) => id !== null).length };
};

/**
 * Whether the flight's answers were given for another RPA. `rpaBefore` is the one it had when the configuration was
 * opened; a change before the app was last ended shows in the answers alone.
 */
export const isRpaChanged = (flight: Flight, rpaBefore: ReturnType<typeof rpaOf>): boolean =>
  rpaOf(flight) !== rpaBefore ||
  Object.values(flight.formResponses ?? {})
    .flat()
    .some((response) => response.completed && !isForFlightWith(flight.craftId)(response));

/** Without the checklists of the RPAs that this flight does not use. */
export const documentationOfFlight = (step: StepDocumentation, { craftId }: Flight): StepDocumentation => ({
  ...step,
  documentation: step.documentation.filter(isForFlightWith(craftId)),
});
