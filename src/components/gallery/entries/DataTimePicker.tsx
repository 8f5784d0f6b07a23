import { useState } from 'react';
import { Text, View } from 'react-native';
import { appColors } from '@/core/palette';
import { Pressable } from '../../buttons/presses';
import { DataTimePicker } from '../../inputs/DataTimePicker';
import { Overlay } from '../../modals/Overlay';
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

const InDialog = () => {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  return (
    <>
      <Pressable accessibilityRole="button" onPress={() => setIsOpen(true)} style={{ padding: 14 }}>
        <Text style={commonFonts.textMediumDp16Black}>Open the dialog</Text>
      </Pressable>
      {isOpen && (
        <Overlay label="Dialog" onBack={close} onPressOutside={close} style={{ justifyContent: 'flex-end' }}>
          <View style={{ padding: 24, backgroundColor: appColors.white }}>
            <Ask />
          </View>
        </Overlay>
      )}
    </>
  );
};

export const entry: Entry = {
  name: 'DataTimePicker',
  states: {
    'day and time': <Ask />,
    'day alone': <Ask isDateMode />,
    'in Auckland': <Ask timeZone="Pacific/Auckland" />,
    'inside a dialog': <InDialog />,
  },
};
