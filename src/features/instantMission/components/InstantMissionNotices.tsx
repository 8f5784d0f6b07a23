import { Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { IconFA } from '@/components/icons/IconFA';
import { CustomSpinningIcon } from '@/components/icons/SpinningIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { Notices } from '@/features/notices/components/Notices';
import { getInstantNoticeCriteria } from '@/features/notices/selectors';
import type { RootState } from '@/store/rootState';
import {
  getAwaitsInstantNotices,
  getForbiddingNotices,
  getHasLotams,
  getIsPreMission,
  getIsRunning,
  getLacksInstantNotices,
  getNoticesBeforeStart,
} from './selectors';
import { GAP } from './styles';

const centred = { alignItems: 'center', padding: GAP, gap: GAP } as const;

/** `positionError` is given only before the start, when the notices follow the position. */
export const InstantMissionNotices = ({ positionError }: { positionError?: string }) => {
  const hasLotams = useSelector(getHasLotams);
  // Also true between two requests, when none is under way.
  const isFetching = useSelector(getAwaitsInstantNotices);
  const hasFailed = useSelector(getLacksInstantNotices);
  // Which notices apply is known only after the first airspace check.
  const isPlaceKnown = useSelector(
    (state: RootState) => getIsRunning(state) || getInstantNoticeCriteria(state) !== undefined,
  );
  const isPreMission = useSelector(getIsPreMission);
  // After the start, list only notices that forbid flying: another one would be acknowledged for the next mission.
  const notices = useSelector(isPreMission ? getForbiddingNotices : getNoticesBeforeStart);

  if (!hasLotams) return null;
  if (positionError)
    return (
      <View style={centred}>
        <Text style={commonFonts.textRegularDp16Black}>{positionError}</Text>
        <IconFA type="FontAwesome5" name="location-arrow" color={appColors.gray3} />
      </View>
    );
  if (!isPlaceKnown || isFetching)
    return (
      <View accessible role="progressbar" accessibilityLabel="Loading notices" style={centred}>
        <CustomSpinningIcon />
      </View>
    );
  if (isPreMission && notices.length === 0) return <Notices />;
  return (
    <>
      {hasFailed && (
        <Text role="status" style={[commonFonts.textBoldDp14Black, { color: appColors.requiredTextColor }]}>
          The notices could not be fetched. Some may be missing.
        </Text>
      )}
      {(notices.length > 0 || !hasFailed) && (
        <Notices planMissionNotices={notices} headerLabel="Notices" shortSection />
      )}
    </>
  );
};
