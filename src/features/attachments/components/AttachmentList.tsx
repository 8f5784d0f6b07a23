import { useContext, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ItemButton, ItemButtonWithIcon } from '@/components/buttons/ItemButton';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { commonOptionLabel } from '@/components/styles/fonts';
import { genericEventLogging } from '@/core/analytics';
import { MISSION_DETAILS_DOCUMENTATION_PROCESS } from '@/core/constants/analyticsEvents';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { filterDocuments, viewAttachmentByPath } from '../actions';
import { toDownload, toRename } from '../rules/requests';
import { getCurrentMissionNonRequiredAttachments } from '../selectors';
import { type StoredAttachment, StoredAttachmentStatus } from '../types';
import { RenameItem } from './RenameItem';

const GREY = appColors.defaultRefreshIconColor;

/** The key of a file's row. It stays the same when the upload gives the file its server id. */
const keyOf = ({ unsavedId, id }: StoredAttachment) => unsavedId ?? String(id);

/**
 * The open mission's files that do not belong to a requirement. A scroll view around this list needs
 * `keyboardShouldPersistTaps`. Without it, the first press on "Rename" only hides the keyboard.
 */
export const AttachmentList = ({ stepThemeColor }: { stepThemeColor: string }) => {
  const dispatch = useDispatch();
  const { mixpanel } = useContext(MixpanelContext);
  const attachments = useSelector(getCurrentMissionNonRequiredAttachments);
  const [renaming, setRenaming] = useState<{ key: string; fileName: string }>();

  const check = useEffectEvent(() => attachments.length > 0 && dispatch(filterDocuments(attachments)));
  useEffect(() => {
    check();
  }, []);

  if (attachments.length === 0)
    return (
      <ItemButtonWithIcon
        // Not the usual scrolling text, which would stop where only "DOCUMENTS ATTACHED" can be read.
        labelComponent={<Text style={commonOptionLabel}>NO DOCUMENTS ATTACHED</Text>}
        initialIcon="file"
        backgroundColor="#C8C8C8"
        disabled
        fullOpacity
      />
    );

  const missing = attachments.filter(({ path }) => !path);
  const download = (records: StoredAttachment[]) => {
    for (const action of records.flatMap(toDownload)) dispatch(action);
  };
  const downloadAll = () => {
    genericEventLogging(mixpanel, MISSION_DETAILS_DOCUMENTATION_PROCESS, { action: 'download_all_files' });
    download(missing);
  };

  const row = (attachment: StoredAttachment) => {
    const { id, name, path, contentType, status, error } = attachment;
    const key = keyOf(attachment);
    if (renaming?.key === key)
      return (
        <RenameItem
          key={key}
          attachment={attachment}
          fileName={renaming.fileName}
          onFileNameChange={(fileName) => setRenaming({ key, fileName })}
          onRename={() => {
            dispatch(toRename(attachment, renaming.fileName));
            setRenaming(undefined);
          }}
          onCancel={() => setRenaming(undefined)}
          backgroundColor={stepThemeColor}
        />
      );
    return (
      <ItemButton
        key={key}
        name={name}
        subtitle={error ? 'Download failed' : undefined}
        completed={Boolean(path)}
        backgroundColor={path ? stepThemeColor : GREY}
        initialIcon="download"
        fulfilledIcon={contentType?.startsWith('image/') ? 'camera' : 'file'}
        isLoading={status === StoredAttachmentStatus.DOWNLOADING}
        onPress={() => (path ? dispatch(viewAttachmentByPath(path, contentType, id)) : download([attachment]))}
        onLongPress={() => path && setRenaming({ key, fileName: name })}
      />
    );
  };

  return (
    <View style={styles.list}>
      {missing.length > 0 && (
        <ItemButton name="DOWNLOAD ALL" initialIcon="download" backgroundColor={GREY} onPress={downloadAll} />
      )}
      {attachments.map(row)}
    </View>
  );
};

const styles = StyleSheet.create({ list: { width: '100%', gap: moderateScale(10) } });
