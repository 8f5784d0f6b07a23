import { useSelector } from 'react-redux';
import { appColors } from '@/core/palette';
import { DocumentationList } from '@/features/documentation/components/lists/DocumentationList';
import { getPreSubmitDocumentation, getServerDocumentation } from '@/features/documentation/selectors';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getPlanningMissionId } from '@/features/notices/selectors';
import type { RootState } from '@/store/rootState';
import { ApprovalStatus } from '../../../types';
import { TextWithLine } from '../../pickers/TextWithLine';
import { useFormState } from '../formState';
import { PlanAttachments } from './PlanAttachments';

/** Whether the device has documentation for the plan. With offline planning it is under the draft's text id. */
const getHasDocumentation = (state: RootState) =>
  Boolean(getServerDocumentation(state)[getPlanningMissionId(state) ?? '']);

const PreSubmitDocumentation = () => {
  const { isLocked } = useFormState();
  const approvals = useSelector(getCurrentMission)?.approvals ?? [];
  return (
    <DocumentationList
      stepDocumentation={useSelector(getPreSubmitDocumentation)}
      iconBackgroundColor={appColors.missionPlanning.activeIconBGColor}
      viewingMode={isLocked}
      missionApprovals={approvals.filter(
        ({ status }) => status === ApprovalStatus.DRAFT || status === ApprovalStatus.PENDING,
      )}
    />
  );
};

export const DocumentationGroup = () => (
  <>
    <TextWithLine label="DOCUMENTATION" />
    <PlanAttachments />
    {useSelector(getHasDocumentation) && <PreSubmitDocumentation />}
  </>
);
