import { useDispatch, useSelector } from 'react-redux';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import type { RootState } from '@/store/rootState';
import { updateMissionPlanningError } from '../../actions/organisation';
import { parseMissionError } from '../../rules/creationError';

/** The recorded failure of creating or updating a mission. */
export const useMissionCreationError = () => {
  const dispatch = useDispatch();
  const recorded = useSelector((state: RootState) => getPlanMissionStatus(state).error);
  return {
    error: recorded ? parseMissionError(recorded) : null,
    dismiss: () => {
      dispatch(updateMissionPlanningError(null));
    },
  };
};
