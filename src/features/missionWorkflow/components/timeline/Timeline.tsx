import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { flex } from '@/components/styles/layout';
import { moderateScale } from '@/core/sizes';
import { getDeviceType } from '@/features/device/selectors';
import { stepSizeOf, TIMELINE_CONFIGURATION } from '../../rules/timeline';
import { getTimelineFlags, getTimelineHasPreMission } from '../../selectors';
import type { MissionMainStep } from '../../types';
import { Step } from './Step';

type Props = { mainStep: MissionMainStep; isTimelineActive: boolean; onStepPress: () => void };

export const Timeline = ({ mainStep, isTimelineActive, onStepPress }: Props) => {
  const size = stepSizeOf(useSelector(getDeviceType), isTimelineActive);
  const timeLineFlags = useSelector(getTimelineFlags);
  const hasPreMission = useSelector(getTimelineHasPreMission);
  const look = TIMELINE_CONFIGURATION.find(({ id }) => id === mainStep);
  if (!look) return null;
  return (
    <View style={[flex.row, styles.timeline]}>
      {TIMELINE_CONFIGURATION.map(
        ({ id }, index) =>
          (index > 0 || hasPreMission) && (
            <Step
              key={id}
              index={index}
              size={size}
              flag={timeLineFlags[id]}
              stepConfiguration={look}
              isTimelineActive={isTimelineActive}
              onStepPress={onStepPress}
            />
          ),
      )}
    </View>
  );
};

// Leaves space above the phone's own bar for swiping between apps.
const styles = StyleSheet.create({ timeline: { marginBottom: moderateScale(8) } });
