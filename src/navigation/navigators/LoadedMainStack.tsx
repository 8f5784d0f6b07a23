import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { isScriptMissing } from '@/core/scripts';
import { moderateScale } from '@/core/sizes';
import { getLoadedMainStack, loadMainStack } from './loadMainStack';

const RETRY_DELAY = 2000;

/**
 * Shows the main stack when its script has been loaded. If it cannot be fetched, this tries again until it comes: as a
 * crash it would leave the user no way out but a logout. Not `lazy`, because React would show the screens 300 ms
 * later.
 */
export const LoadedMainStack = () => {
  const [loaded, setLoaded] = useState(getLoadedMainStack);
  const [failed, setFailed] = useState<{ failure: unknown }>();

  useEffect(() => {
    const load = () => loadMainStack().then(setLoaded, (failure) => setFailed({ failure }));
    if (!failed) {
      load();
      return undefined;
    }
    const timer = setTimeout(load, RETRY_DELAY);
    return () => clearTimeout(timer);
  }, [failed]);

  if (loaded) return <loaded.MainStack />;
  if (!failed) return null;
  if (!isScriptMissing(failed.failure)) throw failed.failure;
  return (
    <View role="alert" style={styles.page}>
      <Text style={[commonFonts.textBoldDp20Black, styles.text]}>The app could not be loaded</Text>
      <Text style={[commonFonts.textRegularDp16Black, styles.text]}>
        Your mission data is safe. Check your connection; if it is there, reload the page.
      </Text>
      <ActivityIndicator aria-label="Trying again" color={appColors.continueBlue} />
    </View>
  );
};

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: moderateScale(14),
    padding: moderateScale(20),
    backgroundColor: appColors.white,
  },
  text: { textAlign: 'center' },
});
