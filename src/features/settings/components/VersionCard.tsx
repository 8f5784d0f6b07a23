import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Edition, StarBadge } from '@/assets/imgs/about/Edition';
import { Button } from '@/components/buttons/Button';
import { useFetchData } from '@/components/hooks/useFetchData';
import { commonFonts } from '@/components/styles/fonts';
import { MarkdownText } from '@/components/texts/MarkdownText';
import { isSideLoadedVersion, ReadableVersionWithPlatform } from '@/core/config';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getNativeCapabilitiesIsLoadingDeviceInfo } from '@/features/asyncState/selectors';
import { browser } from '@/platform/browser';
import { config } from '@/platform/config';
import { deviceInfo } from '@/platform/deviceInfo';
import { getSettingsState } from '@/store/rootState';
import { appHasNewerVersion } from '../rules/releases';
import type { OrvaneRelease } from '../types';

const LINKS = [
  { text: 'Privacy Policy', url: config.PRIVACY_POLICY_URL },
  { text: 'Terms of Service', url: config.TERMS_URL },
];

const readNotes = async () => {
  try {
    return (await import('@/assets/texts/whatsNew')).whatsNew;
  } catch (failure) {
    logMessage(failure, Severity.Warning);
    return '';
  }
};

type Props = { release?: OrvaneRelease; onShowRelease: () => void };

export const VersionCard = ({ release, onShowRelease }: Props) => {
  const { statusResponse, error } = useSelector(getSettingsState);
  const isLoadingVersion = useSelector(getNativeCapabilitiesIsLoadingDeviceInfo);
  const { data: notes } = useFetchData(readNotes);

  const version = isLoadingVersion ? 'loading' : (ReadableVersionWithPlatform.split(' ')[1] ?? '');
  const isSideLoadedAndroid = deviceInfo.os === 'android' && isSideLoadedVersion;
  const lines = [
    { name: 'Version', value: version },
    { name: 'SDK', value: isSideLoadedAndroid ? String(deviceInfo.apiLevel) : '' },
    { name: 'API', value: statusResponse?.version },
    { name: 'Airspace', value: statusResponse?.componentVersionMap?.['airspace-checker-service'] },
  ];

  return (
    <View style={styles.card}>
      <Text accessibilityRole="header" style={styles.title}>
        {deviceInfo.appName}
      </Text>
      <View>
        {lines.map(
          ({ name, value }) => Boolean(value) && <Text key={name} style={styles.line}>{`${name}: ${value}`}</Text>,
        )}
      </View>
      <View style={styles.links}>
        {LINKS.map(({ text, url }) => (
          <Text
            key={text}
            accessibilityRole="link"
            onPress={() => browser.open(url).catch(() => {})}
            style={styles.link}
          >
            {text}
          </Text>
        ))}
      </View>
      <View style={styles.edition}>
        <Edition width="100%" />
        <StarBadge width={moderateScale(44)} style={styles.star} />
      </View>
      {isSideLoadedVersion &&
        (appHasNewerVersion(version, release?.version ?? '0') ? (
          <View style={styles.upgrade}>
            <Button
              title="Upgrade available. Release Notes"
              color={appColors.brandPrimaryDarker}
              onPress={onShowRelease}
            />
            {Boolean(error) && (
              <Text accessibilityLiveRegion="polite" style={styles.error}>
                {error}
              </Text>
            )}
          </View>
        ) : (
          <MarkdownText text="&#10003; Version up-to-date" />
        ))}
      <Text accessibilityRole="header" style={styles.subtitle}>
        What's New
      </Text>
      {notes === null ? (
        <ActivityIndicator size="large" color={appColors.brandPrimary} accessibilityLabel="Loading the notes" />
      ) : (
        <View style={styles.notes}>
          <MarkdownText text={notes} />
        </View>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: moderateScale(10),
    padding: moderateScale(16),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  title: commonFonts.textBoldDp24Black,
  line: { ...commonFonts.textRegularDp16Gray1, textAlign: 'center' },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: moderateScale(24) },
  link: {
    ...commonFonts.textMediumDp16Black,
    color: appColors.continueBlue,
    textDecorationLine: 'underline',
    paddingVertical: 12,
  },
  edition: { width: '75%', maxWidth: 320 },
  star: { position: 'absolute', top: -moderateScale(12), left: -moderateScale(12) },
  upgrade: { alignSelf: 'stretch', gap: moderateScale(6) },
  error: { ...commonFonts.textMediumDp16Black, color: appColors.requiredTextColor, textAlign: 'center' },
  subtitle: commonFonts.textBoldDp20Black,
  notes: { alignSelf: 'stretch' },
});
