import { Text, View } from 'react-native';
import { commonFonts } from '../../styles/fonts';
import { BaseTextTicker } from '../../texts/BaseTextTicker';
import type { Entry } from '../entry';

const text = 'A name that is much longer than the place that a phone has for it on one line';

export const entry: Entry = {
  name: 'BaseTextTicker',
  states: {
    'fits, centred': <BaseTextTicker text="Short" fontStyle={{ textAlign: 'center' }} />,
    moves: <BaseTextTicker text={text} />,
    'in a row': (
      <View style={{ flexDirection: 'row' }}>
        <Text>Beside </Text>
        <BaseTextTicker text={text} />
      </View>
    ),
    'in a place that does not stretch it': (
      <View style={{ width: 200, alignItems: 'flex-start' }}>
        <BaseTextTicker text={text} />
      </View>
    ),
    disabled: <BaseTextTicker text={text} disabled />,
    vertical: (
      <View style={{ height: 70, width: 100 }}>
        <BaseTextTicker direction="vertical">
          <Text style={commonFonts.textBoldDp20Black}>SAT</Text>
          <Text style={commonFonts.textRegularDp14Black}>26/12/2026</Text>
          <Text style={commonFonts.textRegularDp14Black}>14:30 AEDT</Text>
          <Text style={commonFonts.textRegularDp14Black}>the end</Text>
        </BaseTextTicker>
      </View>
    ),
  },
};
