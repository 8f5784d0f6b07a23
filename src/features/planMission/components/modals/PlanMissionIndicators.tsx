import { useSelector } from 'react-redux';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { appColors } from '@/core/palette';
import { getMissionResultsMissingMissionCheckLoading, getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getCurrentPlanningDetails, getSelectedMissionWorkflowRequiresApprovalFlag } from '../../selectors';
import { OfflineDownloadBanner } from './OfflineDownloadBanner';
import { useOfflineDownload } from './useOfflineDownload';

const LIST = { icon: 'table-list', statusColor: appColors.missionPlanning.activeIconColor };

/** Shows which long operation is running. It comes before the form, so that the banner is above the form. */
export const PlanMissionIndicators = () => {
  const download = useOfflineDownload();
  const { saving, loading, removing } = useSelector(getPlanMissionStatus);
  // A refresh of all organisations can take minutes. It must not cover a form that has its lists.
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
