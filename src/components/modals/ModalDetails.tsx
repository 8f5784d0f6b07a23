import { ScrollView, StyleSheet, Text } from 'react-native';
import { DATE_KEYS } from '@/core/constants/equipment';
import type { Instant } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { renderKeyLabel, renderValueLabel } from '@/features/maintenance/rules/equipmentLabels';
import { Pressable } from '../buttons/presses';
import { useOrgDateFormatting } from '../hooks/useOrgDateFormatting';
import { commonFonts } from '../styles/fonts';

type Group = { id: number; name: string };
type Props = {
  /** The record to show: an RPA, a battery set or a mission. */
  details?: (Record<string, unknown> & { group?: readonly Group[] }) | null;
  excludedKeys?: readonly string[];
};

const USUALLY_EXCLUDED = ['name', 'selectedWorkgroupId', 'group'];

/** The fields of a record as content of a modal. */
export const ModalDetails = ({ details, excludedKeys }: Props) => {
  const { formatDate } = useOrgDateFormatting();
  const excluded = excludedKeys?.length ? excludedKeys : USUALLY_EXCLUDED;

  const textOf = (key: string, value: unknown): string => {
    if (DATE_KEYS.has(key)) return formatDate(value as Instant);
    const label = renderValueLabel(key, value, details?.group);
    if (Array.isArray(label)) return label.map((entry) => renderValueLabel(key, entry)).join(', ');
    return String(label ?? '');
  };

  return (
    <ScrollView style={styles.list}>
      {Object.entries(details ?? {}).map(
        ([key, value]) =>
          !excluded.includes(key) && (
            <Pressable key={key} focusable={false} style={({ pressed }) => [styles.row, pressed && styles.pressed]}>
              <Text style={commonFonts.textBoldDp14Black}>{renderKeyLabel(key)}</Text>
              <Text style={commonFonts.textRegularDp14Black}>{textOf(key, value)}</Text>
            </Pressable>
          ),
      )}
    </ScrollView>
  );
};

const styles = StyleSheet.create({
  list: { width: '95%', alignSelf: 'center' },
  row: { paddingVertical: moderateScale(8), borderBottomWidth: 1, borderBottomColor: appColors.separatingLine },
  pressed: { opacity: 0.5 },
});
