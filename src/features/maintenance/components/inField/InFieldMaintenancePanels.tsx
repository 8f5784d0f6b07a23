import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BaseButton } from '@/components/buttons/BaseButton';
import { Carousel } from '@/components/panels/Carousel';
import { moderateScale } from '@/core/sizes';
import { CARD_SHARE, RecordCard } from '@/features/flightRecords/components/RecordCard';
import { getCurrentInFieldMaintenanceTasks } from '../../selectors';
import { verdictOf } from '../verdicts';
import { ComponentTasks } from './ComponentTasks';
import { CHOICE_COLORS, THEME_COLOR } from './look';
import { RpaIssue } from './RpaIssue';

type Props = {
  serviceable?: boolean;
  onActivityComplete: (serviceable: boolean) => void;
  onDefect: () => void;
};

const Card = ({ title, children }: { title: string; children: ReactNode }) => (
  <RecordCard title={title} color={THEME_COLOR}>
    <View style={styles.content}>{children}</View>
  </RecordCard>
);

export const InFieldMaintenancePanels = ({ serviceable, onActivityComplete, onDefect }: Props) => {
  // The other cards appear only once the user has chosen a component type.
  const hasEntries = Boolean(useSelector(getCurrentInFieldMaintenanceTasks)?.length);
  const [index, setIndex] = useState(0);
  const [typeName, setTypeName] = useState<string>();

  return (
    <Carousel index={index} onIndexChange={setIndex} cardShare={CARD_SHARE} style={styles.row}>
      <Card title="Identify RPA Issue">
        <RpaIssue typeName={typeName} onChooseType={setTypeName} onDefect={onDefect} />
      </Card>
      {hasEntries && (
        <Card title={typeName ? `${typeName} Component` : 'Component'}>
          {typeName !== undefined && <ComponentTasks typeName={typeName} />}
        </Card>
      )}
      {hasEntries && (
        <Card title="Serviceability Status">
          <View style={styles.verdicts}>
            {[true, false].map((choice) => {
              const { title, color } = verdictOf(choice);
              return (
                <BaseButton
                  key={title}
                  {...CHOICE_COLORS}
                  name={title}
                  icon="circle"
                  iconFamily="FontAwesome"
                  iconColor={color}
                  fulfilledIconColor={color}
                  fulfilled={choice === serviceable}
                  onPress={() => onActivityComplete(choice)}
                />
              );
            })}
          </View>
        </Card>
      )}
    </Carousel>
  );
};

const styles = StyleSheet.create({
  row: { flexGrow: 1 },
  content: { flexGrow: 1, gap: moderateScale(10) },
  verdicts: { flexGrow: 1, justifyContent: 'flex-end', gap: moderateScale(10) },
});
