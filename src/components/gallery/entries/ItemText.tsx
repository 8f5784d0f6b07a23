import { View } from 'react-native';
import { indicatorColorStyle } from '../../styles/indicatorColorStyle';
import { ItemText } from '../../texts/ItemText';
import type { Entry } from '../entry';

const edge = (control: Parameters<typeof indicatorColorStyle>[0]) => (
  <View style={indicatorColorStyle(control)}>
    <ItemText content={JSON.stringify(control)} />
  </View>
);

export const entry: Entry = {
  name: 'ItemText',
  states: {
    'label and content': (
      <ItemText label="Weather" content="Wind 12 kt from the north-west, gusts of 18 kt after noon." />
    ),
    'content alone': <ItemText content="Nothing to report" />,
    'edge of an empty control': edge({ required: false }),
    'edge of a required one': edge({ required: true }),
    'edge of a filled one': edge({ value: 'yes' }),
    'edge of one that needs attention': edge({ value: 'yes', requiresAttention: true }),
  },
};
