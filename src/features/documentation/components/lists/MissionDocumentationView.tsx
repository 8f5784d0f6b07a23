import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ItemButton } from '@/components/buttons/ItemButton';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { AttachmentList } from '@/features/attachments/components/AttachmentList';
import { getCurrentMissionDocumentationProgress } from '../../selectors';
import { AddNewDocumentation, useAddNewLogging } from './AddNewDocumentation';
import { DocumentationList } from './DocumentationList';

const SECTIONS = [
  ['missionApprovalDocumentation', 'Mission Approval Documentation'],
  ['preSubmitDocumentation', 'Mission Planning Documentation'],
  ['preDepartureDocumentation', 'Pre-Departure Documentation'],
  ['preMissionDocumentation', 'Pre-Mission Documentation'],
  ['postMissionDocumentation', 'Post-Mission Documentation'],
] as const;

const Title = ({ text }: { text: string }) => (
  <Text accessibilityRole="header" style={commonFonts.textBoldDp18Black}>
    {text}
  </Text>
);

/** The open mission's forms, which can only be read here, and its other files. The parent has to scroll the view. */
export const MissionDocumentationView = ({ stepThemeColor }: { stepThemeColor: string }) => {
  const documentation = useSelector(getCurrentMissionDocumentationProgress);
  const logAddNewStep = useAddNewLogging();
  const [isAdding, setIsAdding] = useState(false);
  if (!documentation) return null;

  const toAddNew = () => {
    logAddNewStep('add_new_entering');
    setIsAdding(true);
  };

  return (
    <View style={styles.view}>
      {SECTIONS.filter(([key]) => documentation[key].calculatedProgress.total > 0).map(([key, title]) => (
        <View key={key} style={styles.section}>
          <Title text={title} />
          <DocumentationList stepDocumentation={documentation[key]} iconBackgroundColor={stepThemeColor} viewingMode />
        </View>
      ))}
      <View style={styles.section}>
        <Title text="Mission Attachments" />
        <ItemButton
          name="ADD NEW"
          initialIcon="plus"
          backgroundColor={stepThemeColor}
          style={styles.addNew}
          onPress={toAddNew}
        />
        <AttachmentList stepThemeColor={stepThemeColor} />
      </View>
      <AddNewDocumentation isVisible={isAdding} color={stepThemeColor} onClose={() => setIsAdding(false)} />
    </View>
  );
};

const styles = StyleSheet.create({
  view: { width: '100%', gap: moderateScale(28), paddingVertical: moderateScale(10) },
  section: { gap: moderateScale(12) },
  addNew: { backgroundColor: appColors.white },
});
