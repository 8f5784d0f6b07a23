import { useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { stopMissionResultsIsDraftSyncing } from '@/features/asyncState/actions';
import { getMissionResultsIsDraftSyncing } from '@/features/asyncState/selectors';
import { SAVING_MISSION } from '../../selectors/body';

const ICON = 'table-list';
const PATIENCE = 60000;

const useIsDraftStuck = (): boolean => {
  const isSaving = useSelector(getMissionResultsIsDraftSyncing);
  const [isStuck, setStuck] = useState(false);
  useEffect(() => {
    if (!isSaving) return;
    const timer = setTimeout(() => setStuck(true), PATIENCE);
    return () => {
      clearTimeout(timer);
      setStuck(false);
    };
  }, [isSaving]);
  return isStuck;
};

/** Stands in the place of the list while `work` is under way. */
export const LoadingCard = ({ work }: { work: string }) => {
  const dispatch = useDispatch();
  const isStuck = useIsDraftStuck();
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
