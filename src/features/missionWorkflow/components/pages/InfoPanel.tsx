import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { DroneDown, DroneLift } from '@/assets/imgs/missionDetails/DroneMoves';
import { MissionOverview } from '@/assets/imgs/missionDetails/MissionOverview';
import { useWindow } from '@/components/hooks/useWindow';
import { ProIcon } from '@/components/icons/ProIcon';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { commonFonts } from '@/components/styles/fonts';
import { getFormattedTime } from '@/core/durations';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { DocumentationList } from '@/features/documentation/components/lists/DocumentationList';
import { FlightLogPermissions } from '@/features/flightLogs/components/FlightLogPermissions';
import { startingDummyFlightLogging } from '@/features/missions/actions/run';
import { SortieStopwatch } from '@/features/sortie/components/flight/Stopwatch';
import { documentationOfFlight } from '../../rules/flightConfiguration';
import { flightOf, type MissionRun } from '../../rules/missionRun';
import { hasItems } from '../../rules/pages';
import { MissionSubStep } from '../../types';
import { TestLoggingButton } from './TestLoggingButton';

const PICTURE = { width: moderateScale(70), height: moderateScale(70) };

/** A card as high as its content, if the screen has room for that. Otherwise it scrolls. */
const Card = ({ children }: { children: ReactNode }) => {
  const { height, isLandscape } = useWindow();
  return (
    <View style={[styles.card, isLandscape && styles.sideways]}>
      <ScrollPanel contentContainerStyle={[styles.content, !isLandscape && { minHeight: height * 0.3 }]}>
        {children}
      </ScrollPanel>
    </View>
  );
};

type MessageProps = { picture: ReactNode; title: string; subtitle?: string; children?: ReactNode };

const Message = ({ picture, title, subtitle, children }: MessageProps) => {
  const { height } = useWindow();
  return (
    <Card>
      {/* A phone in landscape has room for the text only. */}
      {height > 500 && picture}
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {subtitle !== undefined && <Text style={styles.subtitle}>{subtitle}</Text>}
      {children}
    </Card>
  );
};

const InFlight = ({ run }: { run: MissionRun }) => {
  const dispatch = useDispatch();
  const flight = flightOf(run);
  const { flyingDocumentation } = run.documentation;
  const hasList = hasItems(flyingDocumentation);
  const clock = (
    <SortieStopwatch
      key={flight.startTime}
      sortie={flight}
      options={hasList ? { text: styles.time } : undefined}
      onInterval={() => dispatch(startingDummyFlightLogging())}
    />
  );
  const testLogging = <TestLoggingButton run={run} isInFlight />;
  if (!hasList)
    return (
      <Message picture={<DroneLift {...PICTURE} />} title="Currently In-Flight">
        {clock}
        <FlightLogPermissions />
        {testLogging}
      </Message>
    );
  return (
    <Card>
      <View style={styles.header}>
        <DroneLift width={moderateScale(40)} height={moderateScale(40)} />
        <Text accessibilityRole="header" style={styles.title}>
          {'Currently\nIn-Flight'}
        </Text>
        {clock}
      </View>
      <FlightLogPermissions />
      <DocumentationList
        stepDocumentation={documentationOfFlight(flyingDocumentation, flight)}
        iconBackgroundColor={appColors.flyingColor}
      />
      {testLogging}
    </Card>
  );
};

type Props = { subStep: MissionSubStep; run: MissionRun; isPanelOpen: boolean };

/** The card above the action bar that says where the mission stands; not every step has one. */
export const InfoPanel = ({ subStep, run, isPanelOpen }: Props) => {
  const { number, startTime, endTime } = flightOf(run);
  switch (subStep) {
    case MissionSubStep.LAUNCH_ON_SITE_WORKFLOW:
      return (
        <Message
          picture={<ProIcon name="house-person-leave" size={70} />}
          title="Pre-Departure Finished"
          subtitle="You are ready to travel to the mission location"
        />
      );
    case MissionSubStep.ACTIVATE_MISSION:
      return (
        <Message
          picture={<MissionOverview {...PICTURE} />}
          title="Mission is Ready"
          subtitle="Activate the mission when you are ready to start the workflow"
        />
      );
    case MissionSubStep.TAKEOVER_PRIMARY_ROLE:
      return (
        <Message
          picture={<MissionOverview {...PICTURE} />}
          title="Mission has been Activated"
          subtitle="You have read-only access"
        />
      );
    case MissionSubStep.START_FLIGHT:
      return (
        <Message
          picture={<DroneLift {...PICTURE} />}
          title="Ready to launch"
          subtitle="Start flight timer and switch to your preferred drone control app. Switch back when you have completed your flight to stop the timer"
        >
          <TestLoggingButton run={run} />
        </Message>
      );
    case MissionSubStep.END_FLIGHT:
      return <InFlight run={run} />;
    case MissionSubStep.POST_FLIGHT:
      return isPanelOpen ? null : (
        <Message picture={<DroneDown {...PICTURE} />} title={`Flight ${number} Ended`}>
          <Text style={styles.time}>{getFormattedTime(startTime, endTime)}</Text>
        </Message>
      );
    default:
      return null;
  }
};

const styles = StyleSheet.create({
  card: {
    flexShrink: 1,
    width: '95%',
    marginTop: moderateScale(5),
    alignSelf: 'center',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
    overflow: 'hidden',
  },
  sideways: { flex: 1, marginBottom: moderateScale(10) },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: moderateScale(12),
    gap: moderateScale(8),
  },
  header: { flexDirection: 'row', width: '100%', alignItems: 'center', justifyContent: 'space-evenly' },
  title: { ...commonFonts.textRegularDp20Black, textAlign: 'center' },
  subtitle: { ...commonFonts.textRegularDp16Gray1, textAlign: 'center' },
  time: { ...commonFonts.textMediumDp20Black, fontSize: moderateScale(40), fontVariant: ['tabular-nums'] },
});
