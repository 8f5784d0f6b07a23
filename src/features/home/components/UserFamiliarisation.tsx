import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import {
  ComplexExample,
  MissionHeaderArea,
  ProgressExample,
  SimpleExample,
} from '@/assets/imgs/familiarisation/Slides';
import { Button } from '@/components/buttons';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useWindow } from '@/components/hooks/useWindow';
import { Carousel } from '@/components/panels/Carousel';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

const WORKFLOW =
  'Your mission workflow may vary based on a number of factors. Phases are colour-coded to make it easier to understand where you are in at any given point in time.';

const FAMILIARISATION_SLIDES = [
  { Picture: SimpleExample, header: 'Mission Workflow', message: WORKFLOW },
  { Picture: ComplexExample, header: 'Mission Workflow', message: WORKFLOW },
  {
    Picture: ProgressExample,
    header: 'Mission Progress',
    message:
      'Missions run through a number of phases. By completing the required steps and  checks, you will unlock the next phase to progress through your mission.',
  },
  {
    Picture: MissionHeaderArea,
    header: 'Mission Details',
    message:
      'All the required information you need to successfully complete your mission are contained within the Mission Details section of the app. Simply tap to reveal.',
  },
];

/** Shows a new user how missions look in the app. */
export const UserFamiliarisation = ({ onUserFamiliarisationDone }: { onUserFamiliarisationDone: () => void }) => {
  const { height } = useWindow();
  const [activeSlide, setActiveSlide] = useState(0);
  return (
    <View style={styles.page}>
      <ScrollView contentContainerStyle={styles.content}>
        <Carousel index={activeSlide} onIndexChange={setActiveSlide}>
          {FAMILIARISATION_SLIDES.map(({ Picture, header, message }) => (
            <View key={Picture.name} style={styles.slide}>
              <Picture width="90%" height={height * 0.38} style={styles.picture} />
              <Text style={styles.header}>{header}</Text>
              <Text style={styles.message}>{message}</Text>
            </View>
          ))}
        </Carousel>
        <View style={styles.dots}>
          {FAMILIARISATION_SLIDES.map(({ Picture }, i) => (
            <TouchableOpacity
              key={Picture.name}
              accessibilityRole="button"
              accessibilityLabel={`Slide ${i + 1} of ${FAMILIARISATION_SLIDES.length}`}
              aria-selected={i === activeSlide}
              aria-current={i === activeSlide}
              onPress={() => setActiveSlide(i)}
              style={styles.dotTarget}
            >
              <View style={[styles.dot, i !== activeSlide && styles.otherDot]} />
            </TouchableOpacity>
          ))}
        </View>
      </ScrollView>
      <Button
        title="GOT IT"
        color={appColors.brandPrimaryDarker}
        style={styles.done}
        onPress={onUserFamiliarisationDone}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, justifyContent: 'center' },
  slide: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  picture: { marginTop: moderateScale(10) },
  header: { ...commonFonts.textBoldDp18White, marginTop: moderateScale(16), textAlign: 'center' },
  message: { ...commonFonts.textRegularDp16White, width: '80%', marginTop: moderateScale(8), textAlign: 'center' },
  dots: { flexDirection: 'row', justifyContent: 'center' },
  dotTarget: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: 'rgba(255, 255, 255, 0.92)' },
  otherDot: { opacity: 0.4, transform: [{ scale: 0.6 }], backgroundColor: appColors.white },
  done: { width: '90%', height: moderateScale(70), alignSelf: 'center', marginBottom: moderateScale(10) },
});
