import { useState } from 'react';
import { PRESET_UNSERVICEABLE_ISSUES } from '@/features/missionWorkflow/rules/constants';
import { toggleIssue } from '../rules/signoff';
import { ReasonDialog } from './ReasonDialog';

type Props = {
  isVisible: boolean;
  themeColor: string;
  onCloseUnserviceableModal: () => void;
  onConfirmUnserviceableModal: (reason: string | null, issues: boolean[]) => void;
};

/**
 * Asks why an RPA is unserviceable when maintenance is recorded on site. The answers are kept while the dialog is
 * hidden.
 */
export const UnserviceableModal = ({ isVisible, themeColor, ...on }: Props) => {
  const [issues, setIssues] = useState(() => PRESET_UNSERVICEABLE_ISSUES.map(() => false));
  const [text, setText] = useState('');
  if (!isVisible) return null;
  return (
    <ReasonDialog
      themeColor={themeColor}
      issues={issues}
      text={text}
      onToggleIssue={(toggled) => setIssues(toggleIssue(issues, toggled))}
      onChangeText={setText}
      onCancelText={() => setText('')}
      onConfirm={() => on.onConfirmUnserviceableModal(text || null, issues)}
      onClose={on.onCloseUnserviceableModal}
    />
  );
};
