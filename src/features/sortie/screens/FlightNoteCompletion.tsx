import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Container } from '@/components/frame/Container';
import { IconBase } from '@/components/icons/IconBase';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { backTo } from '@/navigation/service/navigation';
import type { MainStackParams } from '@/navigation/service/routes';
import { OptionCard } from '../components/notes/OptionCard';
import { FLIGHT_NOTE_TEXTS } from '../rules/flightNotes';

const SHOWN = 500;

/** Confirms that the flight note was saved, then opens the mission by itself. */
export const FlightNoteCompletion = ({ route }: { route?: { params?: MainStackParams['reportResult'] } }) => {
  const texts = Object.entries(FLIGHT_NOTE_TEXTS).find(([status]) => status === route?.params?.type)?.[1];
  useGoBackOnBackButton();
  useEffect(() => {
    // Not cancelled if the user goes back: the note is saved, so its screen is no longer needed.
    setTimeout(() => backTo('missionDetail'), SHOWN);
  }, []);

  return (
    <Container safeAreaContentColor={appColors.defaultBackgroundColor}>
      <View style={styles.band}>
        <IconBase type="star" size={120} color={COLOUR} />
        <Text style={styles.message}>{texts?.message}</Text>
      </View>
      <View style={styles.card}>
        <OptionCard label={texts?.label ?? ''} isSelected />
      </View>
    </Container>
  );
};

const COLOUR = getTextColorOnFill(appColors.onGroundColor);
const TOP = moderateScale(80);

const styles = StyleSheet.create({
  band: {
    flex: 1,
    alignItems: 'center',
    marginTop: TOP,
    paddingTop: moderateScale(100),
    backgroundColor: appColors.onGroundColor,
  },
  message: { ...commonFonts.textRegularDp20Black, color: COLOUR, textAlign: 'center' },
  card: { position: 'absolute', top: TOP / 2, width: '100%' },
});
