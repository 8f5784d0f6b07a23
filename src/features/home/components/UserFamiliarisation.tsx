import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, TouchableOpacity, View } from 'react-native';
import {
  ComplexExample,
  MissionHeaderArea,
  ProgressExample,
  SimpleExample,
} from '@/assets/imgs/familiarisation/Slides';
import { Button } from '@/components/buttons';
import { useWindow } from '@/components/hooks/useWindow';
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
  const { width, height } = useWindow();
  const [activeSlide, setActiveSlide] = useState(0);
  const carousel = useRef<ScrollView>(null);
  return (
    <View style={styles.page}>
      <ScrollView contentContainerStyle={styles.content}>
        <ScrollView
          ref={carousel}
          horizontal
          pagingEnabled
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={50}
          onScroll={({ nativeEvent }) => setActiveSlide(Math.round(nativeEvent.contentOffset.x / width))}
          style={{ width, flexGrow: 0 }}
        >
          {FAMILIARISATION_SLIDES.map(({ Picture, header, message }, i) => (
            <View key={Picture.name} aria-hidden={i !== activeSlide} style={[styles.slide, { width }]}>
              <Picture width={width * 0.9} height={height * 0.38} style={styles.picture} />
              <Text style={styles.header}>{header}</Text>
              <Text style={styles.message}>{message}</Text>
            </View>
          ))}
        </ScrollView>
        <View style={styles.dots}>
          {FAMILIARISATION_SLIDES.map(({ Picture }, i) => (
            <TouchableOpacity
              key={Picture.name}
              accessibilityRole="button"
              accessibilityLabel={`Slide ${i + 1} of ${FAMILIARISATION_SLIDES.length}`}
              accessibilityState={{ selected: i === activeSlide }}
              onPress={() => carousel.current?.scrollTo({ x: i * width })}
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
  slide: { alignItems: 'center', justifyContent: 'center' },
  picture: { marginTop: moderateScale(10) },
  header: { ...commonFonts.textBoldDp18White, marginTop: moderateScale(16), textAlign: 'center' },
  message: { ...commonFonts.textRegularDp16White, width: '80%', marginTop: moderateScale(8), textAlign: 'center' },
  dots: { flexDirection: 'row', justifyContent: 'center' },
  dotTarget: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: 'rgba(255, 255, 255, 0.92)' },
  otherDot: { opacity: 0.4, transform: [{ scale: 0.6 }], backgroundColor: appColors.white },
  done: { width: '90%', height: moderateScale(70), alignSelf: 'center', marginBottom: moderateScale(10) },
});
