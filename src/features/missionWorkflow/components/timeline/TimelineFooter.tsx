import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconBase } from '@/components/icons/IconBase';
import { ConnectedAdvancedModal } from '@/components/modals';
import { FadeInView } from '@/components/panels/FadeInView';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getCurrentStepHelperDetail, helpIconOf } from '../../rules/stepHelp';
import type { MissionSubStep } from '../../types';

type HelpProps = { label: string; subStep: MissionSubStep; color: string };

const StepHelp = ({ label, subStep, color, onClose }: HelpProps & { onClose: () => void }) => {
  const { modalText, modalList } = getCurrentStepHelperDetail(subStep);
  return (
    <ConnectedAdvancedModal
      isVisible
      header={label}
      themeColor={color}
      customerIcon={<IconBase type={helpIconOf(subStep)} size={moderateScale(30)} color={getTextColorOnFill(color)} />}
      hideLeftButton
      rightButtonText="GOT IT"
      onCloseModal={onClose}
    >
      <ScrollView style={styles.help} contentContainerStyle={styles.helpContent}>
        <Text style={styles.helpText}>{modalText}</Text>
        {modalList?.map(({ item }) => (
          <View key={item} style={styles.item}>
            <View style={styles.dot} />
            <Text style={styles.helpText}>{item}</Text>
          </View>
        ))}
      </ScrollView>
    </ConnectedAdvancedModal>
  );
};

type Props = HelpProps & { abortText: string; onAbortPress: () => void; onCloseFooterPress: () => void };

export const TimelineFooter = ({ abortText, onAbortPress, onCloseFooterPress, ...help }: Props) => {
  const [modalVisible, setModalVisible] = useState(false);
  return (
    <>
      <FadeInView opacity={1} duration={1000} style={styles.footer}>
        <TouchableOpacity
          accessibilityRole="button"
          accessibilityLabel={`Help: ${help.label}`}
          onPress={() => setModalVisible(true)}
          style={styles.side}
        >
          <Text style={commonFonts.textBoldDp16White}>{help.label}</Text>
        </TouchableOpacity>
        <TouchableOpacity
          accessibilityRole="button"
          accessibilityLabel="Close timeline"
          onPress={onCloseFooterPress}
          style={styles.middle}
        >
          <IconBase type="chevron-down" color={appColors.white} size={moderateScale(30)} />
        </TouchableOpacity>
        <TouchableOpacity accessibilityRole="button" onPress={onAbortPress} style={[styles.side, styles.right]}>
          <Text style={commonFonts.textBoldDp16White}>{abortText}</Text>
        </TouchableOpacity>
      </FadeInView>
      {modalVisible && <StepHelp {...help} onClose={() => setModalVisible(false)} />}
    </>
  );
};

const styles = StyleSheet.create({
  footer: { flexDirection: 'row', width: '95%', minHeight: 44, alignSelf: 'center' },
  side: { width: '40%', justifyContent: 'center' },
  right: { alignItems: 'flex-end' },
  middle: { width: '20%', alignItems: 'center', justifyContent: 'center' },
  help: { width: '100%' },
  helpContent: { padding: moderateScale(16), gap: moderateScale(10) },
  helpText: { ...commonFonts.textRegularDp18Black, flexShrink: 1 },
  item: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(10) },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: appColors.unfinished },
});
