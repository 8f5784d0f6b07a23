import { useDispatch, useSelector } from 'react-redux';
import { updateServiceabilityInputText } from '@/features/missionDetails/actions/screen';
import { getMissionDetailsServiceabilityInputText } from '@/features/missionDetails/selectors';
import { ReasonDialog } from './ReasonDialog';

type Props = {
  /** One flag per preset issue. */
  issues: readonly boolean[];
  /** The reason that was given when the RPA was signed off before. */
  storedReason?: string | null;
  onToggleIssue: (index: number) => void;
  onConfirm: (reason: string) => void;
  onClose: () => void;
};

/** Asks why an RPA is unserviceable when it is signed off at the end of a mission. */
export const UnserviceableDialog = ({ storedReason, onConfirm, ...props }: Props) => {
  const dispatch = useDispatch();
  const text = useSelector(getMissionDetailsServiceabilityInputText);
  const setText = (typed: string) => dispatch(updateServiceabilityInputText(typed));
  return (
    <ReasonDialog
      {...props}
      text={text}
      onChangeText={setText}
      onCancelText={(before) => setText(before || storedReason || '')}
      onConfirm={() => {
        onConfirm(text);
        setText('');
      }}
    />
  );
};
