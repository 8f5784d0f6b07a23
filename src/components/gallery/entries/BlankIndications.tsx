import { View } from 'react-native';
import { appColors } from '@/core/palette';
import { BlankIndications } from '../../panels/BlankIndications';
import type { Entry } from '../entry';

export const entry: Entry = {
  name: 'BlankIndications',
  states: {
    'aligned stars': <BlankIndications topMessage="Nothing here" message="No Communication recorded for the Mission" />,
    'plain stars': <BlankIndications isAlignedStars={false} />,
    'short section': (
      <View style={{ height: 90 }}>
        <BlankIndications shortSection topMessage="No NOTAMs" />
      </View>
    ),
    'on a dark fill': (
      <View style={{ backgroundColor: appColors.darkNavyBackground }}>
        <BlankIndications fill={appColors.darkNavyBackground} message="No Flight Note Recorded" />
      </View>
    ),
  },
};
