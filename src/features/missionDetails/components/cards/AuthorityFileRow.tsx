import { StyleSheet, Text } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import { shared } from '../approvals/styles';

const { brandPrimary, brandPrimaryDarker, cancelRed } = appColors;

const stateOf = ({ downloading, error, status, path }: StoredAttachment) => {
  if (downloading) return { label: 'downloading' };
  if (error) return { label: 'download failed', icon: 'file-circle-xmark', color: cancelRed };
  if (status === StoredAttachmentStatus.SYNCED && path) return { label: 'on this device', icon: 'file-circle-check' };
  return { label: 'not downloaded', icon: 'download' };
};

export const AuthorityFileRow = ({ file, onPress }: { file: StoredAttachment; onPress: () => void }) => {
  const { label, icon, color = brandPrimaryDarker } = stateOf(file);
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={`${file.name}, ${label}`}
      disabled={file.downloading}
      onPress={onPress}
      style={[shared.row, styles.row]}
    >
      <Text style={[shared.text, shared.rest, styles.link]}>{file.name}</Text>
      {file.downloading && file.progress > 0 && <Text style={shared.aside}>{`${Math.round(file.progress)}%`}</Text>}
      {icon ? <IconFA name={icon} color={color} /> : <SpinningIcon color={color} />}
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  row: { minHeight: moderateScale(44) },
  link: { color: brandPrimary, textDecorationLine: 'underline' },
});
