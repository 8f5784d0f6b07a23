import { useDispatch, useSelector } from 'react-redux';
import { updateSortieDetails } from '@/features/missionDetails/actions/flights';
import type { MissionId, Sortie } from '@/features/missions/types';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { ConfigurationRows } from '@/features/sortie/components/setup/ConfigurationRows';
import { type ChoiceType, needsBatterySet, RECONCILE_LATER } from '@/features/sortie/rules/choices';
import type { EntryId } from '@/features/sortie/rules/pickerEntries';
import { identifyUnlistedPilotName } from '@/features/sortie/rules/unlistedEntries';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import type { SortieDetails } from '@/features/sortie/types';
import { randomId } from '@/platform/randomId';
import { getFlightRecordsAmendmentState } from '@/store/rootState';
import * as actions from '../actions';
import { bufferChoice, getAmendedChoices } from '../rules/amendment';
import { getEquipmentsBuffer } from '../selectors';

/** No flight has this number. Details stored for it only add their unlisted entries to the mission. */
const NO_FLIGHT = 0;

type Props = { missionId: MissionId; flight: Sortie; isNew: boolean };

/** Pilot, RPA, battery set and equipment as the flight will have them once it is saved. */
export const FlightRecordSortiePanel = ({ missionId, flight, isNew }: Props) => {
  const dispatch = useDispatch();
  const resources = useSelector(getFlightResources);
  const buffer = useSelector(getFlightRecordsAmendmentState);
  const equipmentIds = useSelector(getEquipmentsBuffer);
  const choices = getAmendedChoices(buffer, isNew ? undefined : flight);

  const choose = (type: ChoiceType, id: EntryId) => {
    dispatch(bufferChoice(resources, type, id));
    // The new RPA needs no battery set and that row disappears. A set left there would be logged as flown.
    if (type === 'craft' && choices.batterySet !== null && !needsBatterySet(resources, id))
      dispatch(actions.storeBatterySetBuffer(RECONCILE_LATER));
  };

  const addUnlisted = (name: string, kind: SortieConfigCategory) => {
    const keep = (details: SortieDetails) => dispatch(updateSortieDetails(missionId, NO_FLIGHT, details));
    const entry = { name, id: randomId() };
    if (kind === SortieConfigCategory.REMOTE_PILOT) {
      const unlistedPilot = identifyUnlistedPilotName(name);
      keep({ unlistedPilot });
      dispatch(actions.updateUnlistedPilotBuffer(unlistedPilot));
    } else if (kind === SortieConfigCategory.RPA) {
      keep({ unlistedRpa: entry });
      dispatch(actions.updateUnlistedRpaBuffer(entry));
    } else if (kind === SortieConfigCategory.BATTERY_SET) {
      keep({ unlistedBatterySet: entry });
      dispatch(actions.updateUnlistedBatterySetBuffer(entry));
    } else {
      keep({ unlistedEquipment: entry });
      dispatch(actions.overwriteUnlistedEquipmentIdsBuffer([...buffer.unlistedEquipmentIds, entry.id]));
    }
  };

  return (
    <ConfigurationRows
      isFlown
      choices={choices}
      equipment={{ equipmentIds, unlistedEquipmentIds: buffer.unlistedEquipmentIds }}
      likelyCraft={resources.crafts[0]}
      onChoose={choose}
      onChooseEquipment={(chosen) => {
        dispatch(actions.overwriteEquipmentIdsBuffer(chosen.equipmentIds));
        dispatch(actions.overwriteUnlistedEquipmentIdsBuffer(chosen.unlistedEquipmentIds));
      }}
      onAddUnlisted={addUnlisted}
    />
  );
};
