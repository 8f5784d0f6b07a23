import { StyleSheet, Text, View } from 'react-native';
import { FlightLogs } from '@/assets/imgs/flightLogs/FlightLogs';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { logException } from '@/core/logging';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { requestFilesystemPermission } from '@/features/device/service/filePermissions';
import { browser } from '@/platform/browser';
import { config } from '@/platform/config';
import { HistoricalFlightsStatus } from '../../types';
import { cardStyles } from '../styles';

const HOW_TO =
  'Grab historical flights using compatible DJI equipment and flight control apps (DJI GO / DJI Go4) by logging into the DJI app and syncing historical flights.';

const MESSAGES: { [stage in HistoricalFlightsStatus]?: string } = {
  [HistoricalFlightsStatus.UPLOADING]: 'Remember to assign and curate these unidentified flight logs in the Tamsell.',
  [HistoricalFlightsStatus.NO_PERMISSION]:
    'No permission to access the flight logs. Please grant permissions to continue.',
};

const MORE_INFO = { role: 'link', title: 'MORE INFO', follow: () => browser.open(config.KNOWLEDGE_BASE_URL) } as const;
const GRANT = { role: 'button', title: 'Grant Permissions', follow: requestFilesystemPermission } as const;

export const HeaderCard = ({ stage }: { stage: HistoricalFlightsStatus }) => {
  const { role, title, follow } = stage === HistoricalFlightsStatus.NO_PERMISSION ? GRANT : MORE_INFO;
  return (
    <View style={cardStyles.card}>
      <FlightLogs width={moderateScale(220)} height={moderateScale(80)} />
      <Text style={styles.message}>{MESSAGES[stage] ?? HOW_TO}</Text>
      <TouchableOpacity
        accessibilityRole={role}
        onPress={() => follow().catch((failure) => logException(failure, title))}
        style={styles.link}
      >
        <Text style={styles.linkTitle}>{title}</Text>
      </TouchableOpacity>
    </View>
  );
};

const styles = StyleSheet.create({
  message: { ...commonFonts.textBoldDp14Black, textAlign: 'center' },
  link: { alignSelf: 'stretch', minHeight: moderateScale(48), justifyContent: 'center' },
  linkTitle: { ...commonFonts.textBoldDp16Black, color: appColors.continueBlue, textAlign: 'center' },
});
