import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { PrivacyConsent } from './PrivacyConsent';
import { type OpenDialog, SettingsDialogs } from './SettingsDialogs';
import { SyncRow } from './SyncRow';
import { useCompatibleRelease } from './useCompatibleRelease';
import { VersionCard } from './VersionCard';

export const SettingsContent = () => {
  const [dialog, setDialog] = useState<OpenDialog>('NONE');
  const release = useCompatibleRelease();

  return (
    <>
      {/* `ScrollPanel` shows that the page continues. On a tablet in landscape it would otherwise look complete. */}
      <ScrollPanel onDark contentContainerStyle={styles.page}>
        <VersionCard release={release} onShowRelease={() => setDialog('SIDELOADED_RELEASE_NOTES')} />
        <Button
          title="Send a Debug Report to Support"
          color={appColors.brandPrimaryDarker}
          onPress={() => setDialog('DEBUG')}
        />
        <SyncRow onPress={() => setDialog('SYNC')} />
        <View style={styles.card}>
          <Text accessibilityRole="header" style={styles.title}>
            Data Collection
          </Text>
          <PrivacyConsent textColor={appColors.gray2} />
        </View>
      </ScrollPanel>
      <SettingsDialogs open={dialog} onClose={() => setDialog('NONE')} release={release} />
    </>
  );
};

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 720, alignSelf: 'center', padding: moderateScale(16), gap: moderateScale(16) },
  card: { padding: moderateScale(16), borderRadius: moderateScale(10), backgroundColor: appColors.white },
  title: { ...commonFonts.textBoldDp20Black, textAlign: 'center' },
});
