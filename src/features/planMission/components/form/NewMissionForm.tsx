import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useScrollProgress } from '@/components/hooks/useScrollProgress';
import { useWindow } from '@/components/hooks/useWindow';
import { SwitchRow } from '@/components/inputs/SwitchRow';
import { ScrollProgressBar } from '@/components/panels/ScrollProgressBar';
import { commonFonts } from '@/components/styles/fonts';
import { SectionHeaderAdvanced } from '@/components/texts/SectionHeader';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { KeyboardAwareScrollView } from '@/platform/keyboard/KeyboardAwareScrollView';
import { NewMissionHintsOverview } from '../hints/NewMissionHintsOverview';
import { MissingMissionCheck, SavingOverlay } from './FormDialogs';
import { FormFooter } from './FormFooter';
import { SubmittedIndicator, UnlockedMessage } from './lockBanners';
import { MissionTypeSelection } from './MissionTypeSelection';
import { DocumentationGroup } from './sections/DocumentationGroup';
import { FieldGroups } from './sections/FieldGroups';
import { NotamsSection, NoticesSection } from './sections/warnings';
import { useFormLifecycle } from './useFormLifecycle';

const COLOUR = appColors.missionPlanning.activeIconColor;
const GAP = moderateScale(10);

const ScrollingPane = ({ children }: { children: ReactNode }) => {
  const { height } = useWindow();
  const { scrolling, progress } = useScrollProgress();
  return (
    <View style={styles.pane}>
      <KeyboardAwareScrollView extraScrollHeight={moderateScale(height * 0.17)} {...scrolling}>
        {children}
      </KeyboardAwareScrollView>
      <ScrollProgressBar {...progress} />
    </View>
  );
};

const Card = () => {
  const { isLandscape } = useWindow();
  const [isShowingHints, setShowingHints] = useState(false);
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        {!isLandscape && <SectionHeaderAdvanced name="Mission Details" paddingLeft={GAP * 1.6} style={styles.title} />}
        <SwitchRow
          label="Hints"
          value={isShowingHints}
          onPress={() => setShowingHints(!isShowingHints)}
          trackColor={{ false: appColors.gray3, true: COLOUR }}
          before={null}
          after={<Text style={commonFonts.textRegularDp14Default}>Hints</Text>}
          style={styles.hints}
        />
      </View>
      <View style={styles.fields}>
        {isShowingHints && <NewMissionHintsOverview />}
        <FieldGroups isShowingHints={isShowingHints} />
        <DocumentationGroup />
        <NotamsSection />
        <NoticesSection />
      </View>
    </View>
  );
};

/** The planning form. It writes every edit to the draft at once. Needs a `FormStateProvider` around it. */
export const NewMissionForm = ({ isFromAirspaceCheck }: { isFromAirspaceCheck: boolean }) => {
  const { isLandscape } = useWindow();
  useFormLifecycle(isFromAirspaceCheck);
  return (
    <View style={styles.form}>
      <SubmittedIndicator />
      <MissingMissionCheck />
      <SavingOverlay />
      <View style={[styles.panes, isLandscape && styles.sideBySide]}>
        <ScrollingPane>
          <UnlockedMessage />
          <MissionTypeSelection customSectionStyle={isLandscape && styles.white} />
          <Card />
        </ScrollingPane>
        <View style={isLandscape ? styles.footerBeside : styles.footerBelow}>
          <FormFooter />
        </View>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  form: { flex: 1, backgroundColor: appColors.screenBackgroundColor },
  panes: { flex: 1 },
  sideBySide: { flexDirection: 'row' },
  pane: { flex: 3 },
  footerBeside: { flex: 2, justifyContent: 'flex-end' },
  footerBelow: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: appColors.separatingLine },
  white: { backgroundColor: appColors.white },
  card: { backgroundColor: appColors.white },
  head: { minHeight: moderateScale(48) },
  title: { borderTopColor: COLOUR },
  hints: { position: 'absolute', top: 0, bottom: 0, right: GAP * 1.6, zIndex: 2, gap: GAP * 0.6 },
  fields: { gap: GAP, paddingHorizontal: GAP * 1.6, paddingBottom: GAP * 2 },
});
