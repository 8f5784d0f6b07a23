import { useState } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { getMissionResultsIsSavingMissionInPlanning } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { Notices } from '@/features/notices/components/Notices';
import type { RootState } from '@/store/rootState';
import { hasPlannedLocationGeometry } from '../../../rules/flightArea';
import { getNotamSaveDisabledReason } from '../../../rules/form/footer';
import {
  getCurrentDraftId,
  getCurrentDraftLockStatus,
  getNewMissionDetails,
  getNewMissionLocation,
} from '../../../selectors';
import { TextWithLine } from '../../pickers/TextWithLine';
import { useFormState } from '../formState';
import { getActiveNoticesForMissionPlanning, getIsFetchingNotices } from '../selectors';
import { PlannedMissionNotams } from './PlannedMissionNotams';

const COLOUR = appColors.missionPlanning.activeIconColor;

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

export const NoticesSection = () => {
  const hasNotices = useSelector(selectedOrgHasFeature(FeatureFlag.LOTAMS));
  const hasPlace = hasPlannedLocationGeometry(useSelector(getNewMissionLocation));
  const isLoading = useSelector(getIsFetchingNotices);
  const notices = useSelector(getActiveNoticesForMissionPlanning);
  if (!hasNotices) return null;
  if (!hasPlace) return <TextWithLine label="LOTAM search requires a valid location*" />;
  return (
    <>
      <TextWithLine label="NOTICES" />
      {isLoading ? (
        <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading notices">
          <SpinningIcon color={COLOUR} />
        </View>
      ) : (
        <Notices planMissionNotices={notices} />
      )}
    </>
  );
};
