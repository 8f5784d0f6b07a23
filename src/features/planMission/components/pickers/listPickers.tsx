import { useState } from 'react';
import { SectionList, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconCheck } from '@/components/icons/IconCheck';
import { Overlay } from '@/components/modals/Overlay';
import { commonFonts } from '@/components/styles/fonts';
import { getItemSelectedColor } from '@/components/styles/getItemSelectedColor';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { getOrgWorkgroups } from '@/features/organisations/selectors';
import { GAP, ListHeading, NoEntries, Sheet } from '@/features/sortie/components/pickers/parts';
import { type EntryGroup, groupByWorkgroup } from '@/features/sortie/rules/pickerEntries';
import type { ChoiceItem } from '../../rules/fields/rows';

export type ListPickerProps = {
  title: string;
  dataList: (ChoiceItem & { selectedWorkgroupId?: number | null })[];
  /** Called with null if nothing was chosen. The field then keeps its value. */
  onDone: (id: number | null) => void;
  viewOnly?: boolean;
};

const ACCENT = appColors.missionPlanning.activeIconBGColor;

const toEntries = (items: ListPickerProps['dataList']) => items.map((item) => ({ ...item, name: item.label }));

const Picker = ({ title, groups, onDone, viewOnly }: ListPickerProps & { groups: EntryGroup[] }) => {
  const [chosen, setChosen] = useState<number | null>(null);
  const sections = groups.filter(({ data }) => data.length > 0);
  return (
    <Overlay label={title}>
      <Sheet>
        <View style={styles.content}>
          <Text accessibilityRole="header" style={commonFonts.textBoldDp16Black}>
            {title}
          </Text>
          {sections.length === 0 ? (
            <NoEntries />
          ) : (
            <SectionList
              sections={sections}
              keyExtractor={({ id }) => String(id)}
              extraData={chosen}
              initialNumToRender={20}
              keyboardShouldPersistTaps="always"
              stickySectionHeadersEnabled={false}
              renderSectionHeader={({ section }) => (section.heading ? <ListHeading text={section.heading} /> : null)}
              renderItem={({ item: { id, name } }) => (
                <TouchableOpacity
                  accessibilityRole="radio"
                  accessibilityLabel={name ?? ''}
                  aria-checked={id === chosen}
                  disabled={viewOnly}
                  onPress={() => setChosen(id === chosen ? null : Number(id))}
                  style={styles.row}
                >
                  <Text style={styles.label}>{name}</Text>
                  <View>
                    <IconCheck
                      isFulfilled={id === chosen}
                      fulfilledBackgroundColor={ACCENT}
                      fulfilledColor={getItemSelectedColor(ACCENT)}
                    />
                  </View>
                </TouchableOpacity>
              )}
            />
          )}
          <Button title={viewOnly ? 'Back' : 'Done'} color={ACCENT} onPress={() => onDone(viewOnly ? null : chosen)} />
        </View>
      </Sheet>
    </Overlay>
  );
};

/** A full-screen picker for one entry of a long list. Nothing is marked when it opens, and the parent closes it. */
const ListPicker = (props: ListPickerProps) => <Picker {...props} groups={[{ data: toEntries(props.dataList) }]} />;

export { ListPicker as ObjectiveTypeListPicker, ListPicker as ProjectListPicker, ListPicker as WorkgroupPicker };

/** Shows the workflows of the mission's workgroup first. */
export const WorkflowPicker = (props: ListPickerProps) => {
  const workgroups = useSelector(getOrgWorkgroups);
  const usesWorkgroups = useSelector(selectedOrgHasFeature(FeatureFlag.WORKGROUPS));
  const entries = toEntries(props.dataList);
  return <Picker {...props} groups={groupByWorkgroup(entries, entries, usesWorkgroups ? workgroups : [])} />;
};

const styles = StyleSheet.create({
  content: { flex: 1, padding: GAP, gap: GAP },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP,
    minHeight: moderateScale(60),
    marginBottom: moderateScale(8),
    paddingHorizontal: GAP,
    borderRadius: moderateScale(10),
    backgroundColor: appColors.defaultSelectorBackgroundColor,
  },
  label: { ...commonFonts.textBoldDp14Black, flex: 1, paddingVertical: moderateScale(6) },
});
