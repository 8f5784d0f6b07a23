import { type ReactNode, useState } from 'react';
import { SectionList, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { useWindow } from '@/components/hooks/useWindow';
import { SearchBar } from '@/components/inputs/SearchBar';
import { ConnectedAdvancedModal, ModalDetails } from '@/components/modals';
import { Overlay } from '@/components/modals/Overlay';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { getOrgWorkgroups } from '@/features/organisations/selectors';
import { keyboard } from '@/platform/keyboard';
import { isConfigBatterySet, isConfigEquipment } from '../../rules/flightRecordStep';
import {
  type EntryId,
  getEntryDetails,
  getIndicatorStatusColor,
  getStatusLabel,
  groupEntries,
  hasDetails,
  type PickerEntry,
  type Signoffs,
  searchEntries,
} from '../../rules/pickerEntries';
import { KINDS, TypeIcon } from './kinds';
import { PickerRow, type RowNote } from './PickerRow';
import { GAP, ListHeading, NoEntries, OptionButton, Sheet } from './parts';
import { UnlistedInputSection } from './UnlistedInputSection';

type Props = {
  /** The kind of list. The parent renders the picker only while it is open. */
  isVisible?: SortieConfigCategory | null;
  /** May be a new list on every render: the picker keeps the ticks and the search text itself. */
  dataList: PickerEntry[];
  singleSelect?: boolean;
  onDoneSelectOne?: (id: EntryId, name: string) => void;
  onDone?: (ids: EntryId[]) => void;
  /** In single selection, also called after an unlisted name has been saved. */
  onCancel: () => void;
  currentMissionServiceabilitySignoffList?: Signoffs;
  viewOnly?: boolean;
  /** Make, model and serial numbers are searched too. */
  searchOnDataList?: boolean;
  /** Lets the user add an unlisted entry. The picker only asks for the name; the parent creates the entry. */
  addUnlistedProp?: {
    onUnlistedSave?: (name: string, kind: SortieConfigCategory) => void;
    onUnlistedChange?: (text: string, kind: SortieConfigCategory) => void;
    theme?: string;
  };
  activeTheme?: string;
  getNote?: (entry: PickerEntry) => RowNote;
  /** Drawn over the list. */
  children?: ReactNode;
};

const PLACEHOLDERS: { [K in SortieConfigCategory]?: string } = {
  [SortieConfigCategory.RPA]: 'Search RPAs',
  [SortieConfigCategory.BATTERY_SET]: 'Search Battery',
};

const Picker = ({ kind, dataList, addUnlistedProp, onCancel, ...props }: Props & { kind: SortieConfigCategory }) => {
  const { singleSelect = false, viewOnly, activeTheme = appColors.missionPlanning.activeIconBGColor } = props;
  const signoffs = props.currentMissionServiceabilitySignoffList;
  const { isLandscape } = useWindow();
  const workgroups = useSelector(getOrgWorkgroups);
  const usesWorkgroups = useSelector(selectedOrgHasFeature(FeatureFlag.WORKGROUPS));
  /** Null until something is typed. Until then, the list keeps the order of `dataList`. */
  const [search, setSearch] = useState<string | null>(null);
  const [ticks, setTicks] = useState<ReadonlyMap<EntryId, boolean>>(new Map());
  const [details, setDetails] = useState<ReturnType<typeof getEntryDetails>>();
  const [isAdding, setAdding] = useState(false);

  const entries = dataList.map((entry) => ({ ...entry, isSelected: ticks.get(entry.id) ?? entry.isSelected }));
  const inDetails = Boolean(props.searchOnDataList) || isConfigBatterySet(kind);
  const shown = search === null ? entries : searchEntries(entries, search, inDetails);

  const select = ({ id, name, isSelected }: PickerEntry) => {
    if (singleSelect && props.onDoneSelectOne) props.onDoneSelectOne(id, name ?? '');
    else if (!viewOnly) setTicks((before) => new Map(before).set(id, !isSelected));
  };

  const controls = (
    <View style={styles.controls}>
      <SearchBar
        placeholder={PLACEHOLDERS[kind] ?? 'Search'}
        value={search ?? ''}
        onChangeText={setSearch}
        onSubmitEditing={() => {
          keyboard.dismiss();
          if (shown.length === 0) setSearch(null);
        }}
        onBack={isLandscape ? undefined : onCancel}
      />
      {addUnlistedProp?.onUnlistedSave && (
        <OptionButton title="Add Unlisted" icon={<TypeIcon kind={kind} />} onPress={() => setAdding(true)} />
      )}
    </View>
  );

  const done = !singleSelect && (
    <Button
      title={viewOnly ? 'Back' : 'Done'}
      color={activeTheme}
      onPress={() => props.onDone?.(shown.filter(({ isSelected }) => isSelected).map(({ id }) => id))}
    />
  );

  const list = (
    <SectionList
      sections={groupEntries(kind, shown, dataList, usesWorkgroups ? workgroups : []).map((group) => ({
        ...group,
        key: group.heading ?? '',
      }))}
      keyExtractor={({ id }) => `${typeof id} ${id}`}
      keyboardShouldPersistTaps="always"
      keyboardDismissMode="on-drag"
      stickySectionHeadersEnabled={false}
      initialNumToRender={20}
      windowSize={5} // in heights of the list; ticking an entry draws all rows within them again
      ListHeaderComponent={isConfigBatterySet(kind) || isConfigEquipment(kind) ? null : <ListHeading text="Results" />}
      renderSectionHeader={({ section }) => (section.heading ? <ListHeading text={section.heading} /> : null)}
      renderItem={({ item }) => (
        <PickerRow
          entry={item}
          statusColor={getIndicatorStatusColor(kind, item, signoffs)}
          status={getStatusLabel(kind, item, signoffs)}
          note={props.getNote?.(item)}
          activeTheme={activeTheme}
          singleSelect={singleSelect}
          onSelect={() => select(item)}
          onShowDetails={
            !viewOnly && hasDetails(kind, item)
              ? () => setDetails(getEntryDetails(kind, item, workgroups, signoffs))
              : undefined
          }
        />
      )}
    />
  );

  return (
    <Overlay label={KINDS[kind].noun}>
      <Sheet>
        <View aria-hidden={isAdding || Boolean(details)} style={[styles.fill, isLandscape && styles.panes]}>
          <View style={[styles.pane, isLandscape && styles.sidePane]}>
            {controls}
            {isLandscape && (
              <View style={styles.controls}>
                <Button title="Cancel" color={appColors.white} titleStyle={styles.cancel} onPress={onCancel} />
                {done}
              </View>
            )}
          </View>
          <View style={[styles.fill, styles.pane, !isLandscape && styles.below]}>
            {shown.length > 0 ? list : <NoEntries />}
            {!isLandscape && done}
          </View>
        </View>
      </Sheet>
      {props.children}
      {details && (
        <ConnectedAdvancedModal
          isVisible
          noPortal
          header={details.name}
          customerIcon={<TypeIcon kind={kind} size={30} />}
          themeColor={appColors.exclamationYellow}
          hideLeftButton
          rightButtonText="OK"
          onCloseModal={() => setDetails(undefined)}
        >
          <ModalDetails details={details} />
        </ConnectedAdvancedModal>
      )}
      {isAdding && (
        <UnlistedInputSection
          noPortal
          savesOnSubmit
          kind={kind}
          theme={addUnlistedProp?.theme}
          onChange={(text) => addUnlistedProp?.onUnlistedChange?.(text, kind)}
          onSave={(name) => {
            addUnlistedProp?.onUnlistedSave?.(name, kind);
            if (singleSelect) onCancel();
          }}
          onClose={() => setAdding(false)}
        />
      )}
    </Overlay>
  );
};

/** A full-screen picker for a pilot, an RPA, a battery set or equipment. The parent has to close it. */
export const MultiplePickersWithSearch = (props: Props) =>
  props.isVisible ? (
    <Picker key={props.isVisible} kind={props.isVisible} {...props} />
  ) : (
    <LoadingScreen
      text="Loading Selections..."
      icon="bars"
      statusColor={appColors.missionPlanning.activeIconBoardColor}
    />
  );

const styles = StyleSheet.create({
  fill: { flex: 1 },
  panes: { flexDirection: 'row-reverse' },
  pane: { padding: GAP, gap: GAP },
  below: { paddingTop: 0 },
  sidePane: { flex: 1, justifyContent: 'space-between', backgroundColor: appColors.defaultSelectorBackgroundColor },
  controls: { gap: GAP },
  cancel: { color: appColors.black },
});
