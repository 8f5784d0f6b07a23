import { useEffect, useEffectEvent } from 'react';
import { Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { commonFonts } from '@/components/styles/fonts';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { isServerRegisteredId } from '@/core/ids';
import { appColors } from '@/core/palette';
import { getServerDocumentationLoading } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { DocumentationList } from '@/features/documentation/components/lists/DocumentationList';
import { updateAirspaceAuthorisationApproval } from '@/features/missions/actions/approvals';
import { getHasAirspaceAuthorisation } from '@/features/missions/rules/authorities';
import {
  getAirspaceAuthorisationApprovalAccepted,
  getApprovalConditionsAccepted,
} from '@/features/missions/selectors/currentResult';
import { selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { MissionId } from '@/features/missions/types';
import { PlannedMissionNotams } from '@/features/planMission/components/form/sections/PlannedMissionNotams';
import { navigate } from '@/navigation/service/navigation';
import { refreshInstantMission } from '../../actions';
import { InstantMissionNotices } from '../InstantMissionNotices';
import { OutlinedButton, Reminder } from '../parts';
import { getRunningDocumentation, getRunningRecord } from '../selectors';
import { THEME } from '../styles';

const { rtfColor } = appColors;

const LoadingBox = () => {
  const { width, height } = useWindow();
  return (
    <View style={{ height: Math.max(0.25 * height, 0.55 * Math.min(width, height)) }}>
      <LoadingScreen icon="table-list" text="Loading documentation..." statusColor={THEME} customWidth={0.2} />
    </View>
  );
};

/** Shown while the forms are missing. Downloads them once by itself, and again whenever the connection returns. */
const MissingDocumentation = ({ missionId, isLoading }: { missionId: MissionId; isLoading: boolean }) => {
  const dispatch = useDispatch();
  const isConnected = useSelector(getNetworkConnected);
  const isOnServer = isServerRegisteredId(missionId);

  const ask = useEffectEvent((id: MissionId) => {
    if (!isLoading) dispatch(fetchServerDocumentation(id));
  });
  useEffect(() => {
    if (isConnected && isOnServer) ask(missionId);
  }, [missionId, isConnected, isOnServer]);

  if (isLoading) return <LoadingBox />;
  return (
    <Reminder>
      <Text style={commonFonts.textRegularDp16Black}>
        The documentation of this mission has not been downloaded. You cannot proceed without it.
      </Text>
      <OutlinedButton
        title="Try again"
        disabled={!isConnected}
        onPress={() => dispatch(isOnServer ? fetchServerDocumentation(missionId) : refreshInstantMission())}
      />
    </Reminder>
  );
};

/** The forms and photos before or after the flight. Before the flight also the NOTAMs and notices. */
export const StepDocumentation = ({ missionId, hasLanded }: { missionId: MissionId; hasLanded: boolean }) => {
  const dispatch = useDispatch();
  const isSelected = useSelector(getCurrentMissionId) === missionId;
  const mission = useSelector(getRunningRecord);
  const documentation = useSelector(getRunningDocumentation);
  const isLoading = useSelector(getServerDocumentationLoading);
  const isAcknowledged = useSelector(getAirspaceAuthorisationApprovalAccepted);
  const isAcceptedOnDevice = useSelector(getApprovalConditionsAccepted);
  const hasNotams = useSelector(selectedOrgHasFeature(FeatureFlag.NOTAMS));

  if (!isSelected) return <LoadingBox />;
  if (!mission || !documentation) return <MissingDocumentation missionId={missionId} isLoading={isLoading} />;

  const hasAuthorisation = getHasAirspaceAuthorisation(mission.airspaceAuthorisationList);
  const list = {
    iconBackgroundColor: rtfColor,
    hasAuthorisation,
    isAuthorisationAcknowledged: isAcknowledged,
    showAuthorisation: hasAuthorisation && !isAcknowledged,
    onShowAirspaceAuthorisation: () => {
      dispatch(updateAirspaceAuthorisationApproval(missionId, false));
      navigate('airspaceAuthorisation');
    },
  };
  // The list after the landing has no row for accepting conditions, so it must not wait for them.
  if (hasLanded)
    return (
      <DocumentationList {...list} stepDocumentation={documentation.postMissionDocumentation} missionApprovals={[]} />
    );

  const { latestApproval } = mission;
  const isConditionsAccepted = Boolean(latestApproval?.acceptedBy && latestApproval.acceptTime) || isAcceptedOnDevice;
  return (
    <>
      <DocumentationList
        {...list}
        stepDocumentation={documentation.preMissionDocumentation}
        shouldRenderApproval
        isConditionsValid={Boolean(latestApproval)}
        showApprovalConditions={Boolean(latestApproval) && !isConditionsAccepted}
        onShowApprovalConditions={(approvalId) => navigate('approvalConditionsView', { approvalId })}
      />
      <PlannedMissionNotams
        missionId={missionId}
        themeColor={rtfColor}
        notamsEnabled={hasNotams}
        notSavedMessage="NOTAMs can be added once the mission has synced."
      />
      <InstantMissionNotices />
    </>
  );
};
