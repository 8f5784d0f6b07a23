import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ItemButtonWithIcon } from '@/components/buttons/ItemButton';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { MissionId } from '@/features/missions/types';
import { initInFieldMaintenanceActivity } from '../actions';
import { getMaintenanceByRpa } from '../selectors';
import { ResourceCategory } from '../types';
import { MaintenanceItem } from './MaintenanceItem';

/** Shows the maintenance of the open mission's RPAs and lets the crew record more. */
export const MaintenanceView = ({ missionId }: { missionId: MissionId }) => {
  const dispatch = useDispatch();
  const rpas = useSelector(getMaintenanceByRpa);

  const startButton = (name: string, rpaId: number | null) => (
    <ItemButtonWithIcon
      // Not the usual scrolling text, which would stop where only "Maintenance Activity" can be read.
      labelComponent={<Text style={commonFonts.textMediumDp14Black}>{name}</Text>}
      type="Feather"
      initialIcon="plus-circle"
      iconSize={moderateScale(28)}
      initialIconColor={appColors.gray2}
      backgroundColor={appColors.defaultSelectorBackgroundColor}
      onPress={() => dispatch(initInFieldMaintenanceActivity(missionId, rpaId, ResourceCategory.CRAFT))}
    />
  );

  return (
    <View style={styles.section}>
      {startButton('ADD MAINTENANCE ACTIVITY', null)}
      {rpas.map(({ id, nickname, entries }) => (
        <View key={id} style={styles.rpa}>
          <Text accessibilityRole="header" style={commonFonts.textMediumDp16Black}>
            {nickname}
          </Text>
          {entries.length === 0 && startButton('No Maintenance Activity', id)}
          {entries.map((entry, index) => (
            // The key stays the same when a record becomes the server's log, so that an open item stays open.
            <MaintenanceItem key={`${index} ${Date.parse(entry.requestTime)}`} entry={entry} />
          ))}
        </View>
      ))}
    </View>
  );
};

const styles = StyleSheet.create({
  section: { gap: moderateScale(16) },
  rpa: { gap: moderateScale(6) },
});
