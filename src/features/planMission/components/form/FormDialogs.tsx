import { compact } from 'es-toolkit';
import { useSelector, useStore } from 'react-redux';
import { Logo } from '@/assets/imgs/Logo';
import { HelperModal } from '@/components/modals/HelperModal';
import { Overlay } from '@/components/modals/Overlay';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { generateUnsavedId } from '@/core/ids';
import { appColors } from '@/core/palette';
import { getMissionResultsIsSavingMissionInPlanning, getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getMissionResponses } from '@/features/documentation/selectors';
import { clearMissingMission, preserveMissingMission } from '@/features/missions/actions/copies';
import { deleteMissionByMissionId, navToMissionList, selectMission } from '@/features/missions/actions/list';
import { toPlanId } from '@/features/missions/rules/moves';
import { getTemporaryMissionFromMissionList } from '@/features/missions/selectors/list';
import { getHasMissingMission, getTemporaryMissionFromMissionResults } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { toNotamIds } from '@/features/notams/rules/toNotamIds';
import type { RootState } from '@/store/rootState';
import { loadDraftData, recalculateWorkflow, updateSubmittedDraftMissionLockStatus } from '../../actions/draft';
import { toPreservedCopies } from '../../rules/form/missingMission';
import {
  getNewMissionDetails,
  getNewMissionLocation,
  getPlanMissionJurisdiction,
  getPlanMissionRuleset,
} from '../../selectors';

const COLOUR = appColors.missionPlanning.activeIconBGColor;

const MISSING =
  'The mission has been removed or completed on the server. Do you want to clear this plan, or save these details to a new mission?';

export const MissingMissionCheck = () => {
  const { dispatch, getState } = useStore<RootState>();

  const save = () => {
    const state = getState();
    const draft = getNewMissionDetails(state);
    const { result, listed } = toPreservedCopies(generateUnsavedId(), {
      // NOTAMs are added to the server's record, never to the plan.
      draft: { ...draft, notams: toNotamIds(getTemporaryMissionFromMissionList(state)?.notams ?? draft.notams) },
      location: getNewMissionLocation(state),
      jurisdiction: getPlanMissionJurisdiction(state),
      ruleset: getPlanMissionRuleset(state),
      kept: getTemporaryMissionFromMissionResults(state),
      documentation: getMissionResponses(state),
    });
    dispatch(preserveMissingMission(result, listed, toPlanId(draft)));
    dispatch(selectMission(result.id));
    dispatch(loadDraftData(result, true));
    dispatch(updateSubmittedDraftMissionLockStatus(false));
    dispatch(recalculateWorkflow(draft.missionWorkflowVersionId, compact(draft.craftIds)));
  };
  const clear = () => {
    const lostId = toPlanId(getNewMissionDetails(getState()));
    dispatch(clearMissingMission());
    dispatch(navToMissionList(MissionStatus.READY_TO_FLY));
    // Deletes the mission's files too. They would otherwise wait for ever for a mission that no screen shows.
    if (lostId) dispatch(deleteMissionByMissionId(lostId));
  };

  return (
    <HelperModal
      isVisible={useSelector(getHasMissingMission)}
      header="Mission not in draft anymore"
      icon={<Logo />}
      themeColor={COLOUR}
      content={{ modalText: MISSING }}
      textOnly
      buttonLeft="Clear"
      onButtonLeftPress={clear}
      buttonRight="Save"
      onButtonRightPress={save}
    />
  );
};

const getWorkUnderWay = (state: RootState) => {
  if (getMissionResultsIsSavingMissionInPlanning(state)) return 'Saving Mission...';
  return getPlanMissionStatus(state).syncing ? 'Syncing Mission...' : null;
};

export const SavingOverlay = () => {
  const text = useSelector(getWorkUnderWay);
  if (!text) return null;
  return (
    <Overlay label={text}>
      <LoadingScreen icon="drone" text={text} statusColor={COLOUR} />
    </Overlay>
  );
};
