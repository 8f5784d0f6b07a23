import { useContext } from 'react';
import { useStore } from 'react-redux';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import { NEW_MISSION_PROCESS } from '@/core/constants/analyticsEvents';
import { getNetworkConnected } from '@/features/device/selectors';
import { clearMissingMission } from '@/features/missions/actions/copies';
import { isServerId } from '@/features/missions/rules/ids';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { removeDraftMission } from '../../actions/saving';
import { isOverdue, opensLocked, type Removal } from '../../rules/form/footer';
import { MISSION_CHANGED } from '../../rules/serverCopy';
import { getMissionPlanRequiresApproval, getNewMissionDetails, getPlanMissionRuleset } from '../../selectors';
import { getFlyGate } from '../../selectors/flyGate';
import { onNavToMissionLocationView } from '../fields/location/locationEdits';
import { warnInvalidOfflineApprovedDraft } from '../warnInvalidOfflineApprovedDraft';
import { useFormState } from './formState';

export const REMOVALS = {
  delete: { done: 'Deleted', button: 'Delete Draft', effect: 'A deleted draft will be gone forever.' },
  cancel: {
    done: 'Cancelled',
    button: 'Cancel Mission',
    effect: 'A cancelled draft will still retain a record of the mission.',
  },
};

/**
 * The handlers of the buttons "Fly" and "Delete". They keep the register statuses: if the request fails the form stays
 * open, and without the statuses a blocked pilot could fly.
 */
export const useFooterActions = () => {
  const store = useStore<RootState>();
  const { dispatch, getState } = store;
  const { mixpanel } = useContext(MixpanelContext);
  const { saveNewMissionDetails } = useFormState();

  const warnOverdue = () => {
    const wasChecked = Boolean(getPlanMissionRuleset(getState()));
    alerts.show(
      'The Planned Mission Is Overdue',
      wasChecked ? 'Please update the mission time and redo the airspace check' : 'Please update the mission time',
      [{ text: 'OK', onPress: () => wasChecked && onNavToMissionLocationView(store) }],
    );
  };

  const onFly = () => {
    const state = getState();
    const draft = getNewMissionDetails(state);
    // A second tap may come before the button is drawn as disabled.
    if (getFlyGate(state).isDisabled) return;
    if (isOverdue(draft, Date.now())) warnOverdue();
    else if (getMissionPlanRequiresApproval(state) && !getNetworkConnected(state)) warnInvalidOfflineApprovedDraft();
    else {
      const action = isServerId(draft.missionId) ? 'instant_mission_draft_to_fly' : 'instant_mission_start';
      genericEventLogging(mixpanel, NEW_MISSION_PROCESS, { action });
      dispatch(clearMissingMission());
      saveNewMissionDetails(true);
    }
  };

  const onRemoveDraft = (removal: Removal) => {
    const { done, button, effect } = REMOVALS[removal];
    const { missionId, unsavedMissionId } = getNewMissionDetails(getState());
    const isWithApprovers = () => opensLocked(getCurrentMissionLatestApprovalStatus(getState()));
    const wasWithApprovers = isWithApprovers();
    const remove = () => {
      // Others may have submitted the draft while the question was open.
      if (isWithApprovers() && !wasWithApprovers) alerts.show(...MISSION_CHANGED);
      else dispatch(removeDraftMission(removal === 'delete', missionId, unsavedMissionId));
    };
    alerts.show(`This Draft Will Be ${done}`, `${effect} Are you sure you wish to ${removal}?`, [
      { text: 'Back', style: 'cancel' },
      { text: button, style: 'destructive', onPress: remove },
    ]);
  };

  return { onFly, onRemoveDraft };
};
