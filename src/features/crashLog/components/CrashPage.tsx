import { useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useStore } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { deviceInfo } from '@/platform/deviceInfo';
import { splash } from '@/platform/splash';
import type { RootState } from '@/store/rootState';
import { type ReportState, reportStatusText, saveCrashReport, sendCrashReport } from '../service/debugReports';
import type { CrashReport } from '../types';

type Action = { title: string; label?: string; isDisabled?: boolean; onPress: () => void };

type Props = { title: string; text: string; actions: Action[]; crash: CrashReport };

const BLUE = appColors.errorBoundaryButtonBlue;

/** The page that an error boundary shows instead of the part that has failed. */
export const CrashPage = ({ title, text, actions, crash }: Props) => {
  const store = useStore<RootState>();
  const [report, setReport] = useState<ReportState>({ reportStatus: 'idle' });
  const isWorking = report.reportStatus === 'working';
  const status = reportStatusText(report);

  useEffect(() => {
    splash.hide().catch(() => {}); // the screen that normally does this may be the one that failed
  }, []);

  const run = async (task: typeof sendCrashReport) => {
    setReport({ reportStatus: 'working' });
    setReport(await task(crash, store.getState()));
  };

  const reports = [
    { title: 'Send report', label: 'Send debug report', task: sendCrashReport },
    ...(deviceInfo.os === 'android'
      ? [{ title: 'Save report', label: 'Save debug report', task: saveCrashReport }]
      : []),
  ];

  return (
    <SafeAreaView style={styles.page}>
      <ScrollView contentContainerStyle={styles.content}>
        <Text accessibilityRole="header" style={[commonFonts.textBoldDp20Black, styles.text]}>
          {title}
        </Text>
        <Text style={[commonFonts.textRegularDp16Black, styles.text]}>{text}</Text>
        {actions.map(({ title: name, label, isDisabled, onPress }) => (
          <Button
            key={name}
            title={name}
            accessibilityLabel={label ?? name}
            color={BLUE}
            disabled={isDisabled || isWorking}
            onPress={onPress}
            style={styles.action}
          />
        ))}
        <View style={styles.reports}>
          {reports.map(({ title: name, label, task }) => (
            <Button
              key={name}
              title={name}
              accessibilityLabel={label}
              disabled={isWorking}
              onPress={() => run(task)}
              style={styles.report}
              titleStyle={styles.reportTitle}
            />
          ))}
        </View>
        {isWorking && <ActivityIndicator color={BLUE} accessibilityLabel="Working" />}
        <View accessibilityLiveRegion="polite">
          {status && (
            <Text selectable style={[commonFonts.textRegularDp16Black, styles.text]}>
              {status}
            </Text>
          )}
        </View>
        {Boolean(crash.message) && (
          <Text selectable numberOfLines={3} style={[commonFonts.textRegularDp14Black, styles.text]}>
            {crash.message}
          </Text>
        )}
      </ScrollView>
    </SafeAreaView>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: appColors.white },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: moderateScale(14),
    padding: moderateScale(20),
  },
  text: { textAlign: 'center' },
  action: { width: '100%', maxWidth: moderateScale(320) },
  reports: { flexDirection: 'row', gap: moderateScale(10), width: '100%', maxWidth: moderateScale(320) },
  report: { flex: 1, backgroundColor: appColors.white, borderWidth: 2, borderColor: BLUE },
  reportTitle: { color: BLUE },
});
