import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ArrowButton } from '@/components/buttons/ArrowButton';
import { CollapsibleSelections } from '@/components/panels/CollapsibleSelections';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getKnownSignoffs } from '@/features/maintenance/selectors';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import type { Craft } from '@/features/planMission/types';
import {
  type Choices,
  type ChoiceType,
  type EquipmentChoice,
  findCraft,
  getBatterySetEntries,
  getBatterySetLabel,
  getCraftEntries,
  getCraftLabel,
  getEquipmentEntries,
  getEquipmentsQuantity,
  getFirstValidEquipmentName,
  getPilotLabel,
  getPilotList,
  getUnlistedPilotList,
  isListed,
  isUnlisted,
  knownCrafts,
  needsBatterySet,
} from '../../rules/choices';
import { type EntryId, getWarning } from '../../rules/pickerEntries';
import { getFlightResources } from '../../selectors/resources';
import { GenericManagementOptions } from '../pickers/GenericManagementOptions';
import { GenericSearch } from '../pickers/GenericSearch';
import { KINDS } from '../pickers/kinds';
import { MultiplePickersWithSearch } from '../pickers/MultiplePickersWithSearch';

const { REMOTE_PILOT, RPA, BATTERY_SET, EQUIPMENT } = SortieConfigCategory;

type Props = {
  choices: Choices;
  equipment: EquipmentChoice;
  /**
   * The RPA that will probably fly. While none is chosen, battery sets and equipment that match this one come first.
   */
  likelyCraft?: Craft;
  /** The flight has been flown. Its RPA is shown by name, even if it no longer belongs to the mission. */
  isFlown?: boolean;
  onChoose: (type: ChoiceType, id: EntryId) => void;
  onChooseEquipment: (equipment: EquipmentChoice) => void;
  /** The parent creates the entry and chooses it. */
  onAddUnlisted: (name: string, kind: SortieConfigCategory) => void;
};

type PilotProps = Pick<Props, 'onChoose' | 'onAddUnlisted'> & { chosen: EntryId | null };

const PilotRow = ({ chosen, onChoose, onAddUnlisted }: PilotProps) => {
  const resources = useSelector(getFlightResources);
  const [isCollapsed, setCollapsed] = useState(true);
  const [isSearching, setSearching] = useState(false);
  const listed = getPilotList(resources);
  const unlisted = getUnlistedPilotList(resources);
  const label = getPilotLabel(resources, chosen);
  const choose = (id: EntryId) => onChoose('pilot', id);
  return (
    <View>
      <CollapsibleSelections
        label={(isCollapsed && label) || 'Select Pilot'}
        subtitle={isCollapsed ? 'Remote Pilot' : 'Required'}
        isSelected={label !== undefined}
        isCollapsed={isCollapsed}
        list={listed}
        unlistedList={unlisted}
        fulfilledBackgroundColor={appColors.rtfColor}
        onSelect={choose}
        onUnlistedSelect={choose}
        onToggle={() => setCollapsed(!isCollapsed)}
      >
        <GenericManagementOptions
          type={REMOTE_PILOT}
          searchDisabled={listed.length === 0}
          onStartBatterySearch={() => setSearching(true)}
          updateSortieUnlistedName={(name, kind) => {
            onAddUnlisted(name, kind);
            setCollapsed(true);
          }}
        />
      </CollapsibleSelections>
      <GenericSearch
        isVisible={isSearching ? REMOTE_PILOT : null}
        dataList={[...listed, ...unlisted]}
        onSelected={(id) => {
          choose(id);
          setSearching(false);
          setCollapsed(true);
        }}
        onCancel={() => setSearching(false)}
      />
    </View>
  );
};

/** The rows for choosing a flight's pilot, RPA, battery set and equipment. The parent stores the choices. */
export const ConfigurationRows = ({ choices, equipment, likelyCraft, isFlown, ...on }: Props) => {
  const resources = useSelector(getFlightResources);
  const known = isFlown ? { ...resources, crafts: knownCrafts(resources) } : resources;
  const signoffs = useSelector(getKnownSignoffs);
  const hasEquipment = useSelector(selectedOrgHasFeature(FeatureFlag.EQUIPMENT));
  const [open, setOpen] = useState<SortieConfigCategory>();
  const close = () => setOpen(undefined);

  const craft = choices.craft === null ? likelyCraft : findCraft(resources, choices.craft);
  const quantity = getEquipmentsQuantity(equipment);

  const entriesOf = (kind: SortieConfigCategory) => {
    if (kind === RPA) return getCraftEntries(resources, choices.craft);
    if (kind === BATTERY_SET) return getBatterySetEntries(resources, choices.batterySet, craft);
    return getEquipmentEntries(resources, equipment, craft);
  };

  const row = (kind: SortieConfigCategory, label: string | undefined, prompt: string, info?: string) => {
    // Today's serviceability says nothing about a past flight.
    const warning = isFlown ? undefined : getWarning(kind, entriesOf(kind), signoffs);
    return (
      <ArrowButton
        {...KINDS[kind].icon}
        label={label ?? prompt}
        subLabel={warning ? `${KINDS[kind].noun}: ${warning.status}` : KINDS[kind].noun}
        isFulfilled={label !== undefined}
        fulfilledInfo={info}
        fulfilledBackgroundColor={warning?.color}
        borderStyle="dashed"
        fulfilledBorderStyle="solid"
        onPress={() => setOpen(kind)}
      />
    );
  };

  return (
    <View style={styles.rows}>
      <PilotRow chosen={choices.pilot} onChoose={on.onChoose} onAddUnlisted={on.onAddUnlisted} />
      {row(RPA, getCraftLabel(known, choices.craft), 'Select Craft')}
      {needsBatterySet(known, choices.craft) &&
        row(BATTERY_SET, getBatterySetLabel(resources, choices.batterySet), 'Select Battery Set')}
      {hasEquipment &&
        row(
          EQUIPMENT,
          getFirstValidEquipmentName(resources, equipment),
          'Add Equipment',
          quantity > 1 ? `+ ${quantity - 1}` : undefined,
        )}
      {open && (
        <MultiplePickersWithSearch
          isVisible={open}
          dataList={entriesOf(open)}
          singleSelect={open !== EQUIPMENT}
          searchOnDataList
          activeTheme={appColors.rtfColor}
          currentMissionServiceabilitySignoffList={signoffs}
          addUnlistedProp={{ onUnlistedSave: on.onAddUnlisted }}
          onDoneSelectOne={(id) => {
            on.onChoose(open === RPA ? 'craft' : 'batterySet', id);
            close();
          }}
          onDone={(ids) => {
            on.onChooseEquipment({ equipmentIds: ids.filter(isListed), unlistedEquipmentIds: ids.filter(isUnlisted) });
            close();
          }}
          onCancel={close}
        />
      )}
    </View>
  );
};

const styles = StyleSheet.create({ rows: { width: '100%', gap: moderateScale(10) } });
