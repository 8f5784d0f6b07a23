import { createSelector } from '@reduxjs/toolkit';
import { useContext, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { ItemButton } from '@/components/buttons/ItemButton';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import { NEW_MISSION_DOCUMENTATION_PROCESS } from '@/core/constants/analyticsEvents';
import { appColors } from '@/core/palette';
import { KEEP_EQUAL } from '@/core/selecting';
import { onAttachFile, onAttachImage, viewAttachmentByPath } from '@/features/attachments/actions';
import { AttachFileModal } from '@/features/attachments/components/AttachFileModal';
import { afterDialog } from '@/features/attachments/components/afterDialog';
import { RenameItem } from '@/features/attachments/components/RenameItem';
import { toRename } from '@/features/attachments/rules/requests';
import { getAttachmentList } from '@/features/attachments/selectors';
import { type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import { getPlanningMissionId } from '@/features/notices/selectors';
import { navToCameraView } from '../../../actions/navigation';
import { getCurrentDraftId, getNewMissionUnsavedId } from '../../../selectors';
import { useFormState } from '../formState';

const colors = appColors.missionPlanning;

/**
 * The attachments of the open plan. A file that was added before the draft was in the mission list has the draft's id
 * instead of a description.
 */
const getPlanAttachments = createSelector(
  [getAttachmentList, getPlanningMissionId],
  (attachments, id) =>
    attachments.filter(
      ({ entityType, entityId, description }) =>
        id !== null && entityType === 'Mission' && (entityId === id || description === String(id)),
    ),
  KEEP_EQUAL,
);

const AddAttachment = () => {
  const dispatch = useDispatch();
  const { mixpanel } = useContext(MixpanelContext);
  const { isLocked, checkToCollapseMissionName } = useFormState();
  const unsavedId = useSelector(getNewMissionUnsavedId);
  const draftId = useSelector(getCurrentDraftId);
  const [isOffering, setOffering] = useState(false);
  const choose = (action: string, start: () => void) => () => {
    genericEventLogging(mixpanel, NEW_MISSION_DOCUMENTATION_PROCESS, { action });
    setOffering(false);
    start();
  };
  return (
    <>
      <ItemButton
        name="Add Attachment"
        subtitle="Optional"
        initialIcon="file"
        initialIconColor={colors.defaultIconColor}
        backgroundColor={appColors.white}
        disabled={isLocked}
        onPress={() => {
          checkToCollapseMissionName();
          setOffering(true);
        }}
      />
      <AttachFileModal
        isVisible={isOffering}
        header="Attach Files"
        stepThemeColor={colors.activeIconColor}
        onRequestClose={() => setOffering(false)}
        // Without an id the camera would take an on-site photo.
        onTakingPhoto={choose('take_a_photo', () => dispatch(navToCameraView(unsavedId ?? String(draftId))))}
        onAttachImage={choose('attach_a_photo', () =>
          afterDialog(() => dispatch(onAttachImage(unsavedId ?? undefined))),
        )}
        onAttachFile={choose('attach_a_file', () => afterDialog(() => dispatch(onAttachFile(unsavedId ?? undefined))))}
      />
    </>
  );
};

const AttachmentRow = ({ attachment }: { attachment: StoredAttachment }) => {
  const dispatch = useDispatch();
  const { isLocked } = useFormState();
  const [fileName, setFileName] = useState<string | null>(null);
  const { id, name, path, contentType, status } = attachment;

  if (fileName !== null)
    return (
      <RenameItem
        attachment={attachment}
        fileName={fileName}
        onFileNameChange={setFileName}
        onRename={() => {
          dispatch(toRename(attachment, fileName));
          setFileName(null);
        }}
        onCancel={() => setFileName(null)}
        backgroundColor={colors.activeIconColor}
      />
    );
  return (
    <ItemButton
      name={name}
      completed={Boolean(path)}
      backgroundColor={path ? colors.activeIconBGColor : appColors.defaultRefreshIconColor}
      initialIcon="download"
      fulfilledIcon={contentType?.startsWith('image/') ? 'camera' : 'file'}
      isLoading={status === StoredAttachmentStatus.DOWNLOADING}
      onPress={() => path && dispatch(viewAttachmentByPath(path, contentType, id))}
      onLongPress={() => path && !isLocked && setFileName(name)}
    />
  );
};

export const PlanAttachments = () => (
  <>
    <AddAttachment />
    {useSelector(getPlanAttachments).map((attachment) => (
      <AttachmentRow key={attachment.unsavedId ?? attachment.id} attachment={attachment} />
    ))}
  </>
);
