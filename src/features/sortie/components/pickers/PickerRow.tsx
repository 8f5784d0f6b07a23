import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconCheck } from '@/components/icons/IconCheck';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { getItemSelectedColor } from '@/components/styles/getItemSelectedColor';
import { Tag } from '@/components/texts/Tag';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { isUnlisted } from '../../rules/choices';
import type { PickerEntry } from '../../rules/pickerEntries';
import { GAP } from './parts';

/** A tag under the name. */
export type RowNote = { text: string; color: string };

type Props = {
  entry: PickerEntry;
  statusColor: string;
  /** The meaning of the colour, in words. */
  status?: string;
  note?: RowNote;
  activeTheme: string;
  singleSelect: boolean;
  onSelect: () => void;
  /** Opens the entry's details. Without it, a press anywhere on the row selects the entry. */
  onShowDetails?: () => void;
};

export const PickerRow = ({ entry, status, note, onSelect, onShowDetails, ...look }: Props) => {
  const { statusColor, activeTheme, singleSelect } = look;
  const name = entry.name ?? '';
  const isSelected = Boolean(entry.isSelected);
  const icon = singleSelect ? 'chevron-right' : 'check';

  const description = (
    <>
      <View style={[styles.disc, { backgroundColor: statusColor }]}>
        {isUnlisted(entry.id) && (
          <IconFA type="FontAwesome" name="file-signature" size={DISC / 2} color={getItemSelectedColor(statusColor)} />
        )}
      </View>
      <View style={styles.texts}>
        <Text style={commonFonts.textMediumDp16Black}>{name}</Text>
        {(status || note) && (
          <View style={styles.standing}>
            {status && <Text style={commonFonts.textRegularDp12Black}>{status}</Text>}
            {note && <Tag {...note} />}
          </View>
        )}
      </View>
      {Boolean(entry.category) && <Text style={styles.category}>{entry.category}</Text>}
    </>
  );

  return (
    <View style={styles.row}>
      {onShowDetails && (
        <TouchableOpacity
          accessibilityRole="button"
          accessibilityLabel={`Details of ${name}`}
          onPress={onShowDetails}
          style={[styles.part, styles.wide]}
        >
          {description}
        </TouchableOpacity>
      )}
      <TouchableOpacity
        accessibilityRole={singleSelect ? 'radio' : 'checkbox'}
        accessibilityLabel={[name, status, note?.text].filter(Boolean).join(', ')}
        aria-checked={isSelected}
        onPress={onSelect}
        style={[styles.part, !onShowDetails && styles.wide]}
      >
        {!onShowDetails && description}
        <View>
          <IconCheck
            isFulfilled={isSelected}
            type={icon}
            fulfilledType={icon}
            fulfilledBackgroundColor={activeTheme}
            fulfilledColor={getItemSelectedColor(activeTheme)}
          />
        </View>
      </TouchableOpacity>
    </View>
  );
};

const DISC = moderateScale(28);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    minHeight: moderateScale(60),
    marginBottom: moderateScale(8),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.defaultSelectorBackgroundColor,
  },
  part: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(8), paddingHorizontal: GAP },
  wide: { flex: 1 },
  disc: { width: DISC, height: DISC, borderRadius: DISC / 2, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: moderateScale(3), paddingVertical: moderateScale(6) },
  standing: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: moderateScale(6) },
  category: { ...commonFonts.textRegularDp12Gray1, maxWidth: '28%', textAlign: 'right' },
});
