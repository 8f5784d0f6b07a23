import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { CollapsibleItem } from '@/features/missionDetails/components/approvals/CollapsibleItem';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import type { MaintenanceEntry } from '../rules/entries';
import { Dot, verdictOf } from './verdicts';

export const MaintenanceItem = ({ entry: { safeToUse, requestTime, rows, notes } }: { entry: MaintenanceEntry }) => {
  const formats = useSelector(getSelectedOrgDateFormats);
  const { title, color } = verdictOf(safeToUse);
  return (
    <CollapsibleItem
      labelPrefix={<Dot color={color} />}
      label={`Declared ${title}`}
      subLabel={` ${formatOrgTime(requestTime, formats)}`}
      stepThemeColor={appColors.defaultSelectorBackgroundColor}
    >
      {rows.map(({ componentId, name, taskNames }) => (
        <View key={componentId} style={styles.row}>
          <Text style={styles.component}>{name}</Text>
          <View style={styles.chips}>
            {taskNames.map((taskName, index) => (
              <View key={index} style={[styles.chip, { backgroundColor: color }]}>
                <Text style={[styles.chipText, { color: getTextColorOnFill(color) }]}>{taskName}</Text>
              </View>
            ))}
          </View>
        </View>
      ))}
      {notes.length > 0 && (
        <View style={styles.notes}>
          <Text style={commonFonts.textRegularDp14Black}>{notes.join('\n')}</Text>
        </View>
      )}
    </CollapsibleItem>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(6) },
  component: { ...commonFonts.textMediumDp12Black, minWidth: '30%', maxWidth: '50%' },
  chips: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: moderateScale(4) },
  chip: {
    maxWidth: '100%',
    minHeight: moderateScale(24),
    justifyContent: 'center',
    paddingHorizontal: moderateScale(10),
    borderRadius: moderateScale(12),
  },
  chipText: { ...commonFonts.textBoldDp12Black, fontSize: moderateScale(11) },
  notes: { padding: moderateScale(10), borderRadius: moderateScale(6), backgroundColor: '#F8F8F8' },
});
