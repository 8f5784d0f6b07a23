import { useSelector } from 'react-redux';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { appColors } from '@/core/palette';
import { getMissionResultsMissingMissionCheckLoading, getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getCurrentPlanningDetails, getSelectedMissionWorkflowRequiresApprovalFlag } from '../../selectors';
import { OfflineDownloadBanner } from './OfflineDownloadBanner';
import { useOfflineDownload } from './useOfflineDownload';

const LIST = { icon: 'table-list', statusColor: appColors.missionPlanning.activeIconColor };

/** Names the long operation under way. It stands above the form in the screen's column, for the banner's sake. */
export const PlanMissionIndicators = () => {
  const download = useOfflineDownload();
  const { saving, loading, removing } = useSelector(getPlanMissionStatus);
  // All organisations are fetched again by themselves, for minutes.
  const hasLists = useSelector(getCurrentPlanningDetails) !== null;
  const requiresApproval = useSelector(getSelectedMissionWorkflowRequiresApprovalFlag);
  const isChecking = useSelector(getMissionResultsMissingMissionCheckLoading);

  const overlay = [
    download === 'running' && { ...LIST, text: 'Mission Syncing...', hasNavigationBar: true },
    saving && requiresApproval && { ...LIST, icon: 'rocket', text: 'Submit Approval...' },
    saving && { icon: 'rocket', text: 'Ready To Fly...' },
    loading && !hasLists && { ...LIST, text: 'Data Syncing...', hasNavigationBar: true },
    removing && { ...LIST, text: 'Processing...' },
    isChecking && { ...LIST, text: 'Checking mission...', hasNavigationBar: true },
  ].find(Boolean);

  return (
    <>
      {download === 'missing' && <OfflineDownloadBanner />}
      {overlay && <LoadingScreen {...overlay} />}
    </>
  );
};
