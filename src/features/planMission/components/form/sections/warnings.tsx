import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useHasLasted } from '@/components/hooks/useHasLasted';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { commonFonts } from '@/components/styles/fonts';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { getMissionResultsIsSavingMissionInPlanning } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { Notices } from '@/features/notices/components/Notices';
import { getActiveNoticesForMissionPlanning } from '@/features/notices/selectors';
import type { RootState } from '@/store/rootState';
import { hasPlannedLocationGeometry } from '../../../rules/flightArea';
import { getNotamSaveDisabledReason } from '../../../rules/form/footer';
import {
  getCurrentDraftId,
  getCurrentDraftLockStatus,
  getNewMissionDetails,
  getNewMissionLocation,
} from '../../../selectors';
import { getAskedQuestions, getAwaitedQuestions, getLacksNotices } from '../../../selectors/flyGate';
import { TextWithLine } from '../../pickers/TextWithLine';
import { useFormState } from '../formState';
import { PlannedMissionNotams } from './PlannedMissionNotams';

const COLOUR = appColors.missionPlanning.activeIconColor;
const NOTICEABLE_TIME = 1000;

const getSaveDisabledReason = (state: RootState) =>
  getNotamSaveDisabledReason({
    isConnected: getNetworkConnected(state),
    isLocked: getCurrentDraftLockStatus(state),
    status: getCurrentMissionLatestApprovalStatus(state),
    name: getNewMissionDetails(state).name,
  });

export const NotamsSection = () => {
  const { saveDraftInPlace } = useFormState();
  const [saveError, setSaveError] = useState<string | null>(null);
  const saveMissionForNotams = () => {
    setSaveError(null);
    saveDraftInPlace(undefined, true, setSaveError);
  };
  return (
    <PlannedMissionNotams
      missionId={useSelector(getCurrentDraftId)}
      themeColor={COLOUR}
      notamsEnabled={useSelector(selectedOrgHasFeature(FeatureFlag.NOTAMS))}
      onSave={saveMissionForNotams}
      isSaving={useSelector(getMissionResultsIsSavingMissionInPlanning)}
      saveDisabledReason={useSelector(getSaveDisabledReason)}
      saveError={saveError}
      heading={<TextWithLine label="NOTAMS" />}
    />
  );
};

const useNoticeAnswer = () => {
  const asked = useSelector((state: RootState) => getAskedQuestions(state).notices);
  const isAwaited = useSelector((state: RootState) => Boolean(getAwaitedQuestions(state).notices));
  const hasFailed = useSelector(getLacksNotices);
  const [listed, setListed] = useState<typeof asked>();
  const known = isAwaited ? listed : asked;
  if (listed !== (hasFailed ? undefined : known)) setListed(hasFailed ? undefined : known);
  // Notices that are only being renewed, for example after a return to the app, do not count as being fetched.
  return { isFetching: isAwaited && listed !== asked, hasFailed };
};

export const NoticesSection = () => {
  const hasNotices = useSelector(selectedOrgHasFeature(FeatureFlag.LOTAMS));
  const hasPlace = hasPlannedLocationGeometry(useSelector(getNewMissionLocation));
  const { isFetching, hasFailed } = useNoticeAnswer();
  const isSlow = useHasLasted(isFetching, NOTICEABLE_TIME);
  const notices = useSelector(getActiveNoticesForMissionPlanning);
  if (!hasNotices) return null;
  if (!hasPlace) return <TextWithLine label="LOTAM search requires a valid location*" />;
  return (
    <>
      <TextWithLine label="NOTICES" />
      {hasFailed && (
        <Text role="status" style={styles.failure}>
          The notices could not be fetched. Some may be missing.
        </Text>
      )}
      {/* Notices that are already on the device stay in place while new ones are fetched. */}
      {(notices.length > 0 || !(isFetching || hasFailed)) && <Notices planMissionNotices={notices} />}
      {isFetching && (notices.length === 0 || isSlow) && (
        <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading notices">
          <SpinningIcon color={COLOUR} />
        </View>
      )}
    </>
  );
};

const styles = StyleSheet.create({
  failure: { ...commonFonts.textBoldDp14Black, color: appColors.requiredTextColor },
});
