import { useDispatch, useSelector } from 'react-redux';
import { useHasLasted } from '@/components/hooks/useHasLasted';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { stopMissionResultsIsDraftSyncing } from '@/features/asyncState/actions';
import { getMissionResultsIsDraftSyncing } from '@/features/asyncState/selectors';
import { SAVING_MISSION } from '../../selectors/body';

const ICON = 'table-list';
const PATIENCE = 60000;

/** Covers or replaces the mission list while `work` is in progress, and shows its name. */
export const LoadingCard = ({ work }: { work: string }) => {
  const dispatch = useDispatch();
  const isStuck = useHasLasted(useSelector(getMissionResultsIsDraftSyncing), PATIENCE);
  if (work !== SAVING_MISSION) return <LoadingScreen icon={ICON} text={work} />;
  return (
    <LoadingScreen
      icon={ICON}
      text={isStuck ? `${work}\nIf gets stuck, tap here\nthen pull to resync` : work}
      customWidth={isStuck ? 0.2 : 0}
      hasError
      onPress={() => dispatch(stopMissionResultsIsDraftSyncing())}
    />
  );
};
