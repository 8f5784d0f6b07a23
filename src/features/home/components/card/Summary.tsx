import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { IconFA } from '@/components/icons/IconFA';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { BaseTextTicker } from '@/components/texts/BaseTextTicker';
import { formatOrgDate, formatOrgTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getClonedMissionByMissionId } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import { type SyncState, setupLocationName, summariseMission } from '../../rules/missionCard';
import type { MissionListEntry } from '../../types';
import { SyncMark } from './SyncMark';
import { fonts, ROW_HEIGHT, styles } from './styles';

type Props = { entry: MissionListEntry; isLight: boolean; syncState?: SyncState; isSwiping?: boolean };

const CloneProgress = ({ isCloning, color }: { isCloning: boolean; color: string }) => (
  <View style={own.clone}>
    <Text style={[fonts.headerBlack, { color }]}>{isCloning ? 'Cloning mission' : 'Mission cloned'}</Text>
    {isCloning ? (
      <SpinningIcon size={moderateScale(21)} color={color} />
    ) : (
      <IconFA type="FontAwesome" name="check" size={moderateScale(20)} color={color} />
    )}
  </View>
);

/** The mission's date, name and location, with an icon for the state of its sync. */
export const Summary = ({ entry, isLight, syncState, isSwiping }: Props) => {
  const { dateFormats } = useOrgDateFormatting();
  const clone = useSelector((state: RootState) => getClonedMissionByMissionId(state, entry.mission.id));
  const { name, missionDate, timeZone } = summariseMission(entry);
  return (
    <View style={styles.missionDetailContainer}>
      <View style={styles.header}>
        <BaseTextTicker direction="vertical">
          <View style={own.date}>
            <Text style={isLight ? fonts.date : fonts.dateBlack}>
              {formatOrgDate(missionDate, { dateFormat: 'ddd' }, timeZone)}
            </Text>
            <Text style={isLight ? fonts.time : fonts.timeBlack}>
              {`${formatOrgDate(missionDate, dateFormats, timeZone)}\n${formatOrgTime(missionDate, dateFormats, timeZone)}`}
            </Text>
          </View>
        </BaseTextTicker>
      </View>
      <View style={isLight ? styles.divider : styles.dividerBlack} />
      <View style={styles.body}>
        {clone || isSwiping ? (
          <CloneProgress
            isCloning={Boolean(isSwiping || clone?.isCloningMission)}
            color={isLight ? appColors.white : appColors.black}
          />
        ) : (
          <>
            <BaseTextTicker text={name} fontStyle={isLight ? fonts.header : fonts.headerBlack} />
            <BaseTextTicker
              text={setupLocationName(entry)}
              fontStyle={isLight ? fonts.subheader : fonts.subheaderBlack}
            />
          </>
        )}
      </View>
      {syncState && <SyncMark state={syncState} />}
    </View>
  );
};

const own = StyleSheet.create({
  date: { minHeight: ROW_HEIGHT, justifyContent: 'center' },
  clone: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(8) },
});
