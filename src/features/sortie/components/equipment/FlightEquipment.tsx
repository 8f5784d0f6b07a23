import { xor } from 'es-toolkit';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { IconButton } from '@/components/buttons/IconButton';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconCheck } from '@/components/icons/IconCheck';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { SectionHeaderAdvanced } from '@/components/texts/SectionHeader';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import * as flights from '@/features/missionDetails/actions/flights';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { CategoryListType } from '@/features/missionWorkflow/rules/constants';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { randomId } from '@/platform/randomId';
import { isListed, isUnlisted, markUnlisted } from '../../rules/choices';
import {
  EQUIPMENT_CATEGORIES,
  EQUIPMENT_GROUPS,
  type EquipmentGroup,
  type EquipmentItem,
  getCategoryName,
  getEquipmentItems,
} from '../../rules/equipmentGroups';
import type { EntryId } from '../../rules/pickerEntries';
import { getFlightResources } from '../../selectors/resources';
import { GAP, OptionButton } from '../pickers/parts';
import { UnlistedInputSection } from '../pickers/UnlistedInputSection';
import { GROUP_PICTURES } from './groupPictures';

const { rtfColor } = appColors;

type GroupProps = { group: EquipmentGroup; isChosen: boolean; disabled: boolean; onPress: () => void };

const GroupButton = ({ group, isChosen, disabled, onPress }: GroupProps) => {
  const Picture = GROUP_PICTURES[group];
  return (
    <TouchableOpacity
      accessibilityRole="tab"
      aria-selected={isChosen}
      disabled={disabled}
      onPress={onPress}
      style={[styles.group, disabled && styles.disabled]}
    >
      <View style={[styles.square, { backgroundColor: isChosen ? rtfColor : appColors.unfinished }]}>
        <Picture width={moderateScale(40)} height={moderateScale(40)} />
      </View>
      <Text style={styles.groupLabel}>{group}</Text>
    </TouchableOpacity>
  );
};

const Row = ({ item, isChosen, onPress }: { item: EquipmentItem; isChosen: boolean; onPress: () => void }) => (
  <TouchableOpacity accessibilityRole="checkbox" aria-checked={isChosen} onPress={onPress} style={styles.item}>
    <IconFA type="Feather" name="info" color={appColors.gray2} />
    <View style={styles.names}>
      <Text style={commonFonts.textMediumDp16Black}>{isListed(item.id) ? item.name : markUnlisted(item.name)}</Text>
      <Text style={commonFonts.textRegularDp12Gray1}>{getCategoryName(item.category)}</Text>
    </View>
    <View>
      <IconCheck
        isFulfilled={isChosen}
        defaultBackgroundColor="#C2C2C2"
        defaultColor="#E1E1E1"
        fulfilledColor={getTextColorOnFill(rtfColor)}
      />
    </View>
  </TouchableOpacity>
);

/** The equipment of the current flight by group. Only "Done" changes the flight. */
export const FlightEquipment = ({ onDone }: { onDone: () => void }) => {
  const dispatch = useDispatch();
  const missionId = useSelector(getCurrentMissionId);
  const flight = useSelector(getCurrentSortie);
  const items = getEquipmentItems(useSelector(getFlightResources));
  const itemsOf = (category: string | null) => items.filter((item) => item.category === category);
  const isValid = (category: string) => itemsOf(category).length > 0;

  const [categories, setCategories] = useState(() => EQUIPMENT_CATEGORIES.filter(isValid).slice(0, 1));
  const [chosen, setChosen] = useState<EntryId[]>([...flight.equipmentIds, ...flight.unlistedEquipmentIds]);
  const [isAddingUnlistedEquipment, setAdding] = useState(false);

  const addUnlisted = (name: string) => {
    if (missionId === null) return;
    const id = randomId();
    setChosen([...chosen, id]);
    dispatch(flights.updateSortieUnlistedEquipment(missionId, { id, name, category: null }));
  };
  const save = () => {
    if (missionId !== null) {
      dispatch(flights.updateSortieEquipmentId(missionId, chosen.filter(isListed)));
      dispatch(flights.updateSortieUnlistedEquipmentId(missionId, chosen.filter(isUnlisted)));
    }
    onDone();
  };

  return (
    <View style={styles.card}>
      <SectionHeaderAdvanced
        name="Payloads & Equipment"
        paddingLeft={GAP}
        style={styles.band}
        textWidth={styles.wide}
      />
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.controls}>
          <IconButton
            type="FontAwesome"
            name="arrow-left-long"
            accessibilityLabel="Back"
            backgroundColor={appColors.transparent}
            iconColor={appColors.black}
            onPress={onDone}
          />
          <OptionButton
            title="Add Unlisted"
            icon={<IconFA type="Feather" name="plus-circle" color={appColors.black} />}
            onPress={() => setAdding(true)}
            style={styles.add}
          />
        </View>
        <View accessibilityRole="tablist" style={styles.groups}>
          {CategoryListType.map((group) => (
            <GroupButton
              key={group}
              group={group}
              isChosen={categories.includes(EQUIPMENT_GROUPS[group].main)}
              disabled={!EQUIPMENT_GROUPS[group].categories.some(isValid)}
              onPress={() => setCategories(EQUIPMENT_GROUPS[group].categories)}
            />
          ))}
        </View>
        {[...categories, null].flatMap(itemsOf).map((item) => (
          <Row
            key={item.id}
            item={item}
            isChosen={chosen.includes(item.id)}
            onPress={() => setChosen(xor(chosen, [item.id]))}
          />
        ))}
      </ScrollView>
      <Button title="Done" color={rtfColor} onPress={save} style={styles.done} />
      {isAddingUnlistedEquipment && (
        <UnlistedInputSection
          kind={SortieConfigCategory.EQUIPMENT}
          placeholder="Equipment Name"
          onSave={addUnlisted}
          onClose={() => setAdding(false)}
        />
      )}
    </View>
  );
};

const RADIUS = moderateScale(10);
const SQUARE = moderateScale(60);

const styles = StyleSheet.create({
  card: {
    flex: 1,
    marginHorizontal: '5%',
    marginVertical: GAP,
    borderRadius: RADIUS,
    backgroundColor: appColors.white,
  },
  band: { width: '90%', borderTopLeftRadius: RADIUS },
  wide: { width: '90%' },
  content: { gap: GAP, padding: GAP },
  controls: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  add: { paddingHorizontal: GAP },
  groups: { flexDirection: 'row' },
  group: { flex: 1, alignItems: 'center', gap: moderateScale(4) },
  disabled: { opacity: 0.4 },
  square: { width: SQUARE, height: SQUARE, borderRadius: RADIUS, alignItems: 'center', justifyContent: 'center' },
  groupLabel: { ...commonFonts.textRegularDp14Black, textAlign: 'center' },
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP,
    minHeight: SQUARE,
    paddingHorizontal: GAP,
    borderRadius: RADIUS,
    backgroundColor: appColors.defaultSelectorBackgroundColor,
  },
  names: { flex: 1, paddingVertical: moderateScale(6) },
  done: { margin: GAP },
});
