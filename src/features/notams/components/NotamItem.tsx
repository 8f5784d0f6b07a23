import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconBase } from '@/components/icons/IconBase';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { isServerId } from '@/features/missions/rules/ids';
import type { DisplayableMission } from '@/features/missions/types';
import { listStyles } from '@/features/notices/components/styles';
import type { RootState } from '@/store/rootState';
import { canChangeMissionNotams } from '../rules/access';
import { isSameNotam, notamRowKey } from '../rules/identity';
import { getDistanceAndBearing, getNotamLabel } from '../rules/labels';
import { getNotamFailureMessage } from '../rules/notamFailures';
import { getNotamRows } from '../selectors';
import type { MissionNotam } from '../types';
import { NotamChangeButton } from './NotamChangeButton';
import { StatusLine } from './StatusLine';
import { notamStyles, SPACE } from './styles';

/** The props that all NOTAMs of a section share. */
export type NotamListing = {
  mission: DisplayableMission | null | undefined;
  enabled: boolean;
  isOnline: boolean;
  themeColor: string;
  integrationName: string;
  onOpen: (notam: MissionNotam) => void;
};

type Props = { notam: MissionNotam; listing: NotamListing; isResult?: boolean };

/** A NOTAM in the mission's list or in the search results. Both show the progress of the same change. */
export const NotamItem = ({ notam, listing, isResult }: Props) => {
  const { mission, enabled, isOnline, themeColor, integrationName, onOpen } = listing;
  const missionId = mission?.id;
  const row = useSelector((state: RootState) =>
    isServerId(missionId) ? getNotamRows(state)[notamRowKey(missionId, notam)] : undefined,
  );
  const isOnMission = Boolean(mission?.notams?.some((held) => isSameNotam(held, notam)));
  const label = getNotamLabel(notam);
  const open = () => onOpen(notam);
  return (
    <View style={[listStyles.card, isResult && isOnMission && { borderWidth: 2, borderColor: themeColor }]}>
      {!isResult && (
        <TouchableOpacity accessibilityRole="button" onPress={open} style={listStyles.band}>
          <Text style={listStyles.title}>{label}</Text>
          <IconBase type="chevron-right" color={appColors.gray1} />
        </TouchableOpacity>
      )}
      <View style={styles.body}>
        <View style={styles.row}>
          <TouchableOpacity accessibilityRole="button" onPress={open} style={styles.texts}>
            {isResult && <Text style={notamStyles.monospace}>{label}</Text>}
            <Text style={commonFonts.textRegularDp14Black}>{getDistanceAndBearing(notam, mission)}</Text>
          </TouchableOpacity>
          {enabled && isServerId(missionId) && canChangeMissionNotams(mission) && (
            <NotamChangeButton
              {...{ missionId, notam, isOnMission, isOnline, themeColor }}
              isBusy={row?.status === 'busy' || row?.status === 'settling'}
            />
          )}
        </View>
        {row?.status === 'failed' && row.failure && (
          <StatusLine kind="failed" text={getNotamFailureMessage(row.failure, integrationName)} />
        )}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  body: { paddingHorizontal: SPACE, paddingVertical: SPACE * 0.7, gap: SPACE / 2 },
  row: { flexDirection: 'row', alignItems: 'center', gap: SPACE },
  texts: { flex: 1, minHeight: moderateScale(42), justifyContent: 'center', gap: SPACE / 2 },
});
