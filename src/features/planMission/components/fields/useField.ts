import { useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import type { RootState } from '@/store/rootState';
import { markUnclearInput } from '../../actions/draft';
import { isInputTextValid } from '../../rules/form/validation';
import { getNewMissionDetails } from '../../selectors';
import type { NewMissionDetails } from '../../types';
import { useFormState } from '../form/formState';

/** Selects one field of the draft, so that a keystroke redraws only the rows that show it. */
export const useDraftValue = <F extends keyof NewMissionDetails>(field: F) =>
  useSelector((state: RootState) => getNewMissionDetails(state)[field]);

/** Whether the mission has a valid name. The rows that need one are disabled until then. */
export const useHasName = () => useSelector((state: RootState) => isInputTextValid(getNewMissionDetails(state).name));

/** The state and handlers that every row needs. `isReady` says whether the fields before it are filled in. */
export const useField = (isReady = true) => {
  const form = useFormState();
  const dispatch = useDispatch();
  const [isActive, setActive] = useState(false);
  const disabled = !isReady || form.isLocked;
  const unclear = useRef(new Set<string>());
  const setOpen = (isOpen: boolean) => setActive(isOpen || unclear.current.size > 0);
  return {
    form,
    dispatch,
    disabled,
    isOpen: isActive && !disabled,
    close: () => setOpen(false),
    toggle: () => {
      form.checkToCollapseMissionName();
      setOpen(!isActive);
    },
    /** Keeps the row open while an input holds text that is not a number, so that the text is not lost. */
    markUnclear: (input: string, isUnclear: boolean) => {
      if (isUnclear) unclear.current.add(input);
      else unclear.current.delete(input);
      dispatch(markUnclearInput({ input, isUnclear }));
    },
  };
};

export type Field = ReturnType<typeof useField>;

export const toListProps = ({ form, disabled, isOpen, toggle }: Field) => ({
  isCollapsed: isOpen,
  isDisabled: disabled,
  viewOnly: form.isLocked,
  onToggle: toggle,
});

export const toTextProps = ({ form, disabled, isOpen, toggle }: Field) => ({
  isActive: isOpen,
  disabled,
  viewOnly: form.isLocked,
  onPress: toggle,
});
