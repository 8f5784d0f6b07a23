import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { DocumentationList } from '@/features/documentation/components/lists/DocumentationList';
import { Serviceability } from '@/features/maintenance/components/Serviceability';
import { updateAirspaceAuthorisationApproval } from '@/features/missions/actions/approvals';
import { Notices } from '@/features/notices/components/Notices';
import { PostFlightDocumentationList } from '@/features/sortie/components/duration/PostFlightDocumentationList';
import { SortieSetup } from '@/features/sortie/components/setup/SortieSetup';
import { knownCrafts, knownCrew } from '@/features/sortie/rules/choices';
import { navigate } from '@/navigation/service/navigation';
import { documentationOfFlight } from '../../rules/flightConfiguration';
import { flightOf, hasFlag, type MissionRun } from '../../rules/missionRun';
import { isSkippingPostMission } from '../../rules/pages';
import { MissionSubStep } from '../../types';
import { MissionSummary } from './MissionSummary';
import { TestLoggingButton } from './TestLoggingButton';

const { rtfColor, onGroundColor } = appColors;
const showApprovalConditions = (approvalId: number) => navigate('approvalConditionsView', { approvalId });

const PreMission = ({ run: { gates, documentation, result } }: { run: MissionRun }) => {
  const dispatch = useDispatch();
  return (
    <View style={styles.page}>
      {gates.hasNotices && <Notices />}
      <DocumentationList
        stepDocumentation={documentation.preMissionDocumentation}
        iconBackgroundColor={rtfColor}
        shouldRenderApproval
        isConditionsValid={gates.isConditionsValid}
        showApprovalConditions={gates.isShowConditions || gates.showNotices}
        onShowApprovalConditions={showApprovalConditions}
        hasAuthorisation={gates.hasAuthorisation}
        isAuthorisationAcknowledged={!gates.hasAuthorisationButNotAcknowledged}
        showAuthorisation={gates.hasAuthorisationButNotAcknowledged}
        onShowAirspaceAuthorisation={() => {
          dispatch(updateAirspaceAuthorisationApproval(result.id, false));
          navigate('airspaceAuthorisation');
        }}
      />
    </View>
  );
};

/** The content of a step's panel. */
export const StepContent = ({ subStep, run }: { subStep: MissionSubStep; run: MissionRun }) => {
  const { documentation, result } = run;
  switch (subStep) {
    case MissionSubStep.PRE_DEPARTURE:
      return (
        <DocumentationList
          stepDocumentation={documentation.preDepartureDocumentation}
          iconBackgroundColor={rtfColor}
          onShowApprovalConditions={showApprovalConditions}
        />
      );
    case MissionSubStep.PRE_MISSION:
      return <PreMission run={run} />;
    case MissionSubStep.PRE_FLIGHT_CONFIGURATION:
      return <SortieSetup isPreFlightConfigurationStep />;
    case MissionSubStep.PRE_FLIGHT:
      return (
        <SortieSetup
          isPreFlightConfigurationStep={false}
          documentation={documentationOfFlight(documentation.preFlightDocumentation, flightOf(run))}
        />
      );
    case MissionSubStep.POST_FLIGHT:
      return (
        <PostFlightDocumentationList
          documentation={documentationOfFlight(documentation.postSortieDocumentation, flightOf(run))}
          iconBackgroundColor={onGroundColor}
          hasPostFlightDurationEdit={hasFlag(run, FeatureFlag.POST_FLIGHT_DURATION_EDIT)}
        />
      );
    case MissionSubStep.POST_MISSION:
      return (
        <View style={styles.page}>
          <TestLoggingButton run={run} />
          <DocumentationList
            stepDocumentation={documentation.postMissionDocumentation}
            iconBackgroundColor={onGroundColor}
          />
          {hasFlag(run, FeatureFlag.SERVICEABILITY_SIGNOFF) && <Serviceability />}
          {isSkippingPostMission(run) && <BlankIndications topMessage="Nothing to fill in" />}
        </View>
      );
    case MissionSubStep.MISSION_SUMMARY:
    case MissionSubStep.CANCELLED_MISSION_SUMMARY:
      return (
        <MissionSummary
          currentMissionSorties={result.sorties}
          mission={{
            ...run.mission,
            crafts: knownCrafts(run.resources),
            missionCrewDetails: knownCrew(run.resources),
          }}
          isCancelled={subStep === MissionSubStep.CANCELLED_MISSION_SUMMARY}
          unlistedPersonnel={result.unlistedPersonnel}
          unlistedRpas={result.unlistedRpas}
        />
      );
    default:
      return null;
  }
};

const styles = StyleSheet.create({ page: { gap: moderateScale(15) } });
