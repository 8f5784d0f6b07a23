import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ProIcon } from '@/components/icons/ProIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getCurrentSortieStatus } from '@/features/missions/selectors/currentResult';
import type { StepPage } from '../../rules/pages';
import { abortOf } from '../../rules/workflowMoves';
import { MissionMainStep } from '../../types';
import type { MissionStepsProps } from '../host';
import { useStepAnalytics } from '../useStepAnalytics';
import { Timeline } from './Timeline';
import { TimelineFooter } from './TimelineFooter';

const TravelNote = () => (
  <View style={styles.note}>
    <View style={styles.house}>
      <ProIcon name="house-person-leave" size={20} />
    </View>
    <Text style={commonFonts.textRegularDp16White}>Do this before you travel</Text>
  </View>
);

type Props = {
  page: StepPage;
  color: string;
  host: MissionStepsProps;
  isTimelineActive: boolean;
  setTimelineActive: (isActive: boolean) => void;
};

/** The area below the action bar: the timeline, or a note before the crew leaves for the site. */
export const StepFooter = ({ page, color, host, isTimelineActive, setTimelineActive }: Props) => {
  const abort = abortOf(useSelector(getCurrentSortieStatus));
  const { logAction } = useStepAnalytics();
  if (page.id === MissionMainStep.PRE_DEPARTURE) return <TravelNote />;
  return (
    <View>
      {isTimelineActive && (
        <LinearGradient colors={['#00000000', '#000000B0', '#000000']} style={StyleSheet.absoluteFill} />
      )}
      <Timeline
        mainStep={page.id}
        isTimelineActive={isTimelineActive}
        onStepPress={() => {
          setTimelineActive(true);
          logAction('time_line_activated');
        }}
      />
      {isTimelineActive && (
        <TimelineFooter
          label={page.name}
          subStep={page.subStep}
          color={color}
          abortText={abort.text}
          onAbortPress={() => {
            logAction(abort.action);
            host[abort.handler]();
          }}
          onCloseFooterPress={() => setTimelineActive(false)}
        />
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  note: {
    flexDirection: 'row',
    width: '95%',
    marginBottom: moderateScale(10),
    paddingVertical: 5,
    borderRadius: moderateScale(10),
    backgroundColor: appColors.transparentBlack,
    alignSelf: 'center',
    alignItems: 'center',
  },
  house: {
    width: 30,
    height: 30,
    marginHorizontal: 20,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.borderColor,
  },
});
