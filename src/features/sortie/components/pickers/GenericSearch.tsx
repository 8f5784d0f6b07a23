import { useEffect, useRef, useState } from 'react';
import { FlatList, StyleSheet, Text, type TextInput, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { SearchBar } from '@/components/inputs/SearchBar';
import { Overlay } from '@/components/modals/Overlay';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getCraftServiceabilityStatus, isUnserviceableCraft } from '@/features/maintenance/rules/serviceability';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { keyboard } from '@/platform/keyboard';
import { findEntry, isUnlisted } from '../../rules/choices';
import { isConfigEquipment, isConfigRemotePilot, isConfigRPA } from '../../rules/flightRecordStep';
import { containsText, type EntryId, type Signoffs } from '../../rules/pickerEntries';
import { GAP, ListHeading, NoEntries, Sheet } from './parts';

type Entry = { id: EntryId; name?: string; make?: string; model?: string; serialNumbers?: (string | null)[] };
type Statuses = readonly { id: number; status?: string }[];

type Props = {
  /** The kind of list to search. The search is open while this is set. */
  isVisible?: SortieConfigCategory | null;
  dataList: Entry[];
  onSelected: (id: EntryId, name: string) => void;
  /** Called when the search closes, also after a choice. */
  onCancel: () => void;
  missionRpaList?: Statuses;
  missionBatterySetList?: Statuses;
  currentMissionServiceabilitySignoffList?: Signoffs;
};

const FOCUS_DELAY = 800;
/** Milliseconds for the keyboard to close before the text field is removed. */
const CLOSE_DELAY = 100;

const PLACEHOLDERS = {
  [SortieConfigCategory.REMOTE_PILOT]: 'Search Remote Pilots',
  [SortieConfigCategory.RPA]: 'Search RPAs',
  [SortieConfigCategory.BATTERY_SET]: 'Search Batteries',
  [SortieConfigCategory.EQUIPMENT]: 'Search',
};

const LABEL_COLOURS: Record<string, string> = {
  Serviceable: appColors.rtfColor,
  Maintenance: appColors.underMaintenanceYellow,
  Unserviceable: appColors.unserviceableRed,
};

const dotColour = (id: EntryId, { isVisible: kind, ...props }: Props) => {
  if (isConfigEquipment(kind)) return appColors.draftColor;
  if (isConfigRemotePilot(kind) || isUnlisted(id)) return appColors.rtfColor;
  if (isConfigRPA(kind) && isUnserviceableCraft(props.currentMissionServiceabilitySignoffList, id))
    return appColors.unserviceableRed;
  const records = isConfigRPA(kind) ? props.missionRpaList : props.missionBatterySetList;
  return LABEL_COLOURS[getCraftServiceabilityStatus(findEntry(records ?? [], id)?.status)];
};

const Search = (props: Props & { placeholder: string }) => {
  const field = useRef<TextInput>(null);
  const [input, setInput] = useState('');
  const [hasFocused, setHasFocused] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY);
    return () => clearTimeout(timer);
  }, []);

  const shown = props.dataList.filter(({ name, make, model, serialNumbers }) =>
    containsText([name, make, model, ...(serialNumbers ?? [])], input),
  );
  const onExit = () => {
    keyboard.dismiss();
    setTimeout(props.onCancel, CLOSE_DELAY);
  };

  return (
    <Overlay label={props.placeholder}>
      <Sheet style={styles.sheet}>
        <View style={styles.content}>
          <SearchBar
            ref={field}
            placeholder={props.placeholder}
            value={input}
            onChangeText={setInput}
            onFocus={() => setHasFocused(true)}
            onSubmitEditing={() => {
              keyboard.dismiss();
              if (shown.length === 0) setInput('');
            }}
            onBack={onExit}
          />
          <ListHeading text="Results" />
          {hasFocused && shown.length > 0 ? (
            <FlatList
              data={shown}
              keyExtractor={({ id }) => `${typeof id} ${id}`}
              keyboardShouldPersistTaps="always"
              renderItem={({ item: { id, name = '', model } }) => (
                <TouchableOpacity
                  accessibilityRole="button"
                  onPress={() => {
                    onExit();
                    props.onSelected(id, name);
                  }}
                  style={styles.row}
                >
                  <View style={[styles.dot, { backgroundColor: dotColour(id, props) }]} />
                  <Text style={styles.name}>
                    {name}
                    {Boolean(model) && <Text style={commonFonts.textRegularDp12Black}>{` Type: ${model}`}</Text>}
                  </Text>
                </TouchableOpacity>
              )}
            />
          ) : (
            <NoEntries />
          )}
        </View>
      </Sheet>
    </Overlay>
  );
};

/** A full-screen search for one pilot, RPA or battery set. */
export const GenericSearch = (props: Props) =>
  props.isVisible ? <Search {...props} placeholder={PLACEHOLDERS[props.isVisible]} /> : null;

const DOT = moderateScale(14);

const styles = StyleSheet.create({
  sheet: { backgroundColor: appColors.defaultSelectorBackgroundColor },
  content: { flex: 1, padding: GAP },
  row: { flexDirection: 'row', alignItems: 'center', gap: GAP, minHeight: moderateScale(52) },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2 },
  name: { ...commonFonts.textBoldDp16Black, flex: 1 },
});
