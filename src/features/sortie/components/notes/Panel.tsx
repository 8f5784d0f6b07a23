import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { Button } from '@/components/buttons';
import { ToggleButton } from '@/components/buttons/ToggleButton';
import { appColors } from '@/core/palette';
import type { FlightNoteProperties } from '../../types';
import { FlightNotesItemStyles as styles } from './styles';

export type PanelProps = { isCollapsed: boolean; onPress: (note: FlightNoteProperties) => void };

type Props = { isCollapsed: boolean; isReady?: boolean; onDone: () => void; children: ReactNode };

export const Panel = ({ isCollapsed, isReady = true, onDone, children }: Props) =>
  isCollapsed ? null : (
    <View style={styles.panel}>
      <View style={styles.content}>{children}</View>
      <Button title="DONE" color={appColors.onGroundColor} disabled={!isReady} onPress={onDone} style={styles.done} />
    </View>
  );

type QuestionProps = { question: string; answer?: boolean; onAnswer: (answer: boolean) => void };

export const YesOrNo = ({ question, answer, onAnswer }: QuestionProps) => (
  <>
    <Text style={styles.subTitle}>{question}</Text>
    <View accessibilityRole="radiogroup" accessibilityLabel={question} style={styles.choices}>
      {[true, false].map((choice) => (
        <ToggleButton
          key={String(choice)}
          role="radio"
          title={choice ? 'Yes' : 'No'}
          isOn={answer === choice}
          offColor={appColors.borderColor}
          onPress={() => onAnswer(choice)}
          style={styles.half}
        />
      ))}
    </View>
  </>
);
