import { useState } from 'react';
import { Pressable, Text } from 'react-native';
import { DataTimePicker } from '../../inputs/DataTimePicker';
import { commonFonts } from '../../styles/fonts';
import type { Entry } from '../entry';

const Ask = ({ isDateMode, timeZone }: { isDateMode?: boolean; timeZone?: string }) => {
  const [isVisible, setIsVisible] = useState(false);
  const [answer, setAnswer] = useState('Press to ask');
  const close = (text: string) => {
    setAnswer(text);
    setIsVisible(false);
  };
  return (
    <>
      <Pressable accessibilityRole="button" onPress={() => setIsVisible(true)} style={{ padding: 14 }}>
        <Text style={commonFonts.textMediumDp16Black}>{answer}</Text>
      </Pressable>
      <DataTimePicker
        isVisible={isVisible}
        isDateMode={isDateMode}
        timeZone={timeZone}
        onDatePickerDone={(date) => close(date.toISOString())}
        onDatePickerCancel={() => close('Cancelled')}
      />
    </>
  );
};

export const entry: Entry = {
  name: 'DataTimePicker',
  states: {
    'day and time': <Ask />,
    'day alone': <Ask isDateMode />,
    'in Auckland': <Ask timeZone="Pacific/Auckland" />,
  },
};
