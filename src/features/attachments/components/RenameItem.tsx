import { StyleSheet, TextInput, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { styles as rowStyles } from '@/components/buttons/ItemButton';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import type { StoredAttachment } from '../types';

type Props = {
  attachment: StoredAttachment;
  fileName: string;
  onFileNameChange: (text: string) => void;
  onRename: (attachment: StoredAttachment) => void;
  onCancel: () => void;
  backgroundColor: string;
};

/** Replaces an attachment's row while the user renames the file. */
export const RenameItem = ({ attachment, fileName, onFileNameChange, onRename, onCancel, backgroundColor }: Props) => {
  const color = getTextColorOnFill(backgroundColor);
  const button = { color: backgroundColor, style: [styles.button, { borderColor: color }] };
  return (
    <View style={[rowStyles.documentItem, styles.item, { backgroundColor, borderColor: backgroundColor }]}>
      <View style={styles.line}>
        <TextInput
          accessibilityLabel="File name"
          value={fileName}
          onChangeText={onFileNameChange}
          onSubmitEditing={() => onRename(attachment)}
          autoFocus
          selectTextOnFocus
          autoCorrect={false}
          autoCapitalize="none"
          returnKeyType="done"
          selectionColor="#00A0E9"
          style={[styles.input, { color, borderColor: color }]}
        />
        <IconFA type="FontAwesome" name="pencil" size={moderateScale(20)} color={color} />
      </View>
      <View style={styles.line}>
        <Button title="Cancel" onPress={onCancel} {...button} />
        <Button title="Rename" onPress={() => onRename(attachment)} {...button} />
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  item: { gap: moderateScale(10), padding: moderateScale(10) },
  line: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(10) },
  input: {
    ...commonFonts.textMediumDp16Default,
    flex: 1,
    minWidth: 0,
    height: moderateScale(44),
    borderBottomWidth: 1,
  },
  button: { flex: 1, height: moderateScale(48), borderWidth: 1 },
});
