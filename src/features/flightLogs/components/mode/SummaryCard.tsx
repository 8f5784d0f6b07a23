import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Avatar } from '@/components/avatars/Avatar';
import { SyncingAvatar } from '@/components/avatars/SyncingAvatar';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { fullNameOf } from '@/core/general';
import { formatOrgDateTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getAuthUser } from '@/features/login/selectors';
import { getSelectedOrgDateFormats, getSelectedOrgName } from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import { getLoggingStartTime } from '../../selectors';
import { cardStyles } from '../styles';

/**
 * The name of the selected organisation. Until the organisations have been loaded, only the personal one has a name,
 * which is the user's.
 */
const getOrganisationName = (state: RootState): string => {
  const user = getAuthUser(state);
  const isPersonal = !user?.defaultOrganisationId && user?.personalOrganisationId;
  return getSelectedOrgName(state) ?? (isPersonal ? fullNameOf(user) : '');
};

const AVATAR_SIZE = 30;

export const SummaryCard = ({ loggedQuantity }: { loggedQuantity: number }) => {
  const { isLandscape } = useWindow();
  const startTime = useSelector(getLoggingStartTime);
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  const organisationName = useSelector(getOrganisationName);
  return (
    <View style={[cardStyles.card, isLandscape && cardStyles.row]}>
      <View style={[cardStyles.row, isLandscape ? styles.collectedSideways : cardStyles.wide]}>
        <View accessible accessibilityLabel={`${loggedQuantity} Flight Logs Collected`} style={styles.collected}>
          <Text style={commonFonts.textBoldDp30Gray1}>{loggedQuantity}</Text>
          <Text style={[commonFonts.textMediumDp14Black, styles.shrinking]}>Flight Logs Collected</Text>
        </View>
        {Boolean(startTime) && (
          <Text
            style={styles.start}
          >{`Flight logging started from\n${formatOrgDateTime(startTime, dateFormats)}`}</Text>
        )}
      </View>
      <View style={styles.divider} />
      <View style={[cardStyles.row, isLandscape ? flex.flex_1 : cardStyles.wide]}>
        <SyncingAvatar size={AVATAR_SIZE}>
          <Avatar type={AVATAR_TYPE.ORGANISATION} size={AVATAR_SIZE} />
        </SyncingAvatar>
        <Text style={[commonFonts.textMediumDp16Black, styles.shrinking]}>{organisationName}</Text>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  collectedSideways: { flex: 1.6 },
  collected: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: moderateScale(8) },
  shrinking: { flexShrink: 1 },
  start: { ...commonFonts.textRegularDp14Black, maxWidth: '62%', textAlign: 'right' },
  /** A line between the card's two parts, whether they are side by side or one above the other. */
  divider: { alignSelf: 'stretch', minWidth: 1, minHeight: 1, backgroundColor: appColors.separatingLine },
});
