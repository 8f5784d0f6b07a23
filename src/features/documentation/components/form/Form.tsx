import { useEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { ArrowButton } from '@/components/buttons/ArrowButton';
import { Button } from '@/components/buttons/Button';
import { useWindow } from '@/components/hooks/useWindow';
import { documentationStyles } from '@/components/styles/sheets';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { KeyboardAwareScrollView } from '@/platform/keyboard/KeyboardAwareScrollView';
import { findMaxLength } from '../../rules/controls';
import type { FormStatus } from '../../rules/formState';
import type { FormSection } from '../../types';
import { RepeatingSection } from './RepeatingSection';
import { SectionControls } from './SectionControls';
import { SectionTitle } from './SectionTitle';
import { styles } from './styles';
import type { FormView, Inputs } from './types';

/** Milliseconds. The list of sections has to be laid out again before it can be scrolled back to its old position. */
const SCROLL_BACK_DELAY = 50;

const buttonTitle = ({ isFormValid, isFormCompleted }: FormStatus, viewingMode: boolean) => {
  if (viewingMode) return 'Back';
  if (isFormCompleted) return 'All Fields Complete';
  return isFormValid ? 'Complete' : 'Save and Close';
};

type Props = Omit<FormView, 'inputs'> & {
  status: FormStatus;
  /** Whether a field contains text that is not a number. It has to be corrected before the form can be saved. */
  hasUnclear: boolean;
  /** The repeating section that is shown on its own; null while the list of all sections is shown. */
  repeatingSectionIndex: number | null;
  onShowRepeatingSection: (index: number | null) => void;
  onSave: () => void;
};

export const Form = ({
  status,
  hasUnclear,
  repeatingSectionIndex,
  onShowRepeatingSection,
  onSave,
  ...given
}: Props) => {
  const { form, send, viewingMode, stepThemeColor } = given;
  const { height } = useWindow();
  const [inputs] = useState<Inputs>(() => new Map());
  const view = { ...given, inputs };
  const openSection = repeatingSectionIndex === null ? undefined : form.sections[repeatingSectionIndex];

  const scrollView = useRef<ScrollView>(null);
  const offset = useRef({ now: 0, ofList: 0 });
  const scrollToTop = () => scrollView.current?.scrollTo({ y: 0, animated: false });
  useEffect(() => {
    const y = offset.current.ofList;
    if (openSection || y === 0) return;
    const timer = setTimeout(() => scrollView.current?.scrollTo({ y, animated: false }), SCROLL_BACK_DELAY);
    return () => clearTimeout(timer);
  }, [openSection]);

  const renderBar = (section: FormSection, index: number) => {
    const length = findMaxLength(section.controls, form.values);
    const open = () => {
      offset.current.ofList = offset.current.now;
      if (length === 0) send({ type: 'addRepetition', section });
      onShowRepeatingSection(index);
      scrollToTop();
    };
    return (
      <View key={section.id} style={styles.item}>
        <ArrowButton
          label={section.name}
          subLabelReserved={false}
          isFulfilled={length > 0}
          fulfilledInfo={length > 0 ? `+${length}` : undefined}
          fulfilledBackgroundColor={stepThemeColor}
          name="plus-circle"
          fulfilledName="arrow-right"
          onPress={open}
        />
      </View>
    );
  };

  const renderCard = (section: FormSection) => (
    <View key={section.id} style={[styles.item, styles.card]}>
      <SectionTitle title={section.name} color={stepThemeColor} />
      <SectionControls view={view} section={section} entry={0} />
    </View>
  );

  return (
    <KeyboardAwareScrollView
      ref={scrollView}
      extraScrollHeight={moderateScale(height * 0.17)}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => {
        offset.current.now = nativeEvent.contentOffset.y;
      }}
      style={documentationStyles.documentContainer}
      contentContainerStyle={own.content}
    >
      {openSection ? (
        <RepeatingSection
          view={view}
          section={openSection}
          onTurn={scrollToTop}
          onClose={() => onShowRepeatingSection(null)}
        />
      ) : (
        <>
          {form.sections.map((section, i) => (section.repeatingGroup ? renderBar(section, i) : renderCard(section)))}
          <Button
            title={buttonTitle(status, viewingMode)}
            color={status.isFormValid ? stepThemeColor : appColors.defaultRefreshIconColor}
            disabled={hasUnclear}
            style={styles.item}
            onPress={onSave}
          />
        </>
      )}
    </KeyboardAwareScrollView>
  );
};

const own = StyleSheet.create({
  content: { paddingBottom: moderateScale(30) },
});
