import { StyleSheet, Text, View } from 'react-native';
import { Airspace, DroneAndPayload, Home, Man } from '@/assets/imgs/incidentReport/Impacts';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { IMPACTS_PROPERTIES_MAP, impactsOf } from '../rules/impacts';
import { type Impacts, ImpactsGroups } from '../types';
import { GAP, IncidentReportStyles, RADIUS } from './styles';

const PICTURES = {
  [ImpactsGroups.PEOPLE]: Man,
  [ImpactsGroups.RPA_PAYLOAD]: DroneAndPayload,
  [ImpactsGroups.THIRD_PARTY_PROPERTY]: Home,
  [ImpactsGroups.AIRSPACE_INFRASTRUCTURE]: Airspace,
};
const PICTURE_SIZE = moderateScale(50);

type Props = { group: ImpactsGroups; marked: Impacts[]; onToggle: (impact: Impacts) => void };

export const ImpactCard = ({ group, marked, onToggle }: Props) => {
  const Picture = PICTURES[group];
  return (
    <View style={styles.card}>
      <View style={styles.impacts}>
        {impactsOf(group).map((impact) => {
          const isMarked = marked.includes(impact);
          const fill = isMarked ? appColors.missionPlanning.activeIconBGColor : '#F6F6F6';
          return (
            <TouchableOpacity
              key={impact}
              accessibilityRole="checkbox"
              aria-checked={isMarked}
              onPress={() => onToggle(impact)}
              style={[IncidentReportStyles.frame, styles.impact, { backgroundColor: fill }]}
            >
              <Text style={[styles.name, { color: getTextColorOnFill(fill) }]}>
                {IMPACTS_PROPERTIES_MAP[impact].name}
              </Text>
            </TouchableOpacity>
          );
        })}
      </View>
      <View style={styles.picture}>
        <Picture width={PICTURE_SIZE} height={PICTURE_SIZE} />
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  card: {
    ...elevationShadowStyle(2),
    flexDirection: 'row',
    padding: GAP,
    borderRadius: RADIUS,
    backgroundColor: appColors.white,
  },
  impacts: { flex: 4, gap: moderateScale(8) },
  impact: { minHeight: moderateScale(46), justifyContent: 'center', paddingHorizontal: moderateScale(6) },
  name: { ...commonFonts.textMediumDp14Black, textAlign: 'center' },
  picture: { flex: 1, alignItems: 'flex-end', justifyContent: 'center' },
});
