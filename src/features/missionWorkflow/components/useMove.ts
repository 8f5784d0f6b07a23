import { useDispatch } from 'react-redux';
import { isHostCall, type Move } from '../rules/workflowMoves';
import type { MissionStepsProps } from './host';

/** Carries out what the rules have decided. */
export const useMove = (host: MissionStepsProps) => {
  const dispatch = useDispatch();
  return (move: Move) => {
    for (const effect of move) {
      if (isHostCall(effect)) host[effect.handler]();
      else dispatch(effect);
    }
  };
};
