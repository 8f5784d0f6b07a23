import { type RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import type { MainStackParams } from '@/navigation/service/routes';
import { FlyingForbidden, NoticeCards } from '../components/details/NoticeCards';
import { useNoticeDetails } from '../components/details/useNoticeDetails';

export const NoticeDetails = () => {
  const { params } = useRoute<RouteProp<MainStackParams, 'noticeDetails'>>();
  const { details, isAcknowledging, acknowledgeNoticeHandler } = useNoticeDetails(params);
  const { isLandscape, ...window } = useWindow();
  useGoBackOnBackButton();

  const title = details?.isAcknowledged ? 'Acknowledged' : 'Acknowledge';
  const acknowledge = details?.canAcknowledge && (
    <Button
      title={isAcknowledging ? 'Loading...' : title}
      color={appColors.buttonColor}
      disabled={isAcknowledging || details.isAcknowledged}
      style={details.isAcknowledged && styles.acknowledged}
      onPress={acknowledgeNoticeHandler}
    />
  );

  return (
    <Container safeAreaBottomColor={appColors.white}>
      {/* Without a notice there is no "Back" button, so the bar stays in landscape: an iPhone has no other way
          back. */}
      {(!isLandscape || !details) && <NavigationBar window={window} header="Notice Details" onBack={goBack} />}
      {details && (
        <View style={[styles.half, isLandscape && styles.sideways]}>
          <NoticeCards notice={details.notice} forbidsFlying={details.forbidsFlying && !isLandscape} />
          {isLandscape ? (
            <View style={styles.half}>
              <View style={styles.heading}>
                <Text accessibilityRole="header" style={commonFonts.textBoldDp24Black}>
                  LOTAM
                </Text>
                <Text style={commonFonts.textRegularDp14Gray2}>Scroll down on the left hand side</Text>
                {/* Among the cards this sentence would lie below the map, out of sight. */}
                {details.forbidsFlying && <FlyingForbidden />}
              </View>
              <View style={styles.buttons}>
                <Button title="Back" color={appColors.gray5} titleStyle={styles.back} onPress={goBack} />
                {acknowledge}
              </View>
            </View>
          ) : (
            acknowledge && <View style={styles.buttons}>{acknowledge}</View>
          )}
        </View>
      )}
    </Container>
  );
};

const SPACE = moderateScale(15);

const styles = StyleSheet.create({
  half: { flex: 1, justifyContent: 'space-between' },
  sideways: { flexDirection: 'row' },
  heading: {
    marginHorizontal: SPACE,
    paddingVertical: SPACE,
    gap: SPACE / 2,
    alignItems: 'center',
    borderBottomWidth: 1,
    borderColor: appColors.separatingLine,
  },
  buttons: { padding: SPACE, gap: SPACE * 0.7, backgroundColor: appColors.white },
  back: { color: appColors.black },
  acknowledged: { opacity: 0.5 },
});
