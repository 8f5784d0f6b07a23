import { useEffect, useEffectEvent } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { appColors } from '@/core/palette';
import { DocumentationList } from '@/features/documentation/components/lists/DocumentationList';
import type { StepDocumentation } from '@/features/documentation/types';
import * as flights from '@/features/missionDetails/actions/flights';
import { getCurrentMissionSorties } from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import type { MissionId, Sortie } from '@/features/missions/types';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { randomId } from '@/platform/randomId';
import { type ChoiceType, choicesOf, needsBatterySet, RECONCILE_LATER } from '../../rules/choices';
import { getDefaultChoices } from '../../rules/defaultChoices';
import type { EntryId } from '../../rules/pickerEntries';
import { identifyUnlistedPilotName } from '../../rules/unlistedEntries';
import { getFlightResources } from '../../selectors/resources';
import { SortieStatus } from '../../types';
import { ConfigurationRows } from './ConfigurationRows';

type Props = {
  /** True for the page on which pilot, RPA and batteries are chosen, false for the pre-flight checks. */
  isPreFlightConfigurationStep: boolean;
  /** The pre-flight checks, without those for other RPAs. */
  documentation?: StepDocumentation | null;
};

const RECORDERS = {
  pilot: flights.updateSortiePilotId,
  craft: flights.updateSortieCraftId,
  batterySet: flights.updateSortieBatterySetId,
};

type ConfigurationProps = { missionId: MissionId; flight: Sortie; before?: Sortie };

/**
 * Shows the choices that are stored with the flight and keeps none itself, so that a restart or an RPA tag loses none.
 */
const Configuration = ({ missionId, flight, before }: ConfigurationProps) => {
  const dispatch = useDispatch();
  const resources = useSelector(getFlightResources);
  const choices = choicesOf(flight);

  const record = (type: ChoiceType, id: EntryId | null) => {
    if (id !== choices[type]) dispatch(RECORDERS[type](missionId, id));
  };

  const recordDefaults = useEffectEvent(() => {
    if (flight.status !== SortieStatus.NOT_STARTED) return;
    const defaults = getDefaultChoices(resources, flight, before);
    for (const type of ['pilot', 'craft', 'batterySet'] as const) record(type, defaults[type]);
  });
  useEffect(() => recordDefaults(), []);

  const choose = (type: ChoiceType, id: EntryId) => {
    record(type, id);
    // The new RPA needs no battery set and that row disappears. A set left there would be logged as flown.
    if (type === 'craft' && !needsBatterySet(resources, id)) record('batterySet', RECONCILE_LATER);
  };

  const addUnlisted = (name: string, kind: SortieConfigCategory) => {
    const entry = { name, id: randomId() };
    if (kind === SortieConfigCategory.REMOTE_PILOT) {
      dispatch(flights.updateSortieUnlistedPilot(missionId, identifyUnlistedPilotName(name)));
    } else if (kind === SortieConfigCategory.RPA) {
      dispatch(flights.updateSortieUnlistedRPA(missionId, entry));
    } else if (kind === SortieConfigCategory.BATTERY_SET) {
      dispatch(flights.updateSortieUnlistedBatterySet(missionId, entry));
    } else {
      dispatch(flights.updateSortieUnlistedEquipment(missionId, entry));
      dispatch(flights.updateSortieUnlistedEquipmentId(missionId, [...flight.unlistedEquipmentIds, entry.id]));
    }
  };

  return (
    <ConfigurationRows
      choices={choices}
      equipment={flight}
      onChoose={choose}
      onChooseEquipment={({ equipmentIds, unlistedEquipmentIds }) => {
        dispatch(flights.updateSortieEquipmentId(missionId, equipmentIds));
        dispatch(flights.updateSortieUnlistedEquipmentId(missionId, unlistedEquipmentIds));
      }}
      onAddUnlisted={addUnlisted}
    />
  );
};

/** The two pages before take-off: the configuration and the checks. Every choice is stored with the flight at once. */
export const SortieSetup = ({ isPreFlightConfigurationStep, documentation }: Props) => {
  const missionId = useSelector(getCurrentMission)?.id;
  const sorties = useSelector(getCurrentMissionSorties);
  const flight = sorties?.at(-1);
  if (!isPreFlightConfigurationStep)
    return <DocumentationList stepDocumentation={documentation} iconBackgroundColor={appColors.rtfColor} />;
  if (missionId === undefined || !flight) return null;
  return (
    <Configuration key={flight.unsavedId ?? flight.id} missionId={missionId} flight={flight} before={sorties?.at(-2)} />
  );
};
