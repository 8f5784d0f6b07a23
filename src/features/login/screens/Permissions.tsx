import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useDispatch } from 'react-redux';
import { LogoWithName } from '@/assets/imgs/Logo';
import { Button } from '@/components/buttons/Button';
import { useForeground } from '@/components/hooks/useForeground';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { isSideLoadedVersion } from '@/core/config';
import { logException } from '@/core/logging';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { updateHasBeenLoadedFirstTime } from '@/features/device/actions';
import { requestLocationPermissions } from '@/features/device/service/locationPermissions';
import { getPermissionList, getSpecialPermissionList } from '@/features/device/service/permissionList';
import type { PermissionListItem } from '@/features/device/types';
import { requestNotificationPermission } from '@/features/notifications/service/requestNotificationPermission';
import { goBack, reset } from '@/navigation/service/navigation';
import type { LoginStackParams } from '@/navigation/service/routes';
import { LOGIN_STATE } from '@/navigation/service/savedState';
import { alerts } from '@/platform/alerts';
import { permissions } from '@/platform/permissions';
import { PermissionPostLogin } from '../components/PermissionPostLogin';
import { PermissionPreLogin } from '../components/PermissionPreLogin';

type Lists = { items: PermissionListItem[]; specialItems: PermissionListItem[] };

const readLists = async (): Promise<Lists> => {
  const items = await getPermissionList();
  return { items, specialItems: isSideLoadedVersion ? await getSpecialPermissionList() : [] };
};

/**
 * Before the first sign-in, it prepares the user for the system's questions. Opened from the side menu, it lists the
 * permissions and whether they are granted.
 */
export const Permissions = () => {
  const { params } = useRoute<RouteProp<LoginStackParams, 'permissions'>>();
  const dispatch = useDispatch();
  const { width, height, isLandscape } = useWindow();
  const [lists, setLists] = useState<Lists>();

  const load = async () => {
    setLists(undefined);
    try {
      setLists(await readLists());
    } catch (failure) {
      logException(failure, 'Permissions'); // the next return to the app tries again
    }
  };
  const loadAtOnce = useEffectEvent(load);
  useEffect(() => {
    loadAtOnce();
  }, []);
  useForeground(load);

  const openLogin = () => {
    dispatch(updateHasBeenLoadedFirstTime(true));
    reset(LOGIN_STATE);
  };
  const askForAll = async () => {
    const { enabled } = await requestLocationPermissions();
    await requestNotificationPermission();
    if (!enabled) {
      const answer = await alerts.show(
        'Location Access Needed',
        'Airspace checking and flight compliance recording require location access. You can enable this anytime in your device Settings.',
        [{ text: 'Continue' }, { text: 'Open Settings' }],
      );
      if (answer === 'Open Settings')
        await permissions.openSettings().catch((failure) => logException(failure, 'Permissions'));
    }
    openLogin();
  };

  return (
    <SafeAreaView edges={['left', 'right', 'bottom']} style={styles.screen}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <View
          style={[
            styles.logo,
            isLandscape
              ? { height: height * 0.15, width: width * 0.3, marginTop: moderateScale(10) }
              : { height: width * 0.15, width: height * 0.3, marginTop: moderateScale(50) },
          ]}
        >
          <LogoWithName />
        </View>
        <Text accessibilityRole="header" style={styles.title}>
          Give the Orvane access to your permissions
        </Text>
        {!lists && <ActivityIndicator size="large" color={appColors.brandPrimary} accessibilityLabel="Loading" />}
        {lists && (params?.fromSettings ? <PermissionPostLogin {...lists} callback={load} /> : <PermissionPreLogin />)}
      </ScrollView>
      <Button
        title="Continue"
        onPress={
          params?.fromSettings ? goBack : () => askForAll().catch((failure) => logException(failure, 'Permissions'))
        }
        style={styles.button}
        titleStyle={commonFonts.textBoldDp18White}
      />
    </SafeAreaView>
  );
};

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: appColors.gray6 },
  scroll: { flex: 1 },
  content: {
    width: '100%',
    maxWidth: 800,
    alignSelf: 'center',
    gap: moderateScale(16),
    paddingHorizontal: moderateScale(20),
    paddingBottom: moderateScale(10),
  },
  logo: { alignSelf: 'center' },
  title: { ...commonFonts.textBoldDp22Default, color: appColors.overDueGrey, textAlign: 'center' },
  button: {
    width: '90%',
    maxWidth: 760,
    alignSelf: 'center',
    marginVertical: moderateScale(20),
    borderRadius: moderateScale(28),
    backgroundColor: appColors.brandPrimaryDarker,
  },
});
