import { StyleSheet, Text, View } from 'react-native';
import { useWindow } from '@/components/hooks/useWindow';
import { ConnectedAdvancedModal } from '@/components/modals/AdvancedModal';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { appColors } from '@/core/palette';
import { getNotamTitle } from '../rules/labels';
import type { MissionNotam } from '../types';
import { notamStyles, SPACE } from './styles';

type Props = { notam: MissionNotam; themeColor: string; onClose: () => void };

export const NotamDetailsModal = ({ notam, themeColor, onClose }: Props) => {
  const { height } = useWindow();
  return (
    <ConnectedAdvancedModal
      isVisible
      header="Notice"
      themeColor={themeColor}
      hideLeftButton
      rightButtonText="Done"
      onCloseModal={onClose}
    >
      <View style={notamStyles.dialogContent}>
        <Text style={[notamStyles.monospace, styles.title]}>{getNotamTitle(notam)}</Text>
        <ScrollPanel nestedScrollEnabled style={[styles.box, { maxHeight: height / 2 }]}>
          <Text style={[notamStyles.monospace, styles.message]}>{notam.completeMessage}</Text>
        </ScrollPanel>
      </View>
    </ConnectedAdvancedModal>
  );
};

const styles = StyleSheet.create({
  title: { fontWeight: 'bold' },
  box: { flexGrow: 0, borderRadius: SPACE, backgroundColor: appColors.gray6 },
  message: { padding: SPACE },
});
