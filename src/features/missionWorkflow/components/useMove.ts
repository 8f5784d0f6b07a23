import { useDispatch } from 'react-redux';
import { isHostCall, type Move } from '../rules/workflowMoves';
import type { MissionStepsProps } from './host';

/** Returns a function that carries out a move: it dispatches the actions and calls the mission screen's handlers. */
export const useMove = (host: MissionStepsProps) => {
  const dispatch = useDispatch();
  return (move: Move) => {
    for (const effect of move) {
      if (isHostCall(effect)) host[effect.handler]();
      else dispatch(effect);
    }
  };
};
